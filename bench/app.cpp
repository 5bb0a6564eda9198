// What large projects cost, and the editor in AR and when it takes pictures, in the whole app. Needs a
// display: xvfb-run bench_app
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "app/InTheRoom.h"
#include "app/SmallProject.h"
#include "editor/CreationManager.h"
#include "editor/ar/ARManager.h"
#include "editor/share/CaptureMenuController.h"
#include "viewer/ar/ARGestures.h"
#include "viewer/ar/PlaceARFrameworkObject.h"

namespace Mokura {

namespace {

// Writes a project of `objects` chairs into the driver's own home, opens it in the editor and
// returns only when the scene is shown, so what a benchmark times later holds no loading.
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
      // The chairs stand in rows of 20, one unit apart. Number 150 gets x = 150 % 20 - 10 = 0 and
      // z = 150 / 20 - 8 = -1; 300 chairs fill x from -10 to 9 and z from -8 to 6.
      scene->object3DData.push_back(
          NewObject("chair" + std::to_string(i), "11_furnitures_01_armchair-01",
                    {std::to_string(i % 20 - 10), "0", std::to_string(i / 20 - 8)}));
    }
    project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));
    std::string file = home.Path() + "/many.pmok";
    (void)PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, file);
    // `file` is captured by value, so the callback does not depend on a local of this constructor.
    Start([this, file] { (void)app.Service<ProjectOpener>().EditFile(file); });
    // Both conditions count: a scene has to be shown, and the loading panel must no longer be
    // found.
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
  // The AR controls are not there as soon as the mode is switched; frames have to pass first, and
  // the touch below needs their camera.
  user.RunUntil([&] { return bool(modes.arControl); });
  // The camera stands at a height of 1.5 and looks at the floor 1.4 ahead, which gives the
  // placement a spot to find. The project may be placed only once that pose is valid.
  RoomOf(user).MoveCamera({0, 1.5f, 0}, {0, 0, 1.4f});
  auto& placement = *app.FindComponent<Viewer::PlaceARFrameworkObject>();
  user.RunUntil([&] { return placement.placementPoseIsValid; });
  placement.PlaceObject();
  app.Run(3, 0.1f);

  auto& input = app.Service<Input>();
  SceneObject& chair = *app.FindComponent<Editor::CreationManager>()->creationHolder->Child(150);
  // The finger starts on the body of the chair, 0.4 above its origin. The point is projected after
  // the project has been placed, since placing decides where the chair is on the screen.
  Vec2 start = Vec2(modes.arControl->cam->WorldToScreen(chair.ToWorld({0, 0.4f, 0})));
  Vec3 place = modes.mokuraWorldGO->Position();
  input.PostTouch(1, TouchPhase::Began, start);
  // The touch gets a frame of its own before the loop, so that only moves are timed.
  app.Step(1.0f / 60);
  float way = 0;
  for (auto _ : state) {
    way += 0.05f;
    // The finger swings between 60 pixels left and 100 right of its start: 80 * sin + 20. One
    // swing takes about 126 frames (2π / 0.05), so the finger is in motion throughout and stays
    // near the chair.
    input.PostTouch(1, TouchPhase::Moved, start + Vec2(80 * std::sin(way) + 20, 10));
    app.Step(1.0f / 60);
  }
  // If the touch missed, the frames would be cheap and the result would look good. Comparing with
  // the position from before the drag turns that into an error.
  if (modes.mokuraWorldGO->Position() == place) state.SkipWithError("nothing moves");
}
BENCHMARK(PullAProjectInAR)->Unit(benchmark::kMillisecond)->Iterations(1000);

// From the shutter to the file; below 0.3 s.
void TakeAThumbnail(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  // A picture has to be drawn, so this user gets a display in memory where the drag above has
  // none.
  EditorUser user(AppDriver::Display::Memory, 20);
  auto& camera = *user.app.FindComponent<Viewer::CreationShare>();
  for (auto _ : state) {
    bool isWritten = false;
    auto start = Time::now();
    // The picture is finished in later frames, so the clock runs until the callback comes. The
    // loop below does not end before that, which keeps the captured `isWritten` alive.
    camera.CaptureCreation([&] { isWritten = true; }, true);
    while (!isWritten) user.app.Step(1.0f / 60);
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
  }
}
BENCHMARK(TakeAThumbnail)->Unit(benchmark::kMillisecond)->Iterations(10)->UseManualTime();

// --- Large projects

using Scene = GameSaveManager;

// This and the five functions below share one signature, so that OpenAndLeave can fill a scene
// with any kind through a pointer. The letter before the number keeps the names of different kinds
// apart.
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

// How long the user looks at the same picture, at most. `work` is what the main thread has done meanwhile:
// the computer may be busy with other things.
class LongestFrame {
 public:
  // Take runs in the input phase of each frame, so the time between two calls is one whole frame.
  explicit LongestFrame(App& app) : frames_(app.On(Phase::Input, [this] { Take(); })) {}
  // Since the last call.
  void Report(benchmark::State& state, const std::string& name) {
    // Counts the stretch that is still running, too. The exchanges then set the maxima to zero, so
    // that "turn" does not inherit a long frame from "open".
    Take();
    state.counters[name + ", ms"] = std::exchange(time_, 0) * 1000;
    state.counters[name + ", ms of work"] = std::exchange(work_, 0) * 1000;
  }

 private:
  // In seconds. The CPU clock is that of the calling thread, so Take and Report have to run on the
  // main thread to measure its work.
  static double Now(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return time.tv_sec + time.tv_nsec * 1e-9;
  }
  void Take() {
    auto take = [](clockid_t clock, double& last, double& longest) {
      double now = Now(clock);
      // `last` moves on to `now` while its old value is subtracted: with 2.00 before and 2.11 now,
      // the frame took 0.11 s, and `longest` rises only if it was shorter.
      longest = std::max(longest, now - std::exchange(last, now));
    };
    take(CLOCK_MONOTONIC, lastTime_, time_);
    take(CLOCK_THREAD_CPUTIME_ID, lastWork_, work_);
  }

  double lastTime_ = Now(CLOCK_MONOTONIC), lastWork_ = Now(CLOCK_THREAD_CPUTIME_ID);
  double time_ = 0, work_ = 0;
  // Declared last, so the clocks and maxima are set before Take can run, and the subscription is
  // the first to go on destruction.
  Subscription frames_;
};

// From the file to the shown scene, a turn around it, and from there to an empty screen; in a window, as
// users meet it. Without a graphics card, on 8 idle cores, frames of 2,000 things of a kind take up to 110 ms;
// the first picture of texts 150.
void OpenAndLeave(benchmark::State& state, void (*add)(Scene&, int, VectorValue)) {
  PmokLoader::PMOKData project;
  *project.metadata = {"many", "owner"};
  auto info = std::make_shared<PmokLoader::SceneInfo>();
  *info = {"scene", 0, "Place", "", "", true};
  project.sceneSettings->sceneInfos.push_back(info);
  auto scene = std::make_shared<Scene>();
  // Rows of 50: 2000 things fill x from -25 to 24 and z from -20 to 19.
  for (int i = 0; i < state.range(0); ++i)
    add(*scene, i, {std::to_string(i % 50 - 25), "0", std::to_string(i / 50 - 20)});
  project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));

  for (auto _ : state) {
    AppDriver user({"screen", 1280, 720, 96, 0, 0, true}, AppDriver::Display::Window);
    std::string file = user.home.Path() + "/many.pmok";
    (void)PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, file);
    // An empty scene to go to at the end, so that "leave" measures clearing the old scene and not
    // building another.
    user.app.RegisterScene("Nothing", [](AppScene&) {});
    user.StartWithFile(file);
    user.RunUntil([&] { return user.IsOn("CreationViewerAR"); });

    // Starts when the viewer's scene is on, so the start of the app is not part of "open".
    LongestFrame longest(user.app);
    auto& data = *user.app.FindComponent<SceneProjectDataManager>();
    // Looked up once and held by a Ref: below, a panel that is gone and one that is merely hidden
    // both count as finished.
    Ref<SceneObject> panel = user.app.FindObject("LoadingPanel");
    user.RunUntil([&] {
      auto project = data.GetProjectScene();
      return project && project->CurrentScene() && data.TweeningCreations.empty() &&
             !(panel && panel->IsActive());
    });
    longest.Report(state, "open");

    auto& input = user.app.Service<Input>();
    int frame = 0;
    // Posts one touch per frame: x runs from 300 in frame 0 to 890 in frame 59, and the finger is
    // lifted at 900.
    Subscription drag = user.app.On(Phase::Input, [&] {
      Vec2 place(300 + 10 * frame, 400);
      input.PostTouch(1, frame == 0 ? TouchPhase::Began : TouchPhase::Moved, place);
      ++frame;
    });
    user.RunUntil([&] { return frame == 60; });
    // Ends before the finger is lifted; otherwise the next frame would post another move after the
    // end of the touch.
    drag.End();
    input.PostTouch(1, TouchPhase::Ended, {900, 400});
    double end = user.app.Time().Now() + 2;  // it swings on, and is drawn once more with smoother edges
    user.RunUntil([&] { return user.app.Time().Now() > end; });
    longest.Report(state, "turn");

    user.app.LoadScene("Nothing");
    user.RunUntil([&] { return user.IsOn("Nothing"); });
    longest.Report(state, "leave");
  }
}
// The value is of no interest: initialising it registers the six benchmarks before main runs.
const bool areRegistered = [] {
  const std::pair<const char*, void (*)(Scene&, int, VectorValue)> kinds[] = {
      {"Objects", AddObjects}, {"Texts", AddTexts},   {"Pictures", AddPictures},
      {"Videos", AddVideos},   {"Sounds", AddSounds}, {"Annotations", AddAnnotations}};
  for (auto& [name, add] : kinds) {
    // The 2000 arrives as state.range(0). Report overwrites its counters each time, so with more
    // than one iteration only the last would be seen.
    benchmark::RegisterBenchmark((std::string("OpenAndLeave/") + name).c_str(), OpenAndLeave, add)
        ->Arg(2000)
        ->Iterations(1)
        ->Unit(benchmark::kSecond);
  }
  return true;
}();

}  // namespace

}  // namespace Mokura
