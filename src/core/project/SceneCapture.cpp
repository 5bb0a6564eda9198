// How SceneProjectDataManager takes the thumbnails of scenes.
#include <algorithm>
#include <utility>

#include "core/project/SceneProjectDataManager.h"
#include "engine/render/Graphics.h"

namespace Mokura {

// What the camera sees, as an opaque square; empty where nothing draws.
Picture SceneProjectDataManager::CaptureArea() {
  if (!captureCamera) captureCamera = Camera::Main();
  auto& graphics = GetApp().Service<Graphics>();
  if (!captureCamera || !graphics.Device()) return {};

  constexpr int captureSize = 300;  // pixels; more than a thumbnail has, for smooth edges
  auto target = std::make_shared<Texture>(captureSize, captureSize, "scene thumbnail");
  auto earlierTarget = std::exchange(captureCamera->target, target);
  auto earlierViewport = std::exchange(captureCamera->viewport, Rect{0, 0, 1, 1});
  auto earlierProjection = std::exchange(captureCamera->projection, std::nullopt);
  auto earlierLayers =
      std::exchange(captureCamera->cullingMask, captureCamera->cullingMask & Layer::AllButTools);
  captureCamera->Render();
  captureCamera->cullingMask = earlierLayers;
  captureCamera->projection = earlierProjection;
  captureCamera->target = earlierTarget;
  captureCamera->viewport = earlierViewport;

  Picture picture = graphics.Read(*target);
  for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) picture.pixels[alpha] = 255;
  return picture;
}

void SceneProjectDataManager::CaptureSceneThumbnail(const std::string& sceneId) {
  if (captureCamera) StartRoutine(IECaptureThumbnail(sceneId));
}

void SceneProjectDataManager::CaptureCurrentSceneThumbnail() {
  if (GetProjectScene()) StartRoutine(IECaptureThumbnail(""));
}

// An empty id: the scene that is current then.
Routine SceneProjectDataManager::IECaptureThumbnail(std::string sceneId) {
  constexpr double transitionSeconds = 0.6;  // until objects and camera have found their places
  co_await NextFrame();                      // a scene that was just added is the current one by then
  auto project = GetProjectScene();
  SceneInfoDataPtr scene = !project          ? nullptr
                           : sceneId.empty() ? project->CurrentScene()
                                             : project->GetSceneFromFileId(sceneId);
  if (!scene) co_return;
  if (scene != project->CurrentScene()) {
    SetCurrentScene(scene, false);
  } else if (creationManager_) {
    creationManager_->DeselectAllObject();
  }
  co_await Seconds(transitionSeconds);
  co_await Until([this] {
    return std::none_of(TweeningCreations.begin(), TweeningCreations.end(),
                        [](auto& creation) { return bool(creation); });
  });
  if (scene != project->CurrentScene()) co_return;  // the user has gone on
  Picture picture = CaptureArea();
  if (!picture.IsEmpty()) SetSceneThumbnail(scene->SceneInfo->fileId, picture);
}

void SceneProjectDataManager::SetSceneThumbnail(const std::string& sceneId, const Picture& picture) {
  if (auto scene = GetSceneByFileId(sceneId)) {
    scene->SceneInfo->imageThumbnail = ThumbnailManager().SetImageTexture2D(sceneId, picture);
  }
}

}  // namespace Mokura
