/*
 * Fetches the bundle of ready-made materials on first use and keeps it for later calls, which then
 * finish without fetching. One of two callbacks tells the caller the outcome.
 */
#include "assets/model/MaterialManager.h"

#include "backend/Backend.h"
#include "backend/Fetcher.h"
#include "core/state/GameStatic.h"
#include "core/state/Resources.h"
#include "engine/base/Logger.h"

namespace Mokura {

Routine MaterialManager::initializeMatBundle(std::function<void()> OnFinished,
                                             std::function<void()> OnError) {
  if (!matBundle) {
    const Backend& backend = Backend::Instance();
    std::string file = backend.pathPlatform + "/materials.mokura";
    // Names three places for the same file: the saved copy, the server's address and the copy
    // among the app's resources.
    FetchSource source{backend.saveDataPath + file,
                       {GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName + file},
                       Resources::Path("AssetData/materials.mokura")};
    auto bundle = co_await app_.Service<Fetcher>().Get(source, &Bundle::Open);
    if (!bundle) {
      Logger::Error("matbundle error " + bundle.Error());
      if (OnError) OnError();
      // Leaves `matBundle` null, which is what makes the next call fetch again.
      co_return;
    }
    matBundle = bundle.Take();
  }
  if (OnFinished) OnFinished();
}

}  // namespace Mokura
