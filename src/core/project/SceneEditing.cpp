// The operations of SceneProjectDataManager that change the lists of scenes. The order of callbacks and
// events is relied upon: scene strip, undo history and placed objects follow it.
#include <algorithm>
#include <cassert>

#include "core/events/EventManager.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/data/Regex.h"

namespace Mokura {

// Writes each scene's place in the current project's list into its info, so that the stored index
// matches the order again. Scenes without info are passed over.
void SceneProjectDataManager::RelabelIndices() {
  SceneList* scenes = GetSceneInfoDataList();
  if (!scenes) return;
  for (size_t i = 0; i < scenes->size(); ++i) {
    if ((*scenes)[i]->SceneInfo) (*scenes)[i]->SceneInfo->index = int(i);
  }
}

// Appends the scene, creating the project when the look-up finds none. The scene takes the id of
// the project found, because the argument may be empty and mean the current one. Listeners of
// OnDataAdd find the scene in the list already, but its index is written only afterwards.
void SceneProjectDataManager::AddScene(const std::string& projectId, const SceneInfoDataPtr& scene,
                                       bool isRecordActivity) {
  auto project = GetOrCreateProjectScene(projectId);
  scene->ProjectId = project->ProjectId;
  project->SceneInfoList.push_back(scene);
  OnDataAdd.Raise(project->ProjectId, scene, false);
  RelabelIndices();
  if (!isRecordActivity) return;
  if (creationManager_) {
    int index = int(project->SceneInfoList.size()) - 1;
    creationManager_->SceneActivities().RecordAddSceneActivity(index, scene->SceneInfo);
  }
  CaptureSceneThumbnail(scene->SceneInfo->fileId);
}

void SceneProjectDataManager::InsertScene(const std::string& projectId, int index,
                                          const SceneInfoDataPtr& scene, bool isRecordActivity) {
  auto project = GetProjectScene(projectId);
  if (!project) return;
  // An index equal to the size appends: with three scenes, 0 to 3 are valid. Unlike in AddScene,
  // an unknown project isn't created.
  assert(index >= 0 && index <= int(project->SceneInfoList.size()));
  scene->ProjectId = project->ProjectId;
  project->SceneInfoList.insert(project->SceneInfoList.begin() + index, scene);
  onProjectDataInsert.Raise(project->ProjectId, index, scene);
  RelabelIndices();
  if (!isRecordActivity) return;
  if (creationManager_) creationManager_->SceneActivities().RecordAddSceneActivity(index, scene->SceneInfo);
  CaptureSceneThumbnail(scene->SceneInfo->fileId);
}

// The pointer must be taken by value: ClearScene passes an element of the very list that is erased
// from, and the scene is still needed for OnDataRemove after it has left that list.
void SceneProjectDataManager::RemoveScene(SceneInfoDataPtr scene, bool isRecordActivity,
                                          bool allowRemoveAll) {
  auto project = GetProjectScene();
  if (!project) return;
  SceneList& scenes = project->SceneInfoList;
  if (scenes.size() <= 1 && !allowRemoveAll) {
    Logger::Error("Prevented to delete all scene data");
    return;
  }

  // Recording comes before the erase, while GetSceneIndex still gives the scene's place;
  // afterwards it would give -1. The scene is current during the recording, and the earlier one is
  // then put back unless it is the one being removed.
  if (isRecordActivity) {
    SceneInfoDataPtr current = project->CurrentScene();
    SetCurrentScene(scene, true);
    if (creationManager_) {
      creationManager_->SceneActivities().RecordDeleteSceneActivity(GetSceneIndex(scene), scene);
    }
    if (current && current != scene) SetCurrentScene(current, true);
  }
  if (scene == project->CurrentScene()) {
    int position = GetSceneIndex(scene);
    // Picks the neighbour while the removed scene still counts: place 2 gives 1, and place 0 gives
    // 1, which becomes 0 after the erase. A lone scene, removed with allowRemoveAll, gives 0 and
    // so itself.
    int next = scenes.size() < 2 ? 0 : position <= 0 ? 1 : position - 1;
    SetCurrentScene(scenes[next], true);
  }

  ReleaseObjects(*scene);
  ThumbnailManager().RemoveSceneId(scene->SceneInfo->fileId);
  std::erase(scenes, scene);
  OnDataRemove.Raise(scene->ProjectId, scene, false);
  RelabelIndices();
}

// Takes the scene's file id off the owners of the placed objects that its records name. Just that
// one entry goes, so an object that is also in other scenes keeps their ids. Records without a
// placed object are skipped.
void SceneProjectDataManager::ReleaseObjects(const SceneInfoData& scene) {
  if (!scene.SceneData) return;
  for (auto& record : scene.SceneData->GetAllInstantiables()) {
    PlacedObject* object = PlacedObjects::Find(scene.ProjectId, record->uid);
    if (!object) continue;
    auto& owners = object->SceneOwnerFileIds;
    auto owner = std::find(owners.begin(), owners.end(), scene.SceneInfo->fileId);
    if (owner != owners.end()) owners.erase(owner);
  }
}

// Removes from the back, without undo. allowRemoveAll must be true, or RemoveScene would refuse
// the last scene and the loop would never end. With A, B and C and C shown, B and then A become
// current on the way.
void SceneProjectDataManager::ClearScene() {
  auto project = GetProjectScene();
  if (!project) return;
  while (!project->SceneInfoList.empty()) RemoveScene(project->SceneInfoList.back(), false, true);
}

namespace {

SceneInfoDataPtr NewScene(std::string fileId, std::string alias) {
  auto scene = std::make_shared<SceneInfoData>();
  scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
  scene->SceneInfo->fileId = fileId.empty() ? NewGuid() : std::move(fileId);
  scene->SceneInfo->sceneAlias = std::move(alias);
  scene->SceneData = std::make_shared<GameSaveManager>();
  return scene;
}

}  // namespace

void SceneProjectDataManager::AddNewScene(const std::string& projectId, bool isRecordActivity) {
  auto scene = NewScene("", GetNextIncrementSceneAlias());
  AddScene(projectId, scene, isRecordActivity);
  SetCurrentScene(scene, false);
}

void SceneProjectDataManager::AddNewScene(const std::string& projectId, int targetIndex,
                                          bool isRecordActivity) {
  auto scene = NewScene("", "");
  InsertScene(projectId, targetIndex, scene, isRecordActivity);
  SetCurrentScene(scene, false);
}

std::string SceneProjectDataManager::GetNextIncrementSceneAlias() const {
  static const Regex numbered = *Regex::Compile("scene-(\\d+)");
  // Wider than the parsed int, so adding one to the largest int can't overflow. Gaps aren't
  // filled: scene-1, scene-3 and intro give scene-4, and a list without numbered aliases gives
  // scene-1.
  int64_t highest = 0;
  if (SceneList* scenes = GetSceneInfoDataList()) {
    for (auto& scene : *scenes) {
      auto match = scene->SceneInfo ? numbered.Find(scene->SceneInfo->sceneAlias) : std::nullopt;
      int number = 0;  // also for one that fits no integer
      if (match) ParseInteger(match->groups[1], number);
      highest = std::max<int64_t>(highest, number);
    }
  }
  return "scene-" + std::to_string(highest + 1);
}

std::string SceneProjectDataManager::GetFreeSceneAlias(const std::string& alias,
                                                       const SceneInfoDataPtr& scene) const {
  SceneList* scenes = GetSceneInfoDataList();
  auto isTaken = [&](const std::string& name) {
    return scenes && std::ranges::any_of(*scenes, [&](auto& other) {
             return other != scene && strcasecmp(other->SceneInfo->sceneAlias.c_str(), name.c_str()) == 0;
           });
  };
  std::string name = alias;
  // Each try is a different name, so a finite list can't block them all. With Menu and MENU 2
  // taken by other scenes, menu becomes menu 3. The scene's own name doesn't count as taken.
  for (int number = 2; isTaken(name); ++number) name = alias + " " + std::to_string(number);
  return name;
}

void SceneProjectDataManager::Duplicate(const std::string& sourceFileId, DuplicateDirection direction,
                                        const std::string& newFileId, bool isRecordActivity) {
  if (!GetProjectScene()) return;
  SceneInfoDataPtr source = GetSceneByFileId(sourceFileId);
  if (!source) {
    Logger::Error("Target duplicate scene not found. It was:" + sourceFileId);
    return;
  }
  auto copy = NewScene(newFileId, GetNextIncrementSceneAlias());
  copy->ProjectId = source->ProjectId;
  copy->SceneData->CopyFrom(*source->SceneData);

  // Right puts the copy after the source; otherwise it takes the source's place and pushes that
  // one on. For a source at 1, the copy goes to 2 or to 1.
  int position = GetSceneIndex(source) + (direction == DuplicateDirection::Right ? 1 : 0);
  // Not recorded here, or one duplication would leave an add activity besides the duplicate
  // activity below and ask for the thumbnail twice.
  InsertScene(source->ProjectId, position, copy, false);
  // Placed objects that the copy's records name by uid get the copy as a further owner, which
  // ReleaseObjects takes back on removal. This precedes SetCurrentScene, so listeners to the
  // change find the owners complete.
  for (auto& record : copy->SceneData->GetAllInstantiables()) {
    if (PlacedObject* object = PlacedObjects::Find(copy->ProjectId, record->uid)) {
      object->SceneOwnerFileIds.push_back(copy->SceneInfo->fileId);
    }
  }
  SetCurrentScene(copy, false);
  RelabelIndices();
  if (!isRecordActivity) return;
  if (creationManager_) {
    creationManager_->SceneActivities().RecordDuplicateSceneActivity(sourceFileId, direction, copy);
  }
  CaptureSceneThumbnail(copy->SceneInfo->fileId);
}

void SceneProjectDataManager::Move(const SceneInfoDataPtr& scene, SceneMoveDirection direction,
                                   bool isRecordActivity) {
  int from = GetSceneIndex(scene);
  if (from < 0) return;
  SceneList& scenes = *GetSceneInfoDataList();
  int to = from + (direction == SceneMoveDirection::Right ? 1 : -1);
  if (to < 0 || to >= int(scenes.size())) return;  // undoing that would move it the other way
  std::swap(scenes[from], scenes[to]);
  OnDataMoved.Raise(from, to);
  RelabelIndices();
  if (isRecordActivity && creationManager_) {
    creationManager_->SceneActivities().RecordMoveSceneActivity(scene, direction);
  }
}

void SceneProjectDataManager::AddCreationsToScene(const std::string& sceneFileId, bool recordActivity,
                                                  const std::vector<SceneObject*>& creationObjects) {
  auto project = GetProjectScene();
  SceneInfoDataPtr target = GetSceneByFileId(sceneFileId);
  if (!target) return;
  for (SceneObject* object : creationObjects) {
    auto* placed = object->GetComponent<PlacedObject>();
    if (!placed) continue;
    PlacedObjects::AddToScene(*placed, target);
    placed->UpdateSceneData(target);
    // The project needs no null check, as a target can only be found in an existing one.
    // Properties are applied and the object faded in only if the target is the current scene.
    if (target != project->CurrentScene()) continue;
    placed->UpdateObjectProperties(nullptr, target, true);
    placed->FadeObjectVisible(true);
  }
  RelabelIndices();
  if (recordActivity && creationManager_) {
    creationManager_->SceneActivities().RecordAddToSceneActivity(creationObjects, sceneFileId);
  }
}

void SceneProjectDataManager::DuplicateCreationsToScene(const std::string& originSceneFileId,
                                                        const std::string& targetSceneFileId,
                                                        bool recordActivity,
                                                        const std::vector<SceneObject*>& creationObjects) {
  SceneInfoDataPtr origin = GetSceneByFileId(originSceneFileId);
  SceneInfoDataPtr target = GetSceneByFileId(targetSceneFileId);
  if (!origin || !target) return;
  if (recordActivity && creationManager_) {
    creationManager_->SceneActivities().RecordDuplicateToSceneActivity(creationObjects, targetSceneFileId,
                                                                       originSceneFileId);
  }
  for (SceneObject* object : creationObjects) {
    auto* placed = object->GetComponent<PlacedObject>();
    if (!placed) continue;
    // Whole, so that a picture or sound keeps its address in the new scene.
    if (auto record = origin->SceneData->GetObjectWithUID(placed->GetUID())) {
      // The clone gives the target a record of its own instead of the origin's. It is set before
      // AddToScene, so the target holds it when the object joins. An object without a record in
      // the origin still joins.
      target->SceneData->SetRecord(record->Clone());
    }
    PlacedObjects::AddToScene(*placed, target);
  }
}

}  // namespace Mokura
