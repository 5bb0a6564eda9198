// What opening and saving a script costs in the interaction editor.
#include <benchmark/benchmark.h>

#include "engine/scene/App.h"
#include "interaction_editor/markup/InteractionVisualParser.h"

namespace Mokura::InteractionEditor {
namespace {

// 200 triggers with 5 actions each. Wanted: below 20 ms.
void ReadAndWriteTriggers(benchmark::State& state) {
  App app;
  auto& model = app.CreateObject("model").AddComponent<SceneProjectDataManager>();
  app.Bindings().Bind<SceneProjectDataManager>().ToInstance(model);
  auto& parser = app.CreateObject("parser").AddComponent<InteractionVisualParser>();
  PmokLoader::ScriptFile script{"__S_Global.lua", ""};
  parser.AddModel(script.fileId);
  InteractionAction move{ActionType::MoveByUID,
                         "3f2b8c1e-5d47-4a90-b1e6-0c9d7f3a2e58",
                         {{"x", "0.5"}, {"y", "1"}, {"z", "-2.25"}},
                         1.5f,
                         0.25f,
                         Ease::OutQuad};
  for (int i = 0; i < 200; ++i) {
    InteractionTrigger trigger{std::to_string(i), std::to_string(i % 10), TriggerType::OnTapUID, {5, move}};
    parser.AddTriggers({trigger}, script.fileId);
  }
  parser.ParseTriggersToModule(script, true, "");
  for (auto _ : state) {
    parser.Clear(script.fileId);
    parser.ParseScriptToTriggers(script);
    parser.ParseTriggersToModule(script, true, "");
  }
  if (parser.GetTriggersCount(script.fileId) != 200) state.SkipWithError("triggers were lost");
}
BENCHMARK(ReadAndWriteTriggers)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Mokura::InteractionEditor
