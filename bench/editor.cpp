// What the editor costs.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <thread>

#include "editor/EditorScreen.h"
#include "editor/library/LibraryScene.h"
#include "editor/undo/UndoWorld.h"
#include "engine/text/Fonts.h"
#include "support/TemporaryHome.h"

namespace Mokura::Editor {

namespace {

// From the tap on a category to its cards; below 200 ms.
void ShowACategory(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  for (auto _ : state) {
    // Home and app are new in each iteration, so no cards are left from the one before. Only the
    // fonts are shared.
    TemporaryHome home;
    App app;
    ObjectLibrary& library = OpenLibraryScene(app);
    auto start = Time::now();
    library.PopulatePredefinedObjectCategory("furnitures");
    // Waits for both: there must be cards, and the spinner must be off.
    while (library.loadedObjectButtons.empty() || library.LoadingSpinner->IsActive()) {
      app.Step(1.0f / 60);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // for other threads
    }
    // Still on the clock, so that a frame with the complete cards is part of the time.
    app.Step(1.0f / 60);
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
  }
}
BENCHMARK(ShowACategory)->Unit(benchmark::kMillisecond)->Iterations(10)->UseManualTime();

class DraggingScreen : public EditorScreen {
 public:
  DraggingScreen() {
    // A grid of 20 by 15. Number 0 becomes the anchor and 1 to 19 join it, so exactly the first
    // row is selected.
    for (int i = 0; i < 300; ++i) {
      SceneObject& object = Place({float(i % 20), 0, float(i / 20)});
      if (i == 0) manager->SelectAnchorObject(object);
      if (i > 0 && i < 20) manager->MultiSelectObject(object);
    }
    // The order matters: first the transform state, then time for the editor to take it up, then
    // the start of the move that Drag continues.
    Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
    app.Run(1);
    Raise(TransformEvents::TransformMoveStartEvent{});
  }
  // The target moves on with each call, so no frame can pass as one in which nothing changed.
  void Drag() {
    way_ += 0.01f;
    tool->Move({way_, 0.5f, way_});
    Frame();
  }

 private:
  // The base is a test fixture and wants a body; here it only serves as a ready-made editor.
  void TestBody() override {}
  float way_ = 0;
};

// 20 selected objects among 300, a frame without drawing; below 1 ms.
void DragTheSelection(benchmark::State& state) {
  DraggingScreen screen;
  for (auto _ : state) screen.Drag();
}
BENCHMARK(DragTheSelection)->Unit(benchmark::kMillisecond);

// A scene with 100 more walls.
class CrowdedProject : public UndoWorld {
 public:
  CrowdedProject() {
    // The list names the same wall 100 times, and DuplicateObject gets it as a whole. Its result
    // replaces the list, so `walls` then holds the copies.
    for (int i = 0; i < 100; ++i) walls.push_back(Find("wall"));
    walls = editor->DuplicateObject(walls, false, false);
    app->Run(1);
  }
  std::vector<SceneObject*> walls;

 private:
  void TestBody() override {}
};

// 100 objects that are on the device come back: below 300 ms, and no frame above 50 ms.
void UndoADeletion(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  CrowdedProject project;
  double longestFrame = 0;
  // The first deletion happens here; afterwards Redo at the end of each iteration deletes the
  // walls again for the next one. The runs around the timed part let both settle off the clock.
  project.editor->DeleteObject(project.walls, "s0", true);
  for (auto _ : state) {
    project.app->Run(1);
    bool isDone = false;
    auto listening = Listen<BuildModeEvents::UndoProcessedEvent>([&](auto&) { isDone = true; });
    auto start = Time::now();
    Raise(BuildModeEvents::UndoEvent());
    // The first frame counts from before the event is raised, so work done directly in Raise shows
    // up in the longest frame.
    auto frame = start;
    do {
      project.app->Step(1.0f / 60);
      auto now = Time::now();
      longestFrame = std::max(longestFrame, std::chrono::duration<double, std::milli>(now - frame).count());
      frame = now;
    } while (!isDone);
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
    project.app->Run(1);
    // Undo may report that it is done without having brought everything back; fewer than 100
    // objects make the run fail.
    if (project.Current()->SceneData->object3DData.size() < 100) state.SkipWithError("objects are missing");
    project.Redo();
  }
  state.counters["longest frame (ms)"] = longestFrame;
}
BENCHMARK(UndoADeletion)->Unit(benchmark::kMillisecond)->Iterations(10)->UseManualTime();

// Of 100 objects; below 0.5 ms.
void RecordADrag(benchmark::State& state) {
  CrowdedProject project;
  for (auto _ : state) project.history().RecordTransformActivity(project.walls, "s0");
}
BENCHMARK(RecordADrag)->Unit(benchmark::kMillisecond);

// 16 further changes of a picture of 4 MB, with a full history: the memory stays as it is.
void ChangePictures(benchmark::State& state) {
  CrowdedProject project;
  auto& image = *project.Find("image")->GetComponent<ImageObjectLoader>();
  auto change = [&] {
    for (int i = 0; i < 16; ++i) {
      project.history().RecordImageActivity(image.Owner(), "s0");
      image.SetTexture(std::make_shared<Texture>(Picture(1024, 1024, Color::Red)));
    }
  };
  // Fills the history before the first reading, so that growth seen later is not just its filling
  // up.
  change();
  auto before = mallinfo2();
  for (auto _ : state) change();
  auto after = mallinfo2();
  // Large blocks such as pictures can be mapped outside the heap, so hblkhd is added to uordblks.
  // The sums become doubles before the subtraction, as unsigned numbers would wrap if memory had
  // shrunk. If all pictures were kept, 10 iterations of 16 would show about 670 MB.
  double grown = double(after.uordblks + after.hblkhd) - double(before.uordblks + before.hblkhd);
  state.counters["grown by (MB)"] = grown / 1e6;
}
BENCHMARK(ChangePictures)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace

}  // namespace Mokura::Editor
