// What the viewer costs, with the sample project.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "app/AppDriver.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "interactions/machines/ToggleSwitch.h"
#include "viewer/ar/PlaceARFrameworkObject.h"
#include "viewer/modes/ARManager.h"

namespace Mokura {

namespace {

const DeviceProfile screen{"screen", 1280, 720, 96, 0, 0, true};

class Sample : public AppDriver {
 public:
  explicit Sample(Display display, size_t which = 0) : AppDriver(screen, display) {
    StartWithFile(ProjectOpener::Samples().at(which));
  }
  void Open() {
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(3, 0.1f);
  }
  // The first scene is there, and nothing covers it or is still on its way.
  bool IsComplete() {
    auto* model = app.FindComponent<SceneProjectDataManager>();
    return !ShownScene().empty() && model->TweeningCreations.empty() && !app.FindObject("LoadingPanel");
  }
};

// The sample on the floor of the simulated room, seen by somebody who walks past.
class SampleInAR : public Sample {
 public:
  explicit SampleInAR(Display display) : Sample(display) {
    Open();
    app.FindComponent<Viewer::ARManager>()->SwitchARMode();
    RunUntil([&] { return app.Service<ARSession>().Frame().picture != nullptr; });
    Look({0, 1.5f, 0});
    auto& placement = *app.FindComponent<Viewer::PlaceARFrameworkObject>();
    RunUntil([&] { return placement.placementPoseIsValid; });
    placement.PlaceObject();
    app.Run(3, 0.1f);
  }
  void Walk() {
    way_ += 0.003f;
    Look({0.4f * std::sin(way_), 1.5f, 0});
  }

 private:
  void Look(Vec3 from) { app.Service<ARSession>().Room()->MoveCamera(from, {0, 0, 1.4f}); }
  float way_ = 0;
};

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Below 33 ms on 8 cores.
void DrawAFrame(benchmark::State& state) {
  Sample sample(AppDriver::Display::Memory);
  sample.Open();
  for (auto _ : state) {
    sample.app.Step(1.0f / 60);
    benchmark::DoNotOptimize(
        sample.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));  // waits for the picture
  }
}
BENCHMARK(DrawAFrame)->Unit(benchmark::kMillisecond)->MinTime(3)->UseRealTime();

// All machines of the toy workshop at once; below 33 ms.
void MachinesAtWork(benchmark::State& state) {
  Sample workshop(AppDriver::Display::Memory, 1);
  workshop.Open();
  for (auto* machine : workshop.app.FindComponents<Interactions::ToggleSwitch>()) machine->Press();
  workshop.app.Run(3);
  for (auto _ : state) {
    workshop.app.Step(1.0f / 60);
    benchmark::DoNotOptimize(workshop.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));
  }
}
BENCHMARK(MachinesAtWork)->Unit(benchmark::kMillisecond)->MinTime(3)->UseRealTime();

// Below 2 ms.
void FrameWithoutDrawing(benchmark::State& state) {
  Sample sample(AppDriver::Display::None);
  sample.Open();
  for (auto _ : state) sample.app.Step(1.0f / 60);
}
BENCHMARK(FrameWithoutDrawing)->Unit(benchmark::kMillisecond)->MinTime(1);

// In AR, the room included; below 33 ms.
void DrawAFrameInAR(benchmark::State& state) {
  SampleInAR sample(AppDriver::Display::Memory);
  for (auto _ : state) {
    sample.Walk();
    sample.app.Step(1.0f / 60);
    benchmark::DoNotOptimize(sample.app.Service<Graphics>().ReadScreen({0, 0, 1, 1}));
  }
}
BENCHMARK(DrawAFrameInAR)->Unit(benchmark::kMillisecond)->MinTime(3)->UseRealTime();

// Below 2 ms.
void FrameInARWithoutDrawing(benchmark::State& state) {
  SampleInAR sample(AppDriver::Display::None);
  for (auto _ : state) {
    sample.Walk();
    sample.app.Step(1.0f / 60);
  }
}
BENCHMARK(FrameInARWithoutDrawing)->Unit(benchmark::kMillisecond)->MinTime(1);

// From the press on AR to the camera's first picture; below 0.5 s.
void FirstPictureInAR(benchmark::State& state) {
  for (auto _ : state) {
    Sample sample(AppDriver::Display::Memory);
    sample.Open();
    auto& modes = *sample.app.FindComponent<Viewer::ARManager>();
    double start = Now();
    modes.SwitchARMode();
    for (double last = start; !modes.isARModeActive;) {
      double now = Now();
      sample.app.Step(float(now - last));
      last = now;
    }
    state.SetIterationTime(Now() - start);
  }
}
BENCHMARK(FirstPictureInAR)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

// From the start of the app, with a second on purpose before the loading panel goes; below 2 s.
void FirstCompletePicture(benchmark::State& state) {
  for (auto _ : state) {
    double start = Now();
    Sample sample(AppDriver::Display::Memory);
    for (double last = start; !sample.IsComplete();) {
      double now = Now();
      sample.app.Step(float(now - last));
      last = now;
    }
    state.SetIterationTime(Now() - start);
  }
}
BENCHMARK(FirstCompletePicture)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

// Memory after an hour of going from scene to scene, beyond that after the first minutes.
void AnHourOfScenes(benchmark::State& state) {
  Sample sample(AppDriver::Display::None);
  sample.Open();
  auto visit = [&](int sceneCount) {
    for (int i = 0; i < sceneCount; ++i) {
      Raise(TriggerChangeSceneIndex(i % 4, ""));
      sample.app.Run(5, 0.05f);
    }
    return double(mallinfo2().uordblks);
  };
  for (auto _ : state) {
    double before = visit(24);
    state.counters["growth, kB"] = (visit(720) - before) / 1024;
  }
}
BENCHMARK(AnHourOfScenes)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace

}  // namespace Mokura
