// How SceneProjectDataManager takes the thumbnails of scenes.
#include <algorithm>

#include "core/project/SceneProjectDataManager.h"
#include "core/utilities/Photographer.h"
#include "engine/render/Graphics.h"

namespace Mokura {

// What the camera sees, as a square; empty where nothing draws.
Picture SceneProjectDataManager::CaptureArea() {
  constexpr int captureSize = 300;  // pixels; more than a thumbnail has, for smooth edges
  if (!captureCamera) captureCamera = Camera::Main();
  if (!captureCamera || !GetApp().Service<Graphics>().Device()) return {};
  return GetApp().Service<Photographer>().Draw(*captureCamera, captureSize, captureSize, Layer::AllButTools);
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
  co_await Until([this] { return !AreCreationsTweening(); });
  if (scene != project->CurrentScene()) co_return;  // the user has gone on
  Picture picture = CaptureArea();
  if (picture.IsEmpty()) co_return;
  SetSceneThumbnail(scene->SceneInfo->fileId, picture);
  if (!IsEmpty(*scene)) picturesOfNothing_.erase(scene->SceneInfo->fileId);
}

bool SceneProjectDataManager::AreCreationsTweening() const {
  return std::ranges::any_of(TweeningCreations, [](auto& creation) { return bool(creation); });
}

bool SceneProjectDataManager::IsEmpty(const SceneInfoData& scene) {
  return !scene.SceneData || scene.SceneData->GetAllInstantiables().empty();
}

bool SceneProjectDataManager::NeedsFirstPicture() const {
  auto project = GetProjectScene();
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  return scene && !IsEmpty(*scene) && picturesOfNothing_.contains(project->currentSceneFileId);
}

void SceneProjectDataManager::TakeFirstPicture() {
  if (!captureCamera || isPreviewing || !NeedsFirstPicture()) return;
  Picture picture = CaptureArea();
  if (picture.IsEmpty()) return;
  const std::string& fileId = GetProjectScene()->currentSceneFileId;
  SetSceneThumbnail(fileId, picture);
  picturesOfNothing_[fileId] = true;
}

void SceneProjectDataManager::KeepPictures() {
  std::erase_if(picturesOfNothing_, [this](auto& entry) {
    SceneInfoDataPtr scene = GetSceneByFileId(entry.first);
    return entry.second && scene && !IsEmpty(*scene);
  });
}

void SceneProjectDataManager::SetSceneThumbnail(const std::string& sceneId, const Picture& picture) {
  if (auto scene = GetSceneByFileId(sceneId)) {
    scene->SceneInfo->imageThumbnail = ThumbnailManager().SetImageTexture2D(sceneId, picture);
  }
}

}  // namespace Mokura
