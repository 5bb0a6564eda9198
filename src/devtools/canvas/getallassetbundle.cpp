/*
 * Copies a chosen few asset bundles for the current platform from the server, shows on a label
 * which one is being loaded, and at the end raises Fetched or, without a list, says that nothing
 * was found.
 */
#include "devtools/canvas/getallassetbundle.h"

#include "assets/objects/BundleCopying.h"
#include "backend/Backend.h"
#include "core/state/GameStatic.h"
#include "engine/base/HasAny.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

void getallassetbundle::OnFirstFrame() {
  const std::string platform = Backend::Instance().pathPlatform;
  BundleCopying copying{
      .folders = {GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName + platform + "/"},
      .list = platform};
  copying.isWanted = [](const std::string& name) {
    return HasAny(name, {"button", "basicgeometry", "materials"});
  };
  copying.changesOften = nullptr;
  copying.onName = [this](const std::string& name) { txtt->text = "load data " + name; };
  copying.onFinish = [this](bool hasList, bool) {
    // Removed after a failure as well, so that DevModeCanvasController::FetchBundles can start
    // another try.
    Destroy(*this);
    if (hasList) return Fetched.Raise();
    txtt->text = "data not found";
    Logger::Info("data not found");
  };
  StartRoutine(BundleCopying::Run(copying));
}

}  // namespace Mokura::DevTools
