// What the editor costs in AR and when it takes pictures, in the whole app.
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/InTheRoom.h"
#include "app/SmallProject.h"
#include "editor/CreationManager.h"
#include "editor/ar/ARManager.h"
#include "editor/share/CaptureMenuController.h"
#include "viewer/ar/ARGestures.h"
#include "viewer/ar/PlaceARFrameworkObject.h"

namespace Mokura {

namespace {

class EditorUser : public AppDriver {
 public:
  EditorUser(Display display, int objects) : AppDriver({"screen", 1280, 720, 96, 0, 0, true}, display) {
    PmokLoader::PMOKData project;
    *project.metadata = {"many", "owner"};
    auto info = std::make_shared<PmokLoader::SceneInfo>();
    *info = {"scene", 0, "Place", "", "", true};
    project.sceneSettings->sceneInfos.push_back(info);
    auto scene = std::make_shared<GameSaveManager>();
    for (int i = 0; i < objects; ++i) {
      scene->object3DData.push_back(
          NewObject("chair" + std::to_string(i), "11_furnitures_01_armchair-01",
                    {std::to_string(i % 20 - 10), "0", std::to_string(i / 20 - 8)}));
    }
    project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));
    std::string file = home.Path() + "/many.pmok";
    (void)PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, file);
    Start([this, file] { (void)app.Service<ProjectOpener>().EditFile(file); });
    RunUntil([&] { return !ShownScene().empty() && !app.FindObject("LoadingPanel"); });
    app.Run(3, 0.1f);
  }
};

// A frame in which a finger pulls 300 objects over the floor of the room, without drawing; below 1 ms.
void PullAProjectInAR(benchmark::State& state) {
  EditorUser user(AppDriver::Display::None, 300);
  App& app = user.app;
  auto& modes = *app.FindComponent<Editor::ARManager>();
  modes.SwitchMode(true);
  user.RunUntil([&] { return bool(modes.arControl); });
  RoomOf(user).MoveCamera({0, 1.5f, 0}, {0, 0, 1.4f});
  auto& placement = *app.FindComponent<Viewer::PlaceARFrameworkObject>();
  user.RunUntil([&] { return placement.placementPoseIsValid; });
  placement.PlaceObject();
  app.Run(3, 0.1f);

  auto& input = app.Service<Input>();
  SceneObject& chair = *app.FindComponent<Editor::CreationManager>()->creationHolder->Child(150);
  Vec2 start = Vec2(modes.arControl->cam->WorldToScreen(chair.ToWorld({0, 0.4f, 0})));
  Vec3 place = modes.mokuraWorldGO->Position();
  input.PostTouch(1, TouchPhase::Began, start);
  app.Step(1.0f / 60);
  float way = 0;
  for (auto _ : state) {
    way += 0.05f;
    input.PostTouch(1, TouchPhase::Moved, start + Vec2(80 * std::sin(way) + 20, 10));
    app.Step(1.0f / 60);
  }
  if (modes.mokuraWorldGO->Position() == place) state.SkipWithError("nothing moves");
}
BENCHMARK(PullAProjectInAR)->Unit(benchmark::kMillisecond)->Iterations(1000);

// From the shutter to the file; below 0.3 s.
void TakeAThumbnail(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  EditorUser user(AppDriver::Display::Memory, 20);
  auto& camera = *user.app.FindComponent<Viewer::CreationShare>();
  for (auto _ : state) {
    bool isWritten = false;
    auto start = Time::now();
    camera.CaptureCreation([&] { isWritten = true; }, true);
    while (!isWritten) user.app.Step(1.0f / 60);
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
  }
}
BENCHMARK(TakeAThumbnail)->Unit(benchmark::kMillisecond)->Iterations(10)->UseManualTime();

}  // namespace

}  // namespace Mokura
