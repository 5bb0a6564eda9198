// Opening a project that is on the device: from its id, over the server's record and file, to its data in
// memory. Counts the work of the app's frames, not the waits between them.
#include <benchmark/benchmark.h>

#include <chrono>

#include "backend/BackendFixture.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "loading/ProjectDownloader.h"

namespace Mokura {

namespace {

struct Device : BackendFixture {
  void TestBody() override {}

  double StepSeconds(const std::function<bool()>& isDone) {
    std::chrono::duration<double> work{0};
    while (!isDone()) {
      auto start = std::chrono::steady_clock::now();
      app->Step(0.05f);
      work += std::chrono::steady_clock::now() - start;
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return work.count();
  }
};

void OpenCachedProject(benchmark::State& state) {
  GameStatic::Logger::SetFilter(LogLevel::Exception);
  Device device;
  SampleProject project;
  for (int i = 0; i < state.range(0); ++i) {
    std::string id = "1_u7_1_mokf-chair_" + std::to_string(i);
    project.Place(id);
    (void)Files::Write(*Locations::Instance().Package(id), "PK package");
  }
  project.Write(device.OnServer(""));
  auto& downloader = device.app->CreateObject("Loading").AddComponent<ProjectDownloader>();
  bool isOpen = false;
  auto listener = Listen<ProjectEvents::OpenProject>([&](auto&) { isOpen = true; });

  for (auto _ : state) {
    isOpen = false;
    bool isLoaded = false;
    downloader.LoadProject("welcome");
    double seconds = device.StepSeconds([&] { return isOpen; });
    device.backend().GameDataModule->LoadRoomBuildData("welcome", {}, [&](auto) { isLoaded = true; }, {});
    seconds += device.StepSeconds([&] { return isLoaded; });
    state.SetIterationTime(seconds);
  }
}
BENCHMARK(OpenCachedProject)->Arg(100)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Mokura
