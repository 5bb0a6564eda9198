/*
 * Keeps the undo and redo lists and runs the steps through them. A recorded group goes to the end
 * of the undo list and empties the redo list. Process takes the last group of one list, has Apply
 * carry it out, and appends what was replaced to the other list. Applying can span several frames,
 * so isProcessing_ turns further requests away, and the group is looked up again afterwards.
 * Objects that couldn't be had go back into the list they came from.
 */
#include "editor/undo/ActivityManager.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "core/events/EventManager.h"
#include "core/state/IPopupLayer.h"
#include "editor/CreationManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

namespace {

// Indexed by the enum's value, so the names must keep the order and number of ActivityType.
const char* NameOf(ActivityType kind) {
  static constexpr const char* names[] = {
      "Create",         "Delete",    "Transform",     "Annotation",      "WorldText",        "Video",
      "Image",          "MetaData",  "AddToScene",    "RemoveFromScene", "CreateScene",      "DeleteScene",
      "DuplicateScene", "MoveScene", "SceneMetaData", "BreakSceneLink",  "DuplicateToScene", "Hide"};
  return names[size_t(kind)];
}

// It can be undone whichever scene is shown.
bool ChangesSceneList(ActivityType kind) {
  // Relies on CreateScene, DeleteScene, DuplicateScene and MoveScene being neighbours in the enum.
  // SceneMetaData lies outside, so its scene has to be current first.
  return kind >= ActivityType::CreateScene && kind <= ActivityType::MoveScene;
}

}  // namespace

// Marks the time from the first record to the last, however it ends.
struct ActivityManager::Processing {
  explicit Processing(ActivityManager& manager) : manager(manager) { manager.isProcessing_ = true; }
  Processing(const Processing&) = delete;
  ~Processing() {
    // The reference is tested because the routine may end after the manager has gone.
    if (manager) manager->Finish();
  }
  Ref<ActivityManager> manager;
};

void ActivityManager::Constructor(CustomComponentController& controller, SceneProjectDataManager& model,
                                  WorldTextManager& textManager, AnnotationManager& annotationManager,
                                  ImageManager& imageManager, VideoManager& videoManager,
                                  Object3DManager& object3DManager) {
  custComponent = controller;
  dataManager = model;
  textManager_ = textManager;
  annotationManager_ = annotationManager;
  imageManager_ = imageManager;
  videoManager_ = videoManager;
  object3DManager_ = object3DManager;
}

void ActivityManager::OnFirstFrame() {
  Listen(*this, &ActivityManager::OnUndoEventTriggered);
  Listen(*this, &ActivityManager::OnRedoEventTriggered);
}

// --- The lists

void ActivityManager::Record(ActivityGroup group) {
  if (group.empty()) return;  // a group without records could never be undone
  // Keeps both lists as they were, since recording can lose more than it adds: the redo list, and
  // the oldest group when the undo list is full. CancelLastUndoData can then restore everything.
  before_ = {undoData_, redoData_};
  Append(undoData_, std::move(group));
  redoData_.clear();
}

void ActivityManager::Append(std::vector<ActivityGroup>& list, ActivityGroup group) {
  if (group.empty()) return;
  if (list.size() >= maximumDataRecorded) list.erase(list.begin());
  list.push_back(std::move(group));
}

void ActivityManager::CancelLastUndoData() {
  if (!IsRecordingActivity || undoData_.empty()) return;
  if (before_) {
    std::tie(undoData_, redoData_) = *std::exchange(before_, std::nullopt);
  } else {
    // Without a saved state, as after a squash, an undo or an earlier cancel, only the newest
    // group is dropped and the redo list stays as it is.
    undoData_.pop_back();
  }
}

void ActivityManager::CancelLastUnlessTransformed() {
  if (undoData_.empty()) return;
  bool isAnyChanged = std::ranges::any_of(undoData_.back(), [](const ActivityRecordPtr& record) {
    constexpr float smallest = 0.0005f;
    const SceneObject* object = record->SelectedObject.Get();
    // A lost object or any record other than a transform counts as a change, so such a group is
    // kept.
    return !object || record->Activity != ActivityType::Transform ||
           glm::distance(object->Position(), record->Position) > smallest ||
           glm::distance(object->LocalScale(), record->Scale) > smallest ||
           AngleBetween(object->Rotation(), FromEuler(record->Rotation)) > 0.05f;
  });
  if (!isAnyChanged) CancelLastUndoData();
}

void ActivityManager::TakeBackLast() {
  if (!IsRecordingActivity || undoData_.empty()) return;
  for (const ActivityRecordPtr& record : undoData_.back()) {
    if (record->SelectedObject) ApplyChange(*record);
  }
  CancelLastUndoData();
}

void ActivityManager::SquashLastUndoRecords(ActivityRecordPtr head, size_t count) {
  if (!IsRecordingActivity) return;
  ActivityGroup merged{std::move(head)};
  // A count beyond the list's size takes all groups: 3 with two groups merges both. The head goes
  // first because Process and Apply read the kind and the scene from a group's first record.
  auto first = undoData_.end() - std::min(count, undoData_.size());
  for (auto group = first; group != undoData_.end(); ++group) {
    merged.insert(merged.end(), group->begin(), group->end());
  }
  undoData_.erase(first, undoData_.end());
  undoData_.push_back(std::move(merged));
  // The saved state dates from before the merge and no longer fits; a cancel now drops the merged
  // group as a whole.
  before_.reset();
}

void ActivityManager::UpdateInstanceID(uint64_t before, SceneObject& object) {
  auto update = [&](const ActivityGroup& group) {
    for (const ActivityRecordPtr& record : group) {
      if (record->InstanceID != before) continue;
      record->InstanceID = object.InstanceId();
      record->SelectedObject = object;
    }
  };
  for (auto* list : {&undoData_, &redoData_}) std::for_each(list->begin(), list->end(), update);
  // While a group is being applied, the records made for the opposite direction are in neither
  // list yet, but must follow the new object too.
  update(replaced_);
}

// --- Undo and redo

Routine ActivityManager::Process(Direction direction) {
  bool isUndo = direction == Direction::Undo;
  auto& from = isUndo ? undoData_ : redoData_;
  // LeadToScene is asked last because it can drop groups or switch scenes, which must not happen
  // while another step is running.
  if (!IsRecordingActivity || isProcessing_ || !LeadToScene(from)) co_return;
  Processing processing(*this);
  before_.reset();
  // A copy, because the list may change while Apply is awaited. The group itself stays listed
  // until then, so UpdateInstanceID still reaches its records.
  ActivityGroup group = from.back();
  Logger::Info((isUndo ? "Undo Activity:" : "Redo activity:") + std::string(NameOf(group.front()->Activity)));
  co_await Apply(group, direction);
  PinAnnotations();
  // Groups compare by their record pointers, so this removes just this group, wherever it is now,
  // and nothing if it has gone.
  std::erase(from, group);  // something else may have been recorded meanwhile
  Append(isUndo ? redoData_ : undoData_, std::move(replaced_));
  KeepMissing(from, direction);
  if (creationManager) creationManager->UpdateSelectedObject();
  if (isUndo) {
    Raise(BuildModeEvents::UndoProcessedEvent());
  } else {
    Raise(BuildModeEvents::RedoProcessedEvent());
  }
}

// False: there is nothing to apply now. What was done in another scene first brings that scene back.
bool ActivityManager::LeadToScene(std::vector<ActivityGroup>& list) {
  auto project = dataManager->GetProjectScene();
  while (!list.empty()) {
    const ActivityRecord& first = *list.back().front();
    if (!project || ChangesSceneList(first.Activity) || first.SceneFileId == project->currentSceneFileId) {
      return true;
    }
    if (project->GetSceneFromFileId(first.SceneFileId)) {
      // This request only changes the scene; the group stays last in the list and is applied by
      // the next request.
      dataManager->SetCurrentSceneByFileId("", first.SceneFileId, true);
      return false;
    }
    list.pop_back();  // its scene has gone for good
  }
  return false;
}

Routine ActivityManager::Apply(ActivityGroup group, Direction direction) {
  bool isUndo = direction == Direction::Undo;
  // Null for records of objects; only the cases for scenes use it.
  auto scene = std::dynamic_pointer_cast<SceneActivityRecord>(group.front());
  switch (group.front()->Activity) {
    case ActivityType::CreateScene:
    case ActivityType::DuplicateScene:
    case ActivityType::DeleteScene:
      // Undoing a deletion and redoing a creation or duplication both need the scene back; the
      // other combinations remove it.
      if (isUndo == (scene->Activity == ActivityType::DeleteScene)) {
        co_await CreateScene(group);
      } else {
        DeleteScene(*scene);
      }
      break;
    case ActivityType::MoveScene:
      MoveScene(*scene, direction);
      break;
    case ActivityType::SceneMetaData:
      co_await SetSceneInfoData(scene);
      break;
    default:
      co_await ApplyObjects(group, direction);
  }
}

// What couldn't be had stays in the list, to be tried again: first with the next request, from then on behind
// the step before it, which it must not block.
void ActivityManager::KeepMissing(std::vector<ActivityGroup>& list, Direction direction) {
  if (missing_.empty()) return;
  bool isNew = !missing_.front()->HasFailed;
  for (const ActivityRecordPtr& record : missing_) {
    record->HasFailed = true;
    // Whatever the group was before, what is left to do is to bring the objects back: undoing a
    // Delete does so, and so does redoing a Create.
    record->Activity = direction == Direction::Undo ? ActivityType::Delete : ActivityType::Create;
  }
  // With A and B left in the list, a first failure gives A, B, missing; a repeated one gives A,
  // missing, B, so that B comes next.
  list.insert(isNew || list.empty() ? list.end() : list.end() - 1, std::move(missing_));
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) {
    popups->ShowNotice("Some objects can't be loaded now. Please try again later");
  }
}

void ActivityManager::ShowSpinner() {
  auto* popups = isSpinnerShown_ ? nullptr : GetApp().Bindings().Find<IPopupLayer>();
  if (!popups) return;
  popups->ShowSpinner(0, 0, "Loading", true);
  // Set only once a spinner is really shown, so repeated calls show one and Finish hides no other.
  isSpinnerShown_ = true;
}

// Runs at the end of each step and also when the component is destroyed, so it must do no harm
// when nothing is under way.
void ActivityManager::Finish() {
  isProcessing_ = false;
  sliceEnd_ = 0;
  replaced_.clear();
  missing_.clear();
  auto* popups = std::exchange(isSpinnerShown_, false) ? GetApp().Bindings().Find<IPopupLayer>() : nullptr;
  if (popups) popups->HideSpinner();
}

}  // namespace Mokura::Editor
