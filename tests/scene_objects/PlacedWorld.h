/*
 * Gives scene tests a running app with a small project. MakeProject creates and binds the model,
 * adds three scenes without records and shows the first. PlacedWorld builds on it with short ways
 * to reach a scene, change to it, make a record and count events.
 */
#pragma once
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace Mokura {

// A project "p" with three scenes, "1" to "3", of which the first is shown.
inline SceneProjectDataManager& MakeProject(App& app) {
  using Model = SceneProjectDataManager;
  auto& model = app.CreateObject("model").AddComponent<Model>();
  app.Bindings().Bind<Model>().ToInstance(model);
  for (const char* id : {"1", "2", "3"}) {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = scene->SceneInfo->sceneAlias = id;
    // A store of its own for each scene, so a record set in one can't be seen in another.
    scene->SceneData = std::make_shared<GameSaveManager>();
    model.AddScene("p", scene, false);
  }
  model.InitiateScene(model.GetFirstScene());
  return model;
}

class PlacedWorld : public testing::Test {
 protected:
  using Model = SceneProjectDataManager;

  // The placed objects are kept outside the fixture, so they are cleared before the next test,
  // while app and model still exist.
  ~PlacedWorld() override { PlacedObjects::Clear(); }

  SceneInfoDataPtr Scene(int number) const { return model->GetSceneByFileId(std::to_string(number)); }
  void GoTo(int number) { model->SetCurrentScene(Scene(number), false); }

  template <class Record>
  static std::shared_ptr<Record> NewRecord(const std::string& uid, const char* x) {
    // Records hold numbers as text, which is why x is a string.
    auto record = std::make_shared<Record>();
    record->uid = uid;
    record->aliasName = "alias of " + uid;
    record->position = {x, "0", "0"};
    record->scale = {"1", "1", "1"};
    return record;
  }
  template <class Event>
  static int CountOf(const std::function<void()>& action) {
    int count = 0;
    // Listens until the function returns, so events raised before action aren't counted.
    auto listening = Listen<Event>([&](const Event&) { ++count; });
    action();
    return count;
  }

  // Must stay above model, which is made from it.
  App app;
  Ref<Model> model = MakeProject(app);
};

}  // namespace Mokura
