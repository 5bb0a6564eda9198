#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "editor/undo/ActivityRecords.h"
#include "engine/scene/Component.h"

namespace Mokura {
class AnnotationManager;
class AnnotationPoint;
class CustomComponentController;
class ImageManager;
class ImageObjectLoader;
class Object3DManager;
class TextBase;
class VideoManager;
class WorldTextManager;
class YoutubeSimplifiedController;
}  // namespace Mokura

namespace Mokura::Editor {

class CreationManager;

// What has been done, so that it can be undone. Whoever changes something records it first; a creation is
// recorded when the object is there, a deletion while it still is.
//
// Each action is a group of records. Undoing takes the newest group and records what it replaces, which makes
// the group for doing it again. Besides the looks of a live object, a record has copies of what the project's
// scenes keep of it: these are put back as they were, whatever the live object can tell.
class ActivityManager : public Component, public ISceneActivityRecorder {
 public:
  using Objects = std::vector<SceneObject*>;

  static constexpr size_t maximumDataRecorded = 15;  // groups in either list

  Ref<CreationManager> creationManager;
  bool IsRecordingActivity = true;  // while it is off, nothing is recorded or undone either

  void Constructor(CustomComponentController& controller, SceneProjectDataManager& dataManager,
                   WorldTextManager& textManager, AnnotationManager& annotationManager,
                   ImageManager& imageManager, VideoManager& videoManager, Object3DManager& object3DManager);

  // --- Recording; each makes one group, and what could be done again is forgotten
  void RecordCreationActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordCreationActivity(const Objects& objects, const std::string& sceneFileId);
  void RecordTransformActivity(const Objects& objects, const std::string& sceneFileId);
  void RecordDeleteActivity(const Objects& deleted, const Objects& removedFromScene,
                            const std::string& sceneFileId);
  void RecordAnnotationActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordTextActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordVideoActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordMetaDataActivity(SceneObject& object, const std::string& sceneFileId);
  void RecordObjectHiddenActivity(const Objects& objects, const std::string& sceneFileId);
  void RecordSceneInfoActivity(const SceneInfoPtr& sceneInfo);

  void RecordAddSceneActivity(int sceneIndex, const SceneInfoPtr& sceneInfo) override;
  void RecordDeleteSceneActivity(int sceneIndex, const SceneInfoDataPtr& scene) override;
  void RecordDuplicateSceneActivity(const std::string& sourceFileId, DuplicateDirection direction,
                                    const SceneInfoDataPtr& copy) override;
  void RecordMoveSceneActivity(const SceneInfoDataPtr& scene, SceneMoveDirection direction) override;
  void RecordAddToSceneActivity(const Objects& objects, const std::string& sceneFileId) override;
  void RecordImageActivity(SceneObject& image, const std::string& sceneFileId) override;
  void RecordDuplicateToSceneActivity(const Objects& objects, const std::string& targetSceneFileId,
                                      const std::string& sourceSceneFileId) override;

  // --- The lists, oldest group first
  const std::vector<ActivityGroup>& UndoData() const { return undoData_; }
  const std::vector<ActivityGroup>& RedoData() const { return redoData_; }
  void CancelLastUndoData();  // what was recorded last has changed nothing after all
  void CancelLastUnlessTransformed();
  void TakeBackLast();  // what was recorded last shall have changed nothing: objects are moved back at once
  // Makes one group of the last ones: `head`, then their records.
  void SquashLastUndoRecords(ActivityRecordPtr head, size_t count);

  Routine UndoProcess() { return Process(Direction::Undo); }
  Routine RedoProcess() { return Process(Direction::Redo); }
  bool IsProcessing() const { return isProcessing_; }  // requests are dropped meanwhile

  void OnFirstFrame() override;
  void OnComponentDestroyed() override { Finish(); }

 private:
  enum class Direction { Undo, Redo };
  struct Processing;

  // --- Snapshots (ActivitySnapshots.cpp)
  ActivityRecordPtr RecordActivity(SceneObject& object, ActivityType kind, const std::string& sceneFileId);
  ActivityGroup RecordActivities(const Objects& objects, ActivityType kind, const std::string& sceneFileId);
  std::shared_ptr<SceneActivityRecord> CreateSceneRecord(ActivityType kind, const SceneInfoData& scene);
  // The scene's live objects, in the order of its records.
  Objects RecordSceneObjects(ActivityGroup& records, const SceneInfoData& scene);
  void RecordObjects(const Objects& objects, ActivityType kind, const std::string& sceneFileId);
  void RecordScene(ActivityType kind, const SceneInfoPtr& sceneInfo);
  // What the scenes have recorded of an object now; not copied yet.
  std::vector<ActivityRecord::SceneCopy> CopiesOf(const std::string& uid) const;
  // The live object in that scene, or in any.
  static SceneObject* FindPlaced(const std::string& uid, const std::string& sceneFileId = "");

  // --- Lists
  void Record(ActivityGroup group);
  static void Append(std::vector<ActivityGroup>& list, ActivityGroup group);
  void UpdateInstanceID(uint64_t before, SceneObject& object);

  // --- Undo and redo
  void OnUndoEventTriggered(const BuildModeEvents::UndoEvent&) { StartRoutine(UndoProcess()); }
  void OnRedoEventTriggered(const BuildModeEvents::RedoEvent&) { StartRoutine(RedoProcess()); }
  Routine Process(Direction direction);
  bool LeadToScene(std::vector<ActivityGroup>& list);
  Routine Apply(ActivityGroup group, Direction direction);
  void KeepMissing(std::vector<ActivityGroup>& list, Direction direction);
  void ShowSpinner();
  void Finish();

  // --- Objects (ObjectActivities.cpp)
  Routine ApplyObjects(ActivityGroup group, Direction direction);
  void RemoveObjects(const Objects& objects, const std::string& sceneFileId);
  Routine BringBack(ActivityRecordPtr record);
  Routine Breathe();
  void JoinScene(SceneObject& object, const ActivityRecord& record);
  Routine CreateObject(ActivityRecordPtr record, std::function<void(SceneObject&)> onComplete);
  Routine IECreateObject(std::string objectName, std::function<void(SceneObject&)> onComplete);
  void RestoreObjectProperties(const ActivityRecord& record, SceneObject& target);
  void PinAnnotations();
  void ApplyChange(const ActivityRecord& record);
  void PutBackRecords(const ActivityRecord& record, const std::vector<ActivityRecord::SceneCopy>& before);
  void EditContents(const ActivityRecord& record, SceneObject& object);
  void EditTextValue(const WorldTextActivityRecord& record, TextBase& text);
  void EditAnnotationValue(const AnnotationActivityRecord& record, AnnotationPoint& point);
  void EditVideoValue(const VideoActivityRecord& record, YoutubeSimplifiedController& video);
  void EditImageValue(const ImageActivityRecord& record, ImageObjectLoader& image);

  // --- Scenes (SceneActivities.cpp)
  Routine CreateScene(ActivityGroup group);
  void DeleteScene(const SceneActivityRecord& record);
  void MoveScene(const SceneActivityRecord& record, Direction direction);
  Routine SetSceneInfoData(std::shared_ptr<SceneActivityRecord> record);

  std::vector<ActivityGroup> undoData_, redoData_;
  std::optional<std::pair<std::vector<ActivityGroup>, std::vector<ActivityGroup>>> before_;  // the last step
  bool isProcessing_ = false;
  // While a group is applied: what it replaces, and the objects that couldn't be had.
  ActivityGroup replaced_, missing_;
  bool isSpinnerShown_ = false;
  double sliceEnd_ = 0;  // when the next frame is due, see Breathe

  Ref<CustomComponentController> custComponent;
  Ref<SceneProjectDataManager> dataManager;
  Ref<WorldTextManager> textManager_;
  Ref<AnnotationManager> annotationManager_;
  Ref<ImageManager> imageManager_;
  Ref<VideoManager> videoManager_;
  Ref<Object3DManager> object3DManager_;
};

}  // namespace Mokura::Editor
