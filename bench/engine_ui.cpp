// A screen of 500 elements, as the editor's inspector shows them.
#include <benchmark/benchmark.h>

#include "engine/device/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UISystem.h"
#include "engine/ui/Widgets.h"

using namespace Engine;

namespace {

// The app comes first among the members and is therefore destroyed last; the pointers below lead
// to parts of its scene, which it has to outlive.
struct Inspector {
  App app;
  Canvas* canvas;
  ScrollView* view;
  std::vector<Label*> values;

  Inspector() {
    app.Service<Screen>().Set(1280, 900, 96);
    canvas = &AddCanvas(app.CreateObject("Canvas"));
    view = &AddScrollView(*canvas);
    view->Frame().Fill();
    // Counts the real elements after each row, whatever a row consists of. Only whole rows are
    // added, so there can be a few more than 500.
    while (Count() < 500) {
      HorizontalLayout& row = AddRow(*view->content);
      AddLabel(row, "Property " + std::to_string(values.size())).Frame().Grow();
      values.push_back(&AddLabel(row, "1.25"));
      AddIconButton(row, Icon::Edit);
    }
    // Lets the first layout happen before any timing.
    app.Run(0.1);
  }
  size_t Count() const { return canvas->Owner().GetComponentsInChildren<UIRect>().size(); }
};

void Unchanged(benchmark::State& state) {
  Inspector inspector;
  for (auto _ : state) inspector.app.Step(1.0f / 60);
}
BENCHMARK(Unchanged)->Unit(benchmark::kMicrosecond);

void OneLabelChanges(benchmark::State& state) {
  Inspector inspector;
  int value = 0;
  for (auto _ : state) {
    // Runs through 1 to 999 and then 0, so the text differs from the one before in each frame.
    inspector.values[20]->text = std::to_string(++value % 1000);
    inspector.app.Step(1.0f / 60);
  }
}
BENCHMARK(OneLabelChanges)->Unit(benchmark::kMicrosecond);

void Scrolling(benchmark::State& state) {
  Inspector inspector;
  float position = 0;
  for (auto _ : state) {
    // Starts again at 0 after about 334 frames, once the position has passed 1.
    position = position > 1 ? 0 : position + 0.003f;
    inspector.view->SetVerticalPosition(position);
    inspector.app.Step(1.0f / 60);
  }
}
BENCHMARK(Scrolling)->Unit(benchmark::kMicrosecond);

void FindingWhatIsTouched(benchmark::State& state) {
  Inspector inspector;
  auto& events = inspector.app.Service<EventSystem>();
  // No step in between, so only the search is timed.
  for (auto _ : state) benchmark::DoNotOptimize(events.FindAt({640, 300}));
}
BENCHMARK(FindingWhatIsTouched)->Unit(benchmark::kMicrosecond);

}  // namespace
