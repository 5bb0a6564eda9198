// How SceneProjectDataManager takes pictures of scenes.
#include <algorithm>

#include "core/project/PlacedObject.h"
#include "core/project/SceneProjectDataManager.h"
#include "core/utilities/Photographer.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"

namespace Mokura {

namespace {

// Where things are in the camera's picture, from (0, 0) to (1, 1). Only their boxes are known: a thing may
// reach into all corners of its box, and reaches the middles of its sides for certain.
struct SeenThings {
  Bounds atMost, atLeast;
};

void Add(SeenThings& things, const Camera& camera, const Bounds& box) {
  int pointsBehind = 0;
  auto see = [&](Vec3 isMax) {
    Vec3 seen = camera.WorldToViewport(glm::mix(box.min, box.max, isMax));
    if (seen.z <= 0) ++pointsBehind;
    return Vec3(glm::clamp(Vec2(seen), Vec2(0), Vec2(1)), 0);
  };
  Bounds corners;
  for (int corner = 0; corner < 8; ++corner) corners.Add(see({corner & 1, corner >> 1 & 1, corner >> 2}));
  if (pointsBehind == 8) return;
  if (pointsBehind > 0) corners = {{0, 0, 0}, {1, 1, 0}};  // the camera is in the midst of it
  Vec3 size = corners.Size();
  if (size.x == 0 || size.y == 0) return;  // it is beside the picture
  things.atMost.Add(corners);
  if (corners.min.x == 0 || corners.max.x == 1) return;  // the user doesn't see it whole either
  for (int axis = 0; axis < 3; ++axis) {
    for (float end : {0.0f, 1.0f}) {
      Vec3 isMax(0.5f);
      isMax[axis] = end;
      things.atLeast.Add(see(isMax));
    }
  }
}

SeenThings FindThings(const Camera& camera) {
  SeenThings things;
  for (auto& placed : PlacedObjects::All()) {
    if (!placed || placed->GetSceneObject().Tag() == "hidden") continue;
    for (auto* part : placed->GetSceneObject().GetComponentsInChildren<Renderer>()) {
      Add(things, camera, part->WorldBounds());
    }
  }
  return things;
}

// The lens that shows these things, and as much around them as a picture of that form needs.
Matrix4 LensFor(const Camera& camera, const SeenThings& things, float aspect) {
  constexpr float margin = 1.25f, leastMargin = 1.1f;
  constexpr float closest = 1 / 8.0f;  // of the height that the camera sees
  const Vec2 screen = camera.PixelArea().Size();
  const float wider = screen.x / screen.y / aspect;
  auto heightOf = [&](const Bounds& part) { return std::max(part.Size().y, part.Size().x * wider); };
  float height = std::clamp(heightOf(things.atMost) * margin, closest,
                            std::max(1.0f, heightOf(things.atLeast) * leastMargin));
  // It doesn't look beyond what the camera sees.
  const Vec2 size(height / wider, height), reach = glm::max(Vec2(0), 1.0f - size);
  const Vec2 middle = glm::clamp(Vec2(things.atMost.Center()) * 2.0f - 1.0f, -reach, reach);
  return Compose(Vec3(-middle / size, 0), Identity, Vec3(1.0f / size, 1)) * camera.Projection();
}

}  // namespace

void SceneProjectDataManager::OnFirstFrame() {
  if (captureCamera) firstEye_ = Eye::Of(*captureCamera);
}

bool SceneProjectDataManager::SeesThings() const {
  return captureCamera && !FindThings(*captureCamera).atMost.IsEmpty();
}

Picture SceneProjectDataManager::Photograph(int width, int height, Eye* from) const {
  if (!captureCamera || !GetApp().Service<Graphics>().Device()) return {};
  auto chooseLens = [&]() -> Photographer::Lens {
    if (from) *from = Eye::Of(*captureCamera);
    SeenThings things = FindThings(*captureCamera);
    if (things.atMost.IsEmpty()) return std::nullopt;
    return LensFor(*captureCamera, things, float(width) / float(height));
  };
  return GetApp().Service<Photographer>().Draw(*captureCamera, width, height, Layer::AllButTools, chooseLens);
}

Picture SceneProjectDataManager::CaptureArea(const SceneInfoData& scene) {
  constexpr int captureSize = 300;  // pixels; more than a thumbnail has, for smooth edges
  if (!captureCamera) captureCamera = Camera::Main();
  return Photograph(captureSize, captureSize, &seenFrom_[scene.SceneInfo->fileId]);
}

void SceneProjectDataManager::CaptureSceneThumbnail(const std::string& sceneId, bool isChosen) {
  if (!captureCamera) return;
  OnSceneChanged(sceneId);  // it may be left before that
  StartRoutine(IECaptureThumbnail(sceneId, isChosen));
}

void SceneProjectDataManager::CaptureCurrentSceneThumbnail() {
  if (GetProjectScene()) StartRoutine(IECaptureThumbnail("", false));
}

// An empty id: the scene that is current then.
Routine SceneProjectDataManager::IECaptureThumbnail(std::string sceneId, bool isChosen) {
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
  Picture picture = CaptureArea(*scene);
  if (picture.IsEmpty()) co_return;
  const std::string& fileId = scene->SceneInfo->fileId;
  SetSceneThumbnail(fileId, picture);
  changedScenes_.erase(fileId);
  scene->SceneInfo->isThumbnailChosen = isChosen && !IsEmpty(*scene);
}

bool SceneProjectDataManager::AreCreationsTweening() const {
  return std::ranges::any_of(TweeningCreations, [](auto& creation) { return bool(creation); });
}

bool SceneProjectDataManager::IsEmpty(const SceneInfoData& scene) {
  return !scene.SceneData || scene.SceneData->GetAllInstantiables().empty();
}

bool SceneProjectDataManager::NeedsNewPicture() const {
  auto project = GetProjectScene();
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  if (!scene || scene->SceneInfo->isThumbnailChosen) return false;
  return changedScenes_.contains(project->currentSceneFileId);
}

void SceneProjectDataManager::TakeNewPicture() {
  if (captureCamera && !isPreviewing && NeedsNewPicture()) TakePicture(*GetProjectScene()->CurrentScene());
}

void SceneProjectDataManager::TakePicture(const SceneInfoData& scene) {
  if (!SeesThings() && !IsEmpty(scene)) return;
  Picture picture = CaptureArea(scene);
  if (picture.IsEmpty()) return;
  const std::string& fileId = scene.SceneInfo->fileId;
  SetSceneThumbnail(fileId, picture);
  changedScenes_[fileId] = true;
}

namespace {

// Another sky, or things that play something else, can't be shown in passing. Such a scene is photographed
// when its user leaves it the next time.
bool IsLike(const GameSaveManager& scene, const GameSaveManager& current) {
  auto playsTheSame = [&](const std::shared_ptr<Object3DData>& object) {
    auto here = current.object3DData.Find(object->uid);
    return object->animation.name == (here ? here->animation.name : "");
  };
  return scene.cameraBackgroudColor == current.cameraBackgroudColor &&
         std::ranges::all_of(scene.object3DData, playsTheSame);
}

}  // namespace

SceneProjectDataManager::SceneList SceneProjectDataManager::OthersToPhotograph() const {
  auto project = GetProjectScene();
  SceneInfoDataPtr current = project ? project->CurrentScene() : nullptr;
  if (!current || !captureCamera || isPreviewing) return {};
  SceneList others = project->SceneInfoList;
  std::erase_if(others, [&](const SceneInfoDataPtr& scene) {
    auto changed = changedScenes_.find(scene->SceneInfo->fileId);
    return scene == current || changed == changedScenes_.end() || changed->second ||
           scene->SceneInfo->isThumbnailChosen || !IsLike(*scene->SceneData, *current->SceneData);
  });
  return others;
}

void SceneProjectDataManager::TakePicturesOfOthers() {
  if (!captureCamera) return;
  const Eye now = Eye::Of(*captureCamera);
  for (const SceneInfoDataPtr& scene : OthersToPhotograph()) {
    auto known = seenFrom_.find(scene->SceneInfo->fileId);
    // Before the poses begin and end: notes turn to it then.
    (known == seenFrom_.end() ? firstEye_.value_or(now) : known->second).Place(*captureCamera);
    std::vector<Subscription> poses;
    for (auto& object : PlacedObjects::All()) {
      if (object) poses.push_back(object->PoseFor(scene));
    }
    TakePicture(*scene);
    now.Place(*captureCamera);
  }
}

void SceneProjectDataManager::KeepPictures() {
  std::erase_if(changedScenes_, [](auto& scene) { return scene.second; });
}

void SceneProjectDataManager::SetSceneThumbnail(const std::string& sceneId, const Picture& picture) {
  if (auto scene = GetSceneByFileId(sceneId)) {
    scene->SceneInfo->imageThumbnail = ThumbnailManager().SetImageTexture2D(sceneId, picture);
  }
}

}  // namespace Mokura
