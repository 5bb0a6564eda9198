// What placed objects cost: a project of 300 on its way from scene to scene.
#include <benchmark/benchmark.h>

#include <chrono>

#include "core/project/SceneProjectDataManager.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/CreationInstanceObject3D.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace {

using Mokura::BuildMode::CreationInstanceObject3D;
using Mokura::BuildMode::SceneObjectCreationExtension;
using Model = Mokura::SimpleBuildMode::SceneProjectDataManager;

constexpr int ObjectCount = 300;

// Two scenes. All objects stand elsewhere in the second one, or none of them is there.
struct Project {
  explicit Project(bool isShared) {
    model = app.CreateObject("model").AddComponent<Model>();
    for (const char* id : {"1", "2"}) {
      auto scene = std::make_shared<Mokura::SimpleBuildMode::SceneInfoData>();
      scene->SceneInfo = std::make_shared<Model::PmokLoader::SceneInfo>();
      scene->SceneInfo->fileId = id;
      scene->SceneData = std::make_shared<GameSaveManager>();
      model->AddScene("p", scene, false);
    }
    model->InitiateScene(model->GetFirstScene());
    for (int i = 0; i < ObjectCount; ++i) Add(i, isShared);
    app.Run(2);
  }
  ~Project() { Mokura::BuildMode::PlacedObjects::Clear(); }

  void Add(int number, bool isShared) {
    SceneObject& object = app.CreateObject("object");
    object.AddComponent<BoxCollider>();
    SceneObject& looks = app.CreateObject("model", &object);
    for (int part = 0; part < 3; ++part) {
      auto& renderer = app.CreateObject("part", &looks).AddComponent<MeshRenderer>();
      renderer.mesh = Shapes::Cube();
      renderer.SetMaterial(material);
    }
    auto& data = object.AddComponent<Mokura::SimpleBuildMode::ComponentMetaData>();
    data.GenerateNewUID();
    for (int scene = 0; scene < (isShared ? 2 : 1); ++scene) {
      auto record = std::make_shared<Object3DData>();
      record->uid = data.metaData.uid;
      record->position = {std::to_string(number * 0.5), "0.125", std::to_string(scene)};
      record->rotation = {"0", std::to_string(scene * 90), "0"};
      record->scale = {"1", "1", "1"};
      auto owner = (*model->GetSceneInfoDataList())[scene];
      owner->SceneData->SetObject3DData(record);
      SceneObjectCreationExtension::AddCreationToScene<CreationInstanceObject3D>(object, owner, *model);
    }
  }

  App app;
  Ref<Model> model;
  MaterialPtr material = std::make_shared<Material>();
};

// Wanted: below 2 ms, before the tweens.
void ChangeScene(benchmark::State& state, bool isShared) {
  Project project(isShared);
  int scene = 0;
  for (auto _ : state) {
    scene = 1 - scene;
    auto start = std::chrono::steady_clock::now();
    project.model->SetSceneIndex("p", scene);
    std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    state.SetIterationTime(time.count());
    project.app.Run(0.5, 0.1f);
  }
}
BENCHMARK_CAPTURE(ChangeScene, AllMove, true)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeScene, AllComeAndGo, false)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
