/*
 * Keeps the one Backend that lives across scenes and prepares what others read from it: folders,
 * paths and server addresses. Constructor has to hand over the modules before OnComponentCreated
 * runs, because the addresses and the analytics are set up from them there.
 */
#include "backend/Backend.h"

#include "backend/Locations.h"
#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/state/Resources.h"
#include "core/state/SyncContext.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

Ref<Backend> Backend::instance_;

Backend& Backend::Instance() {
  if (!instance_) instance_ = App::Current().FindComponent<Backend>();
  // The result isn't stored here: OnComponentCreated sets instance_, so it must have run by the
  // time AddComponent returns.
  if (!instance_) App::Current().CreateObject("Backend").AddComponent<Backend>();
  return *instance_;
}

void Backend::Constructor(std::shared_ptr<IGameDataModule> gameDataModule,
                          std::shared_ptr<IMokuraAPI> mokuraAPI,
                          std::shared_ptr<ContentConfiguration> configuration) {
  GameDataModule = std::move(gameDataModule);
  MokuraAPI = std::move(mokuraAPI);
  contentConfiguration = std::move(configuration);
}

void Backend::OnComponentCreated() {
  // A second Backend removes its whole object before it touches any shared state. Instance() may
  // already have found this very one, hence the second test.
  if (instance_ && instance_ != this) {
    Destroy(Owner());
    return;
  }
  instance_ = this;
  GetApp().KeepAcrossScenes(Owner().Root());
  SyncContext::Init();
  SetPaths();
  SetAddresses();

  Owner().AddComponent<Analytics>().SetIMokuraAPI(MokuraAPI);
}

void Backend::SetPaths() {
  const Locations& places = Locations::Instance();
  pathPlatform = places.Platform();
  saveDataPath = places.SaveData();
  getSaveDataPath = "file:///" + saveDataPath;
  streamingAssetDataPath = FileAddress(Resources::Path("AssetData")) + "/";

  for (std::string folder :
       {"localFiles", "Image", "UserComponents", pathPlatform.c_str(), "DBrooms", "Creations", "Temp"}) {
    // The names are joined without a separator, so saveDataPath must end with one. A folder that
    // can't be made is logged and the others are still tried.
    if (auto made = Files::MakeFolder(saveDataPath + folder); !made)
      Logger::Error("Backend: " + made.Error());
  }
}

void Backend::SetAddresses() {
  if (!contentConfiguration) return;
  auto& preferences = GetApp().Service<Preferences>();
  // The preference replaces just an address that is configured. It is written into the shared
  // configuration, so other holders of that object see it too.
  if (!contentConfiguration->DjangoAPIAddress.empty() && preferences.Has("LocalDjangoAPIEndpoint")) {
    contentConfiguration->DjangoAPIAddress = preferences.GetText("LocalDjangoAPIEndpoint");
  }
  Config.mainHostAddress = contentConfiguration->PWAAddress;
  Config.mainDjangoAPIAddress = contentConfiguration->DjangoAPIAddress;
  Config.mainLibrary3dAddress = contentConfiguration->Library3DPWAAddress;
  Config.mainLibrary2dAddress = contentConfiguration->Library2DPWAAddress;
}

// Copies from the Backend's own Config, and creates the Backend if there is none yet.
void DynamicConfiguration::SetDefaultAddress() {
  mainHostAddress = Backend::Instance().Config.mainHostAddress;
}

void DynamicConfiguration::SetDefaultDjangoAPIAddress() {
  mainDjangoAPIAddress = Backend::Instance().Config.mainDjangoAPIAddress;
}

}  // namespace Mokura
