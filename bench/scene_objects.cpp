// What placed objects cost: 300 of them are loaded from packages, and go from scene to scene.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

#include "assets/package/FileFormat.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "core/events/TransformEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/models/ModelFiles.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "scene_objects/instances/CreationInstanceObject3D.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"
#include "scene_objects/objects/Object3DManager.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

using Model = SceneProjectDataManager;

// ChangeScene and LoadPackages use this number; FinishMove brings its own.
constexpr int ObjectCount = 300;

// Two scenes. All objects stand elsewhere in the second one, or none of them is there.
struct Project {
  // The scenes have to be in the model before Add runs, because it looks them up by index to store
  // its records. The run at the end gives the app time to settle before anything is measured.
  Project(int objectCount, bool isShared) {
    model = app.CreateObject("model").AddComponent<Model>();
    for (const char* id : {"1", "2"}) {
      auto scene = std::make_shared<SceneInfoData>();
      scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
      scene->SceneInfo->fileId = id;
      scene->SceneData = std::make_shared<GameSaveManager>();
      model->AddScene("p", scene, false);
    }
    model->InitiateScene(model->GetFirstScene());
    for (int i = 0; i < objectCount; ++i) Add(i, isShared);
    app.Run(2);
  }
  // PlacedObjects is reached without an instance, so its contents would outlast this app and meet
  // the next Project in the same process. The body runs before the members are destroyed, while
  // the app is still there.
  ~Project() { PlacedObjects::Clear(); }

  void Add(int number, bool isShared) {
    SceneObject& object = app.CreateObject("object");
    object.AddComponent<BoxCollider>();
    SceneObject& looks = app.CreateObject("model", &object);
    // Three renderers for each object, all with the one material of the project: 300 objects make
    // 900 parts.
    for (int part = 0; part < 3; ++part) {
      auto& renderer = app.CreateObject("part", &looks).AddComponent<MeshRenderer>();
      renderer.mesh = Shapes::Cube();
      renderer.SetMaterial(material);
    }
    auto& data = object.AddComponent<ComponentMetaData>();
    // The uid has to exist before the records are made: they copy it, and it is what ties the
    // object to its record in each scene.
    data.GenerateNewUID();
    // Object 3 gets x = 1.5 in both scenes, but z = 0 and no turn in the first, and z = 1 and a
    // turn of 90 in the second. So a change of scene gives each shared object a new place and
    // direction. Without sharing, the loop ends after the first scene.
    for (int scene = 0; scene < (isShared ? 2 : 1); ++scene) {
      auto record = std::make_shared<Object3DData>();
      record->uid = data.metaData.uid;
      record->position = {std::to_string(number * 0.5), "0.125", std::to_string(scene)};
      record->rotation = {"0", std::to_string(scene * 90), "0"};
      record->scale = {"1", "1", "1"};
      auto owner = (*model->GetSceneInfoDataList())[scene];
      owner->SceneData->SetObject3DData(record);
      SceneObjectCreationExtension::AddCreationToScene<CreationInstanceObject3D>(object, owner, *model)
          .WaitForScene();
    }
  }

  // Declared first and so destroyed last, after the reference to its model and this struct's hold
  // on the material.
  App app;
  Ref<Model> model;
  MaterialPtr material = std::make_shared<Material>();
};

// Wanted: below 2 ms, before the tweens.
void ChangeScene(benchmark::State& state, bool isShared) {
  Project project(ObjectCount, isShared);
  int scene = 0;
  for (auto _ : state) {
    // Goes 1, 0, 1 and so on. The project starts in scene 0, so even the first call is a real
    // change.
    scene = 1 - scene;
    auto start = std::chrono::steady_clock::now();
    project.model->SetSceneIndex("p", scene);
    std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    // Only the call to SetSceneIndex counts. The run after it lets the app go on between two
    // changes, outside the measured time.
    state.SetIterationTime(time.count());
    project.app.Run(0.5, 0.1f);
  }
}
// UseManualTime makes the library take the times from SetIterationTime instead of its own clock.
BENCHMARK_CAPTURE(ChangeScene, AllMove, true)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeScene, AllComeAndGo, false)->UseManualTime()->Unit(benchmark::kMillisecond);

// The user has moved one of 1,000 objects. Wanted: below 1 ms.
void FinishMove(benchmark::State& state) {
  Project project(1000, true);
  // All objects are built alike, so the first one will do. The reference stays usable because the
  // project lives until the loop is over.
  SceneObject& moved = SceneObjectCreationExtension::GetCreationInstances().front()->Owner();
  for (auto _ : state) {
    // The object goes one step further in each iteration, so each event follows a real change of
    // position. The step itself is part of the measured time.
    moved.Translate(Right);
    Raise(TransformEvents::TransformMoveFinishEvent());
  }
}
BENCHMARK(FinishMove)->Unit(benchmark::kMillisecond);

// Processor time of the thread that calls, so sleeping or waiting for a core does not count. 2 s
// and 500,000,000 ns give 2000 + 500 = 2500.
double ThreadTime() {  // of the main thread, in milliseconds
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec * 1e-6;
}

// A model of 15,000 triangles with a picture of 1024 x 1024.
void WritePackage(const std::string& path, int number) {
  ModelData model;
  auto material = std::make_shared<Material>("Standard", "Paint");
  Picture picture(1024, 1024, Color::White);
  for (int y = 0; y < picture.height; ++y) {
    // Overwrites one of the first three bytes of each four-byte pixel and leaves the fourth alone.
    // At x = 100, y = 64 that is byte 401 of the row, with 6400 >> 5 = 200 for package 0 and 6723
    // >> 5 = 210 for package 19. So the pictures are not flat, and differ between packages.
    for (int x = 0; x < picture.width; ++x)
      picture.Row(y)[x * 4 + x % 3] = uint8_t((x * y + number * 17) >> 5);
  }
  material->SetMainTexture(std::make_shared<Texture>(std::move(picture), "paint"));
  model.materials = {material};
  model.meshes = {{Shapes::Torus(1, 0.3f), {0}}};
  // Ten nodes, one above the other, share mesh 0, so the model holds its geometry once.
  for (int part = 0; part < 10; ++part) {
    model.nodes.push_back({.name = "Part" + std::to_string(part), .position = Up * float(part), .mesh = 0});
  }
  MokContent content;
  content.data = WriteGlb(model);
  content.resultURL = path;
  content.fileType = "glb";
  content.metadata.colliderSize = Vec3(1);
  content.icon = Picture(64, 64, Color::White);
  // Without the exception, a package that could not be written would show up only later, as
  // missing objects in LoadPackages.
  if (auto written = CreateMokFile(content); !written) throw std::runtime_error(written.Error());
}

// Wanted: below 1500 ms on 8 cores, and no frame above 33 ms.
void LoadPackages(benchmark::State& state) {
  // Lives through all iterations: the first one writes the packages, and the others find them.
  TemporaryHome home;
  double longestFrame = 0;
  for (auto _ : state) {
    // Writing packages and building the project are preparation, so the clock stands still until
    // the manager is ready.
    state.PauseTiming();
    Project project(0, false);
    auto& records = project.model->GetFirstScene()->SceneData->object3DData;
    for (int i = 0; i < ObjectCount; ++i) {
      // 300 records name 20 packages, 15 records each: 0, 20, 40 and so on share the first. Files
      // are therefore written just for i from 0 to 19.
      std::string id = "1_user_1_mokf-" + std::to_string(i % 20);
      std::string path = *Locations::Instance().Package(id);
      if (!Files::Exists(path)) {
        // The result can be ignored, because a missing folder makes WritePackage fail, and that
        // throws.
        std::ignore = Files::MakeFolder(path.substr(0, path.rfind('/')));
        WritePackage(path, i);
      }
      auto record = std::make_shared<Object3DData>();
      record->nameObject = id;
      record->scale = {"1", "1", "1"};
      records.push_back(record);
    }
    project.app.Bindings().Bind<Model>().ToInstance(*project.model);
    project.app.Bindings().Bind<CustomComponentController>().ToNewComponent();
    SceneObject& holder = project.app.CreateObject("objects");
    // The loaded objects become children of this holder, which is why its children are counted at
    // the end.
    auto& manager = holder.AddComponent<Object3DManager>([&](auto& made) { made.object3DHolder = holder; });
    state.ResumeTiming();

    RoutineHandle loading = manager.LoadData(records, {}, true, project.model->GetFirstScene(), nullptr);
    // Loading goes on while the app is stepped. Just the step is measured for the longest frame;
    // the sleep after it leaves the processor to other threads, but is part of the total, which is
    // real time.
    while (loading.IsRunning()) {
      double start = ThreadTime();
      project.app.Step(0.016f);
      longestFrame = std::max(longestFrame, ThreadTime() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    if (holder.ChildCount() != ObjectCount) state.SkipWithError("objects are missing");
  }
  state.counters["longest frame (ms)"] = longestFrame;
}
BENCHMARK(LoadPackages)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace

}  // namespace Mokura
