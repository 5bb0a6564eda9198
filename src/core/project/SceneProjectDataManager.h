#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/events/ProjectSceneEvents.h"
#include "core/project/EditorHub.h"
#include "core/project/PlacedObject.h"
#include "core/project/SceneThumbnailManager.h"
#include "engine/events/Signal.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

namespace Mokura {

// The projects that an app scene works on, each with its ordered scenes, and which scene is shown. Viewer,
// marker scanner and editor all work on this model. Operations that the user can undo take
// `isRecordActivity`; undoing repeats the same operations without it.
//
// A project's id only tells it from the others here: it keeps the one with which it was opened, also when it
// gets another one on the device (see CurrentProject). An empty id means the current project, as the editor
// does always.
class SceneProjectDataManager : public Component {
 public:
  using SceneList = std::vector<SceneInfoDataPtr>;

  struct ProjectScene {
    std::string ProjectId;
    PmokLoader::SceneSettings SceneSettings;
    SceneList SceneInfoList;  // the order in which the user meets them
    std::vector<std::shared_ptr<PmokLoader::ScriptFile>> Scripts;
    std::string currentSceneFileId;

    SceneInfoDataPtr CurrentScene() const { return GetSceneFromFileId(currentSceneFileId); }
    SceneInfoDataPtr GetSceneFromFileId(const std::string& fileId) const;
    SceneInfoDataPtr GetSceneFromAlias(const std::string& alias) const;
    std::vector<std::string> GetSceneNames() const;
    void ClearData();
  };
  using ProjectScenePtr = std::shared_ptr<ProjectScene>;

  std::vector<ProjectScenePtr> ProjectSceneList;
  Ref<Camera> captureCamera;  // takes the thumbnails
  // Placed objects that fade right now; the user can't change the scene until they have done.
  std::set<Ref<PlacedObject>> TweeningCreations;
  // The editor plays the project: its records stay as they are, whatever happens to the objects.
  bool isPreviewing = false;

  Signal<> OnDataClear;
  Signal<const std::string&, const SceneInfoDataPtr&, bool> OnDataAdd,
      OnDataRemove;  // project, scene, immediate
  Signal<const std::string&, int, const SceneInfoDataPtr&> onProjectDataInsert;
  Signal<int, int> OnDataMoved;  // from, to

  void Construct(Ref<IEditorHub> creationManager) { creationManager_ = creationManager; }
  SceneThumbnailManager& ThumbnailManager() const { return *thumbnails_; }

  // --- Look-ups
  ProjectScenePtr GetProjectScene(const std::string& projectId = "") const;
  ProjectScenePtr GetOrCreateProjectScene(const std::string& projectId);
  int GetSceneCount(const std::string& projectId = "") const;
  SceneInfoDataPtr GetFirstScene(const std::string& projectId = "") const;
  SceneInfoDataPtr GetSceneByFileId(const std::string& fileId) const;  // in the current project
  SceneList* GetSceneInfoDataList() const;                             // of the current project
  int GetSceneIndex(const SceneInfoDataPtr& scene) const;
  static bool HasCamera(const SceneInfoData& scene);  // it says from where it is seen first
  bool HasSceneObjectWithId(const std::string& objectUid) const;
  const std::string& CurrentProjectID() const { return currentProjectID_; }

  // --- The current scene
  void SetCurrentScene(const SceneInfoDataPtr& scene, bool immediate);
  void SetCurrentSceneByFileId(const std::string& projectId, const std::string& fileId, bool immediate);
  void ShowScene(const SceneInfoDataPtr& scene);  // the current one isn't set again: nothing moves
  void NextScene(const std::string& projectId = "") { StepScene(projectId, 1); }
  void PreviousScene(const std::string& projectId = "") { StepScene(projectId, -1); }
  void SetSceneIndex(const std::string& projectId, int index);
  void InitiateScene(const SceneInfoDataPtr& scene);  // without telling anybody
  void ReloadScene(const std::string& projectId);

  // --- Changes of the scene lists
  void ClearData();
  void ClearData(const std::string& projectId);
  void AddScene(const std::string& projectId, const SceneInfoDataPtr& scene, bool isRecordActivity);
  void InsertScene(const std::string& projectId, int index, const SceneInfoDataPtr& scene,
                   bool isRecordActivity);
  void RemoveScene(SceneInfoDataPtr scene, bool isRecordActivity, bool allowRemoveAll);
  void ClearScene();
  void AddNewScene(const std::string& projectId, bool isRecordActivity);
  void AddNewScene(const std::string& projectId, int targetIndex, bool isRecordActivity);
  std::string GetNextIncrementSceneAlias() const;
  // The name, with a number when another scene has it already, in any case of letters.
  std::string GetFreeSceneAlias(const std::string& alias, const SceneInfoDataPtr& scene) const;
  void Duplicate(const std::string& sourceFileId, DuplicateDirection direction, const std::string& newFileId,
                 bool isRecordActivity);
  void Move(const SceneInfoDataPtr& scene, SceneMoveDirection direction, bool isRecordActivity);
  void RelabelIndices();

  // --- Objects in further scenes
  void AddCreationsToScene(const std::string& sceneFileId, bool recordActivity,
                           const std::vector<SceneObject*>& creationObjects);
  void DuplicateCreationsToScene(const std::string& originSceneFileId, const std::string& targetSceneFileId,
                                 bool recordActivity, const std::vector<SceneObject*>& creationObjects);

  // --- Pictures
  struct Eye {
    static Eye Of(const Camera& camera) { return {camera.Owner().Position(), camera.Owner().Rotation()}; }
    void Place(Camera& camera) const {
      camera.Owner().SetPosition(position);
      camera.Owner().SetRotation(rotation);
    }
    Vec3 position{0};
    Quaternion rotation = Identity;
  };
  // What the user sees of the current scene, cut to the things in it. Empty where nothing draws. `from` gets
  // the place from where the picture was taken.
  Picture Photograph(int width, int height, Eye* from = nullptr) const;
  bool SeesThings() const;  // or the user looks elsewhere, or there are none
  // Thumbnails arrive in a later frame.
  void CaptureSceneThumbnail(const std::string& sceneId, bool isChosen = false);
  void CaptureCurrentSceneThumbnail();
  static bool IsEmpty(const SceneInfoData& scene);
  // A scene that has changed gets a new picture: whenever it is left, until it is saved.
  void OnSceneChanged(const std::string& sceneId) { changedScenes_[sceneId] = false; }
  bool NeedsNewPicture() const;  // the current one
  void TakeNewPicture();
  // Of the other scenes that have changed, such as by a text that they share: as the user saw them last.
  void TakePicturesOfOthers();
  bool NeedsPicturesOfOthers() const { return !OthersToPhotograph().empty(); }
  void KeepPictures();
  bool AreCreationsTweening() const;
  void SetSceneThumbnail(const std::string& sceneId, const Picture& picture);

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnComponentDestroyed() override { currentProjectID_.clear(); }

 private:
  void SetCurrentScene(ProjectScene& project, const std::string& projectId, const SceneInfoDataPtr& scene,
                       bool immediate);
  void StepScene(const std::string& projectId, int step);
  void ReleaseObjects(const SceneInfoData& scene);
  void OnNextScene(const TriggerNextScene& event) { NextScene(event.ProjectId); }
  void OnPrevScene(const TriggerPrevScene& event) { PreviousScene(event.ProjectId); }
  void OnChangeScene(const TriggerChangeScene& event);
  void OnChangeSceneIndex(const TriggerChangeSceneIndex& event) {
    SetSceneIndex(event.ProjectId, event.SceneIndex);
  }
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
  Picture CaptureArea(const SceneInfoData& scene);
  void TakePicture(const SceneInfoData& scene);
  SceneList OthersToPhotograph() const;
  Routine IECaptureThumbnail(std::string sceneId, bool isChosen);

  Ref<IEditorHub> creationManager_;
  Ref<SceneThumbnailManager> thumbnails_;
  std::string currentProjectID_;
  // Since the last save, by file id. True as soon as there is a picture of what has changed.
  std::map<std::string, bool> changedScenes_;
  std::map<std::string, Eye> seenFrom_;  // in their last pictures, by file id
  std::optional<Eye> firstEye_;          // from where scenes without such a picture are seen
};

}  // namespace Mokura
