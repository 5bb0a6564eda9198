// How SceneProjectDataManager takes the thumbnails of scenes.
#include "core/project/SceneProjectDataManager.h"

namespace Mokura::SimpleBuildMode {

namespace {
constexpr int captureSize = 300, thumbnailSize = 100;  // pixels
}

Picture SceneProjectDataManager::CaptureArea() {
  if (!captureCamera) captureCamera = Camera::Main();
  return captureCamera ? captureCamera->Capture(captureSize, captureSize) : Picture();
}

void SceneProjectDataManager::CaptureSceneThumbnail(const std::string& sceneId) {
  if (captureCamera) StartRoutine(IECaptureThumbnail(sceneId));
}

void SceneProjectDataManager::CaptureCurrentSceneThumbnail() {
  if (GetProjectScene()) StartRoutine(IECaptureThumbnail(""));
}

// An empty id: whichever scene is current when the picture is ready.
Routine SceneProjectDataManager::IECaptureThumbnail(std::string sceneId) {
  Picture picture = CaptureArea();
  co_await NextFrame();
  if (picture.IsEmpty()) co_return;
  auto project = GetProjectScene();
  if (sceneId.empty() && project) sceneId = project->currentSceneFileId;
  SetSceneThumbnail(sceneId, Resized(picture, thumbnailSize, thumbnailSize));
}

void SceneProjectDataManager::SetSceneThumbnail(const std::string& sceneId, const Picture& picture) {
  if (auto scene = GetSceneByFileId(sceneId)) {
    scene->SceneInfo->imageThumbnail = ThumbnailManager().SetImageTexture2D(sceneId, picture);
  }
}

}  // namespace Mokura::SimpleBuildMode
