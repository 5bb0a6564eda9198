// What large projects cost, and the editor in AR and when it takes pictures, in the whole app.
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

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

// --- Large projects

using Scene = GameSaveManager;

void AddObjects(Scene& scene, int i, VectorValue place) {
  scene.object3DData.push_back(NewObject("o" + std::to_string(i), "11_furnitures_01_armchair-01", place));
}
void AddTexts(Scene& scene, int i, VectorValue place) {
  auto text = NewRecord<WorldTextData>("t" + std::to_string(i), place);
  text->text = "Text " + std::to_string(i);
  scene.worldTextData.push_back(text);
}
void AddPictures(Scene& scene, int i, VectorValue place) {
  scene.imageData.push_back(NewRecord<ImageObjectData>("p" + std::to_string(i), place));
}
void AddVideos(Scene& scene, int i, VectorValue place) {
  scene.videoData.push_back(NewRecord<VideoObjectData>("v" + std::to_string(i), place));
}
void AddSounds(Scene& scene, int i, VectorValue place) {
  scene.audioData.push_back(NewRecord<AudioObjectData>("s" + std::to_string(i), place));
}
void AddAnnotations(Scene& scene, int i, VectorValue place) {
  auto note = NewRecord<AnnotationData>("n" + std::to_string(i), place);
  note->text = "Here";
  scene.annotationData.push_back(note);
}

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double MainThreadTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec + time.tv_nsec * 1e-9;
}

// From the file to the shown scene, and from there to an empty screen. Each frame lasts as long as it takes.
// Of 10,000 objects: 3 s each, and no frame above 100 ms.
void OpenAndLeave(benchmark::State& state, void (*add)(Scene&, int, VectorValue)) {
  PmokLoader::PMOKData project;
  *project.metadata = {"many", "owner"};
  auto info = std::make_shared<PmokLoader::SceneInfo>();
  *info = {"scene", 0, "Place", "", "", true};
  project.sceneSettings->sceneInfos.push_back(info);
  auto scene = std::make_shared<Scene>();
  for (int i = 0; i < state.range(0); ++i)
    add(*scene, i, {std::to_string(i % 100 - 50), "0", std::to_string(i / 100)});
  project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));

  for (auto _ : state) {
    AppDriver user({"screen", 1280, 720, 96, 0, 0, true}, AppDriver::Display::None);
    std::string file = user.home.Path() + "/many.pmok";
    (void)PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, file);
    user.app.RegisterScene("Nothing", [](AppScene&) {});
    double longestFrame = 0;
    auto runUntil = [&](auto condition) {
      double start = MainThreadTime();
      for (double last = Now(); !condition();) {
        double now = Now(), before = MainThreadTime();
        user.app.Step(float(now - last));
        last = now;
        longestFrame = std::max(longestFrame, MainThreadTime() - before);
        if (MainThreadTime() - before < 0.001) std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
      return MainThreadTime() - start;
    };
    user.StartWithFile(file);
    runUntil([&] { return user.IsOn("CreationViewerAR"); });
    longestFrame = 0;
    double start = Now();
    auto& data = *user.app.FindComponent<SceneProjectDataManager>();
    Ref<SceneObject> panel = user.app.FindObject("LoadingPanel");
    state.counters["work to open, s"] = runUntil([&] {
      auto project = data.GetProjectScene();
      return project && project->CurrentScene() && data.TweeningCreations.empty() &&
             !(panel && panel->IsActive());
    });
    state.counters["open, s"] = Now() - start;
    state.counters["longest frame, ms"] = longestFrame * 1000;
    start = Now();
    user.app.LoadScene("Nothing");
    runUntil([&] { return user.IsOn("Nothing"); });
    state.counters["leave, s"] = Now() - start;
  }
}
const bool areRegistered = [] {
  const std::pair<const char*, void (*)(Scene&, int, VectorValue)> kinds[] = {
      {"Objects", AddObjects}, {"Texts", AddTexts},   {"Pictures", AddPictures},
      {"Videos", AddVideos},   {"Sounds", AddSounds}, {"Annotations", AddAnnotations}};
  for (auto& [name, add] : kinds) {
    benchmark::RegisterBenchmark((std::string("OpenAndLeave/") + name).c_str(), OpenAndLeave, add)
        ->Arg(1000)
        ->Arg(10000)
        ->Iterations(1)
        ->Unit(benchmark::kSecond);
  }
  return true;
}();

}  // namespace

}  // namespace Mokura
