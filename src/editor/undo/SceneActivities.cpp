// How ActivityManager undoes and repeats changes of the list of scenes.
#include <utility>

#include "core/events/EventManager.h"
#include "core/events/SceneStripEvents.h"
#include "editor/CreationManager.h"
#include "editor/undo/ActivityManager.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

// The scene comes back with all that it had: what its objects don't write, its surroundings and its picture.
Routine ActivityManager::CreateScene(ActivityGroup group) {
  // The first record must be that of the scene, or the cast throws; the records after it are those
  // of its objects.
  auto& record = dynamic_cast<SceneActivityRecord&>(*group.front());
  auto scene = CreateSceneRecord(record.Activity, *record.Scene)->Scene;  // the record keeps its copy
  const std::string& fileId = scene->SceneInfo->fileId;
  auto& thumbnails = dataManager->ThumbnailManager();
  if (record.Thumbnail) thumbnails.LoadImage(scene->SceneInfo->imageThumbnail, record.Thumbnail);
  thumbnails.SetImageTextureOwner(fileId, scene->SceneInfo->imageThumbnail);

  // The project may have become shorter since. A recorded index of 4 with 3 scenes left gives 3,
  // the end of the list, while an index of 1 stays 1.
  int place = std::min(scene->SceneInfo->index, dataManager->GetSceneCount(scene->ProjectId));
  dataManager->InsertScene(scene->ProjectId, place, scene, false);
  // Made current before the objects return, because JoinScene applies a scene's values to an
  // object only if that scene is on show.
  dataManager->SetCurrentSceneByFileId(scene->ProjectId, fileId, true);
  // The same record can serve again, since the live scene works on a copy of its own.
  replaced_.push_back(group.front());
  for (size_t i = 1; i < group.size(); ++i) co_await BringBack(group[i]);
}

void ActivityManager::DeleteScene(const SceneActivityRecord& record) {
  SceneInfoDataPtr scene = dataManager->GetSceneByFileId(record.SceneFileId);
  // Nothing has been recorded or changed at this point, so leaving here has no effect on
  // replaced_.
  if (!scene || dataManager->GetSceneCount(scene->ProjectId) <= 1) return;  // a project has at least one
  // Scene first, objects second, removal last, as in RecordDeleteSceneActivity.
  replaced_.push_back(CreateSceneRecord(record.Activity, *scene));
  Objects objects = RecordSceneObjects(replaced_, *scene);
  RemoveObjects(objects, record.SceneFileId);
  dataManager->RemoveScene(scene, false, false);
}

void ActivityManager::MoveScene(const SceneActivityRecord& record, Direction direction) {
  SceneInfoDataPtr scene = dataManager->GetSceneByFileId(record.SceneFileId);
  if (!scene) return;
  auto now = CreateSceneRecord(ActivityType::MoveScene, {"", scene->SceneInfo, nullptr});
  now->SceneMoveDirection = record.SceneMoveDirection;
  replaced_.push_back(now);
  dataManager->ShowScene(scene);
  // Undo turns the recorded direction round. Left gives true == true on redo, so left again, and
  // true == false on undo, so right; a recorded Right is undone with false == false, to the left.
  bool isLeft = (record.SceneMoveDirection == SceneMoveDirection::Left) == (direction == Direction::Redo);
  dataManager->Move(scene, isLeft ? SceneMoveDirection::Left : SceneMoveDirection::Right, false);
}

Routine ActivityManager::SetSceneInfoData(std::shared_ptr<SceneActivityRecord> record) {
  co_await NextFrame();
  SceneInfoDataPtr scene = dataManager->GetSceneByFileId(record->SceneFileId);
  if (!scene) co_return;
  replaced_.push_back(CreateSceneRecord(ActivityType::SceneMetaData, {"", scene->SceneInfo, nullptr}));
  dataManager->ShowScene(scene);
  const PmokLoader::SceneInfo& before = *record->Scene->SceneInfo;
  scene->SceneInfo->sceneDescription = before.sceneDescription;
  std::string& alias = scene->SceneInfo->sceneAlias;
  // Another scene may have taken the old alias since, so a free one is asked for. The exchange
  // stores it and returns the alias it replaces, which the event needs.
  const std::string former = std::exchange(alias, dataManager->GetFreeSceneAlias(before.sceneAlias, scene));
  Raise(SceneEditEvents::EditSceneAliasEvent{record->SceneFileId, alias, former});
}

}  // namespace Mokura::Editor
