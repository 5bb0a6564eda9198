#pragma once
#include "core/events/EventManager.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/device/Device.h"
#include "engine/ui/TestScreen.h"
#include "support/TemporaryHome.h"

namespace Mokura::Viewer {

struct OwnHome {
  TemporaryHome home;  // before the app
};

// A phone that shows an app scene of the viewer with what a test puts there.
class ViewerScreen : protected OwnHome, public TestScreen {
 protected:
  using Model = SceneProjectDataManager;
  using ScenePtr = SceneInfoDataPtr;

  void Open(const std::function<void(AppScene&)>& build, const char* name = "CreationViewerAR") {
    auto phone = DeviceProfile::Phone();
    app.Service<Screen>().Set(phone.width, phone.height, phone.dpi);
    app.Service<Device>().SetProfile(phone);
    app.RegisterScene(name, [this, build](AppScene& scene) {
      model = &scene.CreateObject("Model").AddComponent<Model>();
      scene.Bindings().Bind<Model>().ToInstance(*model);
      canvas = &AddCanvas(scene.CreateObject("Canvas"));
      build(scene);
    });
    app.LoadScene(name);
    Frame();
    Frame();
  }

  // A scene that isn't in the project yet.
  ScenePtr MakeScene(const std::string& name, const std::string& description = "") {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = "file " + std::to_string(++count_);
    scene->SceneInfo->sceneAlias = name;
    scene->SceneInfo->sceneDescription = description;
    scene->SceneData = std::make_shared<GameSaveManager>();
    return scene;
  }
  ScenePtr AddScene(const std::string& name, const std::string& description = "") {
    ScenePtr scene = MakeScene(name, description);
    model->AddScene("project", scene, false);
    return scene;
  }

  Model* model = nullptr;

 private:
  int count_ = 0;
};

// Remembers the events of one kind for as long as it lives.
template <class Event>
struct Heard {
  std::vector<Event> events;
  Subscription subscription = Listen<Event>([this](const Event& event) { events.push_back(event); });
  size_t Count() const { return events.size(); }
};

}  // namespace Mokura::Viewer
