#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Logger.h"

namespace Mokura {

// What must outlive an app scene: where the next change of scene leads, what the web app told the native
// side, and the addresses of the storage servers. Every subsystem reads and writes the fields directly; main
// thread only.
class GameStatic {
 public:
  enum class OpenProjectMode { ThreeD, AR, VR };

  using Logger = Engine::Logger;

  inline static bool WebviewReady = false;
  inline static std::string MainUrl;
  inline static std::string LastUrl;
  inline static std::string LastPageUrl;
  inline static std::string UserID;
  inline static bool firstStartARFramework = true;

  // Progress of placing a project's objects.
  inline static std::optional<std::vector<std::string>> listObjectToPlace;
  inline static int placingPos = 0;
  inline static int totalObjectToPlace = 0;

  // Set while one routine fetches the manifest of the asset bundles; others wait for it.
  inline static bool accessAssetBundleManifest = false;
  inline static bool WebInterfaceSceneFirstOpened = false;

  // The app scene that "LoadingScene" opens, or a routing word: "NativeWebview" hands back to the host app.
  inline static std::string NextScene;
  inline static std::string LoadingType;
  inline static bool onPlay = false;
  inline static bool isViewMode = true;

  // A pending deeplink or scan request.
  inline static std::string deeplinkData;
  inline static std::string deeplinkId;
  inline static std::string deeplinkUser;
  inline static int depplinkType = 0;
  inline static std::string customUser;

  // Base addresses, each ending in "/"; some are replaced by the remote configuration.
  inline static std::string storageServerPathDigitalOcean;
  inline static std::string dynamicStorageServerPath;
  inline static std::string dynamicStorageServerPathR2;
  inline static std::string backendFunctionsUrl;
  inline static std::string assetbundleFolderName = "assets-2020-12-28/";
  inline static std::string oldAssetBundleFolderName;
  inline static std::string DjangoAPIAddress;

  inline static OpenProjectMode CurrentOpenMode = OpenProjectMode::ThreeD;
  inline static std::string CurrentScene = "MenuProfile";
  inline static std::string TemplateName;
  inline static std::vector<std::string> PreviousMenus;

  static void ReadSettings();  // the addresses; once, when the app starts

  // The stack of app scenes to return to. Its top, or "" when it is empty.
  static std::string PreviousScene() { return PreviousMenus.empty() ? "" : PreviousMenus.back(); }
  static void SetPreviousScene(std::string scene) { PreviousMenus.push_back(std::move(scene)); }
  static std::string GetPreviousMenu();  // takes it off
  static void ResetMenuHistory() { PreviousMenus.clear(); }

  static std::string GetPmokProjectAddress(const std::string& hostID, const std::string& roomID);
  static std::string GetPmokProjectDynamicAddress(const std::string& hostID, const std::string& roomID);
};

}  // namespace Mokura
