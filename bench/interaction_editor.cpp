// What opening and saving a script costs in the interaction editor, and showing it in the panel.
#include <benchmark/benchmark.h>

#include <chrono>

#include "interaction_editor/PanelWorld.h"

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

class Panel : public PanelWorld {
 private:
  void TestBody() override {}
};

// 20 triggers with 5 actions each, from the opening of the panel until all rows are there; without drawing.
// Wanted, at 60 frames a second: complete within a second, and no frame above 33 ms.
void ShowTriggers(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  double longest = 0, seconds = 0;
  for (auto _ : state) {
    Panel world;
    world.Open();  // the app has shown texts before
    world.app->Run(0.5);
    Raise(MenuEvents::MenuCloseEvent{MenuIds::InteractionMenu});
    world.AddScriptOfWall(20, 5);
    world.Select("wall");
    double frames = 0, total = 0;
    auto measure = [&](auto work) {
      auto start = Time::now();
      work();
      double length = std::chrono::duration<double>(Time::now() - start).count();
      total += length;
      frames += std::max(length, 1.0 / 60);  // the others wait for the screen
      longest = std::max(longest, length);
    };
    measure([&] {
      world.Open();
      world.app->Step(1.0f / 60);
    });
    while (world.panel->loadingContainer->IsActive()) measure([&] { world.app->Step(1.0f / 60); });
    if (world.app->FindComponents<Widgets::ActionButton>().size() != 100)
      state.SkipWithError("rows are missing");
    state.SetIterationTime(total);
    seconds = std::max(seconds, frames);
  }
  state.counters["longest frame, ms"] = longest * 1000;
  state.counters["complete after, ms"] = seconds * 1000;
}
BENCHMARK(ShowTriggers)->Unit(benchmark::kMillisecond)->Iterations(5)->UseManualTime();

}  // namespace
}  // namespace Mokura::InteractionEditor
