/*
 * Decides whether the device's built-in bundles are out of date and hands their download to
 * BundleCopying. The decision rests on values in the preferences, and those are marked as up to
 * date only by a copying that reports itself complete.
 */
#include "project/resting/BuiltInBundles.h"

#include "assets/objects/BundleCopying.h"
#include "backend/Backend.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

bool BuiltInBundles::IsOnDevice() const {
  Backend& backend = Backend::Instance();
  return !Files::ListBelow(backend.saveDataPath + backend.pathPlatform).empty();
}

bool BuiltInBundles::IsUpdateDue() {
  auto& preferences = app_.Service<Preferences>();
  bool isNewVersion = preferences.GetText("versionapp") != Settings::Text("appVersion");
  // The two starting values differ on purpose: with neither setting stored, "0000" is compared
  // with "1111" and an update is due.
  if (!preferences.Has("AssetBundleDefault")) preferences.SetText("AssetBundleDefault", "0000");
  if (!preferences.Has("AssetBundleDefaultUpdateTime")) {
    preferences.SetText("AssetBundleDefaultUpdateTime", "1111");
  }
  return isNewVersion ||
         preferences.GetText("AssetBundleDefault") != preferences.GetText("AssetBundleDefaultUpdateTime");
}

Routine BuiltInBundles::Update() {
  const std::string platform = Backend::Instance().pathPlatform;
  const std::string folder = GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName;
  // Two folders are given, the platform's own subfolder ahead of the common one.
  BundleCopying copying{.folders = {folder + platform + "/", folder}, .list = platform};
  copying.onFinish = [](bool, bool isComplete) {
    if (isComplete) BundleCopying::CountAsUpToDate();
  };
  co_await BundleCopying::Run(copying);
}

}  // namespace Mokura
