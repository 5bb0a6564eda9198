/*
 * Fetches a picture by its address through the backend and folds success and failure into one
 * callback.
 */
#include "backend/records/ItemDataModule.h"

#include "backend/Backend.h"

namespace Mokura {

// Both parameters are taken by value, since the coroutine still needs them after the wait.
Routine ItemDataModule::DownloadTextureFromURL(std::string url, std::function<void(TexturePtr)> onFinish) {
  co_await Seconds(1);
  auto fail = [onFinish](const std::string&) { onFinish(nullptr); };
  co_await Backend::Instance().GetTextureRequest(url, onFinish, fail);
}

}  // namespace Mokura
