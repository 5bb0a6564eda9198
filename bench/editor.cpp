// What the editor costs.
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "editor/EditorScreen.h"
#include "editor/library/LibraryScene.h"
#include "engine/text/Fonts.h"
#include "support/TemporaryHome.h"

namespace Mokura::Editor {

namespace {

// From the tap on a category to its cards; below 200 ms.
void ShowACategory(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  for (auto _ : state) {
    TemporaryHome home;
    App app;
    ObjectLibrary& library = OpenLibraryScene(app);
    auto start = Time::now();
    library.PopulatePredefinedObjectCategory("furnitures");
    while (library.loadedObjectButtons.empty() || library.LoadingSpinner->IsActive()) {
      app.Step(1.0f / 60);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // for other threads
    }
    app.Step(1.0f / 60);
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
  }
}
BENCHMARK(ShowACategory)->Unit(benchmark::kMillisecond)->Iterations(10)->UseManualTime();

class DraggingScreen : public EditorScreen {
 public:
  DraggingScreen() {
    for (int i = 0; i < 300; ++i) {
      SceneObject& object = Place({float(i % 20), 0, float(i / 20)});
      if (i == 0) manager->SelectAnchorObject(object);
      if (i > 0 && i < 20) manager->MultiSelectObject(object);
    }
    Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
    app.Run(1);
    Raise(TransformEvents::TransformMoveStartEvent{});
  }
  void Drag() {
    way_ += 0.01f;
    tool->Move({way_, 0.5f, way_});
    Frame();
  }

 private:
  void TestBody() override {}
  float way_ = 0;
};

// 20 selected objects among 300, a frame without drawing; below 1 ms.
void DragTheSelection(benchmark::State& state) {
  DraggingScreen screen;
  for (auto _ : state) screen.Drag();
}
BENCHMARK(DragTheSelection)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Mokura::Editor
