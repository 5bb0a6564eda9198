/*
 * Finds projects and their scenes, and decides which scene is current. Most look-ups go through
 * GetProjectScene, which also settles what an empty id means. Steps, indices, aliases and file ids
 * all end in the private SetCurrentScene, which stores the scene's file id and raises
 * CurrentSceneSetEvent; the handler for that event then makes its project the current one. Because
 * a project remembers its current scene by file id and not by pointer, that scene resolves to null
 * once it has left the list.
 */
#include "core/project/SceneProjectDataManager.h"

#include <algorithm>

#include "core/events/EventManager.h"

namespace Mokura {

namespace {

// Skips scenes without info before the predicate runs, so predicates may use the info unchecked.
// The first match in list order wins, and no match gives null.
template <class Predicate>
SceneInfoDataPtr FindScene(const SceneProjectDataManager::SceneList& scenes, Predicate matches) {
  auto found = std::find_if(scenes.begin(), scenes.end(),
                            [&](auto& scene) { return scene->SceneInfo && matches(*scene->SceneInfo); });
  return found == scenes.end() ? nullptr : *found;
}

// Compares pointers, not file ids, so another object with the same id isn't found and gives -1.
int IndexOf(const SceneProjectDataManager::SceneList& scenes, const SceneInfoDataPtr& scene) {
  auto found = std::find(scenes.begin(), scenes.end(), scene);
  return found == scenes.end() ? -1 : int(found - scenes.begin());
}

}  // namespace

// An empty id matches nothing, so a project without a current scene gets null even if some scene
// has no file id yet.
SceneInfoDataPtr SceneProjectDataManager::ProjectScene::GetSceneFromFileId(const std::string& fileId) const {
  return FindScene(SceneInfoList, [&](auto& info) { return !fileId.empty() && info.fileId == fileId; });
}

SceneInfoDataPtr SceneProjectDataManager::ProjectScene::GetSceneFromAlias(const std::string& alias) const {
  return FindScene(SceneInfoList, [&](auto& info) { return info.sceneAlias == alias; });
}

// A scene without info still gets an empty entry, which keeps the names at the same positions as
// the scenes.
std::vector<std::string> SceneProjectDataManager::ProjectScene::GetSceneNames() const {
  std::vector<std::string> names;
  for (auto& scene : SceneInfoList) names.push_back(scene->SceneInfo ? scene->SceneInfo->sceneAlias : "");
  return names;
}

// The id, settings and currentSceneFileId stay. The latter finds nothing until a scene with that
// file id is in the list again.
void SceneProjectDataManager::ProjectScene::ClearData() {
  Scripts.clear();
  SceneInfoList.clear();
}

void SceneProjectDataManager::OnComponentCreated() {
  thumbnails_ = Owner().GetOrAddComponent<SceneThumbnailManager>();
  Listen(*this, &SceneProjectDataManager::OnNextScene);
  Listen(*this, &SceneProjectDataManager::OnPrevScene);
  Listen(*this, &SceneProjectDataManager::OnChangeScene);
  Listen(*this, &SceneProjectDataManager::OnChangeSceneIndex);
  Listen(*this, &SceneProjectDataManager::OnCurrentSceneSet);
}

// An empty id means the current project, or the first one if the current id is unset or unknown. A
// given id never falls back: with A and B open and no current id, an empty id gives A, but C gives
// null.
SceneProjectDataManager::ProjectScenePtr SceneProjectDataManager::GetProjectScene(
    const std::string& projectId) const {
  const std::string& wanted = projectId.empty() ? currentProjectID_ : projectId;
  auto found = std::find_if(ProjectSceneList.begin(), ProjectSceneList.end(),
                            [&](auto& project) { return !wanted.empty() && project->ProjectId == wanted; });
  if (found != ProjectSceneList.end()) return *found;
  return projectId.empty() && !ProjectSceneList.empty() ? ProjectSceneList.front() : nullptr;
}

SceneProjectDataManager::ProjectScenePtr SceneProjectDataManager::GetOrCreateProjectScene(
    const std::string& projectId) {
  if (auto project = GetProjectScene(projectId)) return project;
  auto project = std::make_shared<ProjectScene>();
  project->ProjectId = projectId;
  ProjectSceneList.push_back(project);
  return project;
}

int SceneProjectDataManager::GetSceneCount(const std::string& projectId) const {
  auto project = GetProjectScene(projectId);
  return project ? int(project->SceneInfoList.size()) : 0;
}

SceneInfoDataPtr SceneProjectDataManager::GetFirstScene(const std::string& projectId) const {
  auto project = GetProjectScene(projectId);
  return project && !project->SceneInfoList.empty() ? project->SceneInfoList.front() : nullptr;
}

SceneInfoDataPtr SceneProjectDataManager::GetSceneByFileId(const std::string& fileId) const {
  auto project = GetProjectScene();
  return project ? project->GetSceneFromFileId(fileId) : nullptr;
}

// The pointer leads into a project that ProjectSceneList keeps alive, so it must not be used after
// that project has been taken out.
SceneProjectDataManager::SceneList* SceneProjectDataManager::GetSceneInfoDataList() const {
  auto project = GetProjectScene();
  return project ? &project->SceneInfoList : nullptr;
}

int SceneProjectDataManager::GetSceneIndex(const SceneInfoDataPtr& scene) const {
  SceneList* scenes = GetSceneInfoDataList();
  return scenes ? IndexOf(*scenes, scene) : -1;
}

// Both vectors must differ from zero, so a camera placed exactly at the origin counts as not set.
bool SceneProjectDataManager::HasCamera(const SceneInfoData& scene) {
  return scene.SceneData && scene.SceneData->cameraPosition != Zero && scene.SceneData->cameraTarget != Zero;
}

bool SceneProjectDataManager::HasSceneObjectWithId(const std::string& objectUid) const {
  SceneList* scenes = GetSceneInfoDataList();
  return scenes && std::any_of(scenes->begin(), scenes->end(), [&](auto& scene) {
           return scene->SceneData && scene->SceneData->GetObjectWithUID(objectUid);
         });
}

// A null scene addresses the current project. The event carries the scene's own id, even if empty,
// in which case OnCurrentSceneSet leaves the current project as it is.
void SceneProjectDataManager::SetCurrentScene(const SceneInfoDataPtr& scene, bool immediate) {
  auto project = GetProjectScene(scene ? scene->ProjectId : "");
  if (project) SetCurrentScene(*project, scene ? scene->ProjectId : project->ProjectId, scene, immediate);
}

void SceneProjectDataManager::SetCurrentScene(ProjectScene& project, const std::string& projectId,
                                              const SceneInfoDataPtr& scene, bool immediate) {
  SceneInfoDataPtr previous = project.CurrentScene();
  // Deselecting and taking the picture must happen before the file id below changes, while the
  // scene being left is still the current one. Setting the same scene again skips both but still
  // raises the event.
  if (scene != previous && creationManager_) {
    creationManager_->DeselectAllObject();
    TakeNewPicture();
  }
  // A null scene, or one without a file id, leaves the stored id alone, although the event still
  // goes out.
  if (scene && scene->SceneInfo && !scene->SceneInfo->fileId.empty()) {
    project.currentSceneFileId = scene->SceneInfo->fileId;
  }
  Raise(CurrentSceneSetEvent(projectId, scene, previous, immediate, false));
}

void SceneProjectDataManager::SetCurrentSceneByFileId(const std::string& projectId, const std::string& fileId,
                                                      bool immediate) {
  auto project = GetProjectScene(projectId);
  if (auto scene = project ? project->GetSceneFromFileId(fileId) : nullptr) SetCurrentScene(scene, immediate);
}

void SceneProjectDataManager::ShowScene(const SceneInfoDataPtr& scene) {
  auto project = GetProjectScene();
  if (project && project->CurrentScene() != scene) SetCurrentScene(scene, false);
}

void SceneProjectDataManager::StepScene(const std::string& projectId, int step) {
  auto project = GetProjectScene(projectId);
  if (!project) return;
  int current = IndexOf(project->SceneInfoList, project->CurrentScene());
  // Without this check, a missing current scene (-1) stepped forward would land on 0. There is no
  // wrapping: from the last of three, 2 + 1 gives 3, which SetSceneIndex ignores.
  if (current >= 0) SetSceneIndex(projectId, current + step);
}

void SceneProjectDataManager::SetSceneIndex(const std::string& projectId, int index) {
  auto project = GetProjectScene(projectId);
  if (!project || index < 0 || index >= int(project->SceneInfoList.size())) return;
  SetCurrentScene(project->SceneInfoList[index], false);
}

// Sets the current project directly, which otherwise happens in OnCurrentSceneSet, because no
// event is raised here.
void SceneProjectDataManager::InitiateScene(const SceneInfoDataPtr& scene) {
  auto project = scene ? GetProjectScene(scene->ProjectId) : nullptr;
  if (!project) return;
  if (scene->SceneInfo && !scene->SceneInfo->fileId.empty()) {
    project->currentSceneFileId = scene->SceneInfo->fileId;
  }
  currentProjectID_ = scene->ProjectId;
}

void SceneProjectDataManager::ReloadScene(const std::string& projectId) {
  auto project = GetProjectScene(projectId);
  if (!project) return;
  // Goes round SetCurrentScene, so nothing is deselected and no picture is taken. There is no
  // previous scene in this event.
  Raise(CurrentSceneSetEvent(projectId, project->CurrentScene(), nullptr, true, true));
}

void SceneProjectDataManager::ClearData() {
  ProjectSceneList.clear();
  OnDataClear.Raise();
}

void SceneProjectDataManager::ClearData(const std::string& projectId) {
  auto project = GetProjectScene(projectId);
  if (!project) return;
  // Copied first, because ClearData empties the list that the events are raised for. Listeners
  // already see the project empty, and the project itself stays registered.
  SceneList scenes = project->SceneInfoList;
  project->ClearData();
  for (auto& scene : scenes) OnDataRemove.Raise(project->ProjectId, scene, true);
}

void SceneProjectDataManager::OnChangeScene(const TriggerChangeScene& event) {
  auto project = GetProjectScene(event.ProjectId);
  auto scene = project ? project->GetSceneFromAlias(event.SceneAlias) : nullptr;
  if (scene) SetCurrentSceneByFileId(event.ProjectId, scene->SceneInfo->fileId, false);
}

void SceneProjectDataManager::OnCurrentSceneSet(const CurrentSceneSetEvent& event) {
  if (!event.ProjectId.empty()) currentProjectID_ = event.ProjectId;
}

}  // namespace Mokura
