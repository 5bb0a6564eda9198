// Copies of objects, and their end: the operations of CreationManager for both.
#include <algorithm>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "editor/CreationManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

// --- Copying

CreationManager::Objects CreationManager::DuplicateObject(const Objects& objects, bool record,
                                                          bool animatePunch) {
  // An original that is still being punched would otherwise be copied at a passing scale.
  EndPunches();
  Objects copies;
  for (SceneObject* object : objects) copies.push_back(&MakeCopy(*object));
  // Punch() reads the first copy, so it must not be reached with an empty list.
  if (copies.empty()) return copies;
  if (record) ActivityManager->RecordCreationActivity(copies, CurrentFileId());
  if (animatePunch) Punch(copies);
  return copies;
}

void CreationManager::DuplicateObject() {
  // Taken before DeselectAllObject(), which clears the selection.
  Objects originals = Selection();
  const double now = GetApp().Time().Now();
  // A copy lies where its original is: nobody would see that a double click has made two.
  if (originals.empty() || now - copiedAt_ < doubleClick) return;
  // A refused click doesn't get here, so it doesn't lengthen the wait.
  copiedAt_ = now;
  DeselectAllObject();
  Objects copies = DuplicateObject(originals, true, true);
  // The first copy becomes the anchor and the others join it. There is at least one, as the
  // originals aren't empty and each yields a copy.
  SelectAnchorObject(*copies.front());
  for (size_t i = 1; i < copies.size(); ++i) MultiSelectObject(*copies[i]);
}

namespace {

std::string NameOfCopy(const std::string& name) {
  constexpr std::string_view suffix = "(Clone)";
  // "Cube" becomes "Cube(Clone)", and a copy of that keeps the name instead of getting a second
  // suffix.
  return name.ends_with(suffix) ? name : name + std::string(suffix);  // ids are read from names with one
}

}  // namespace

SceneObject& CreationManager::MakeCopy(SceneObject& source) {
  bool isHighlighted = highlight_.IsShownOn(source);
  if (isHighlighted) highlight_.Remove(source);  // the copy has the object's own materials
  SceneObject& copy = Instantiate(source, source.Parent());
  if (isHighlighted) highlight_.Show(source, *highlightMaterial);
  copy.SetName(NameOfCopy(source.Name()));

  std::string sourceUid;
  if (auto* data = copy.GetComponent<ComponentMetaData>()) {
    // Until GenerateNewUID() runs, the copy carries the uid of its source. AddCopyToScene needs
    // that one to find the source's record.
    sourceUid = data->metaData.uid.Get();
    data->GenerateNewUID();
  } else {
    Logger::Error("This game object doesn't have ComponentMetaData " + copy.Name());
  }
  if (auto* text = copy.GetComponent<TextBase>()) textManager_->DuplicateText(*text);
  if (auto* image = copy.GetComponent<ImageObjectLoader>()) {
    // Replaces the clone name set above. The material gets the same new name, so that the two
    // agree.
    copy.SetName("Img" + NextIdCreation());
    image->TargetMaterial()->name = copy.Name();
  }
  if (auto* point = copy.GetComponent<AnnotationPoint>())
    annotationManager_->AddAnnotationFromObject({point});
  // Has to follow the new uid, under which the copy's record is stored.
  if (auto* instance = copy.GetComponent<CreationInstance>()) AddCopyToScene(*instance, sourceUid);
  // Raised last, so that listeners find the copy with its final name, uid and record.
  Raise(BuildModeEvents::CreateObjectEvent{&copy});
  return copy;
}

// The record begins as the source's, which holds more than the object shows.
void CreationManager::AddCopyToScene(CreationInstance& copy, const std::string& sourceUid) {
  // These owners came over from the source. If the current scene isn't found, the copy is left
  // with none.
  copy.SceneOwnerFileIds.clear();
  SceneInfoDataPtr scene = sceneDataManager_->GetSceneByFileId(CurrentFileId());
  if (!scene) return;
  if (InstantiablePtr known = scene->SceneData->GetObjectWithUID(sourceUid)) {
    // Cloned because known is the source's own record, and giving it the copy's uid would take it
    // away from the source.
    InstantiablePtr record = known->Clone();
    record->uid = copy.GetUID();
    scene->SceneData->SetRecord(record);
  }
  SceneObjectCreationExtension::AddCreationToScene(copy, scene);
  copy.Init(*sceneDataManager_);
  copy.UpdateSceneData(scene);
}

void CreationManager::Punch(const Objects& copies) {
  if (!activeCamera_) return;
  // The strength grows with the distance, so that the effect remains visible far away: 20 units
  // give 20 / 10 * 0.15 = 0.3 on each axis. The first copy decides for all of them.
  float distance = glm::distance(copies.front()->Position(), activeCamera_->Owner().Position());
  Vec3 strength(distance / 10 * 0.15f);
  for (SceneObject* copy : copies) {
    // The copy may be gone before the half second is over, hence the reference that is checked.
    // The scale is noted now, before the tween changes it.
    auto rest = [object = Ref<SceneObject>(*copy), scale = copy->LocalScale(), this] {
      if (!object) return;
      object->SetLocalScale(scale);
      // Something may have written it meanwhile.
      auto* instance = object->GetComponent<CreationInstance>();
      if (instance) instance->UpdateSceneData(CurrentFileId());
    };
    punches_.push_back(
        Tween::PunchScale(*copy, strength, 0.5f, 15, 0.5f).SetEase(Ease::OutQuad).OnComplete(rest));
  }
}

void CreationManager::EndPunches() {
  // The member is emptied before the loop, so nothing that a completed punch sets off can alter
  // the list being walked.
  for (Tween& punch : std::exchange(punches_, {})) {
    if (punch.IsRunning()) punch.Complete();
  }
}

// --- Deleting and hiding

void CreationManager::DeleteObject(const Objects& selectedObjects, const std::string& sceneFileId,
                                   bool recordDeletion) {
  // This clears the selection, so the caller has to pass a list of its own, as DeleteObject()
  // without arguments does.
  DeselectAllObject();
  std::vector<CreationInstance*> instances;
  Objects deleted, removedFromScene;
  for (SceneObject* object : selectedObjects) {
    auto* instance = object->GetComponent<CreationInstance>();
    if (!instance) continue;
    // Objects that don't belong to this scene are skipped. One owned by scenes A and B is only
    // taken out of A when deleted there; with A as its sole owner it counts as deleted.
    auto& owners = instance->SceneOwnerFileIds;
    if (std::find(owners.begin(), owners.end(), sceneFileId) == owners.end()) continue;
    instances.push_back(instance);
    (owners.size() == 1 ? deleted : removedFromScene).push_back(object);
  }
  // While everything that undoing needs is still there.
  if (recordDeletion && !instances.empty()) {
    ActivityManager->RecordDeleteActivity(deleted, removedFromScene, sceneFileId);
  }
  for (CreationInstance* instance : instances) RemoveFromScene(*instance, sceneFileId);
  for (CreationInstance* instance : instances) instance->MarkDeleted(sceneFileId);
  // Both events are raised even if no object qualified, so the editor returns to selecting in
  // either case.
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Select});
  Raise(MenuEvents::MenuOpenEvent{MenuIds::SimpleBuildMenu});
}

void CreationManager::RemoveFromScene(CreationInstance& instance, const std::string& sceneFileId) {
  std::erase(instance.SceneOwnerFileIds, sceneFileId);
  // Texts and annotations are given up only with the last owner, since until then another scene
  // still shows them.
  if (instance.SceneOwnerFileIds.empty()) {
    if (auto* text = instance.GetComponent<TextBase>()) textManager_->DeleteText(*text);
    if (auto* point = instance.GetComponent<AnnotationPoint>()) annotationManager_->DeleteAnnotation(*point);
  }
  if (SceneInfoDataPtr scene = sceneDataManager_->GetSceneByFileId(sceneFileId)) {
    scene->SceneData->RemoveObjectWithUID(instance.GetUID());
  }
}

void CreationManager::DeleteObject() {
  Objects selected = Selection();
  if (!selected.empty()) DeleteObject(selected, CurrentFileId(), true);
}

void CreationManager::ToggleHidden(SceneObject& object, bool recordActivity) {
  auto* instance = object.GetComponent<CreationInstance>();
  if (!instance) return;
  DeselectAllObject();
  // Recorded before the flag is turned over, so that undo knows the former state.
  if (recordActivity) ActivityManager->RecordObjectHiddenActivity({&object}, CurrentFileId());
  instance->SetHidden(!instance->IsHidden, true);
}

void CreationManager::FlipObject(Axis) { RecordSelection(); }

// --- Contents that several scenes share

bool CreationManager::RecordCreationInstanceState(CreationInstance& creationInstance) {
  SceneObject& object = creationInstance.Owner();
  std::string scene = CurrentFileId();
  // The first component found decides the kind of record. The result tells
  // CheckBreakAndGetModifiedInstance whether there is one to count.
  if (object.GetComponent<ImageObjectLoader>()) {
    ActivityManager->RecordImageActivity(object, scene);
  } else if (object.GetComponent<TextBase>()) {
    ActivityManager->RecordTextActivity(object, scene);
  } else if (object.GetComponent<YoutubeSimplifiedController>()) {
    ActivityManager->RecordVideoActivity(object, scene);
  } else if (object.GetComponent<AnnotationPoint>()) {
    ActivityManager->RecordAnnotationActivity(object, scene);
  } else {
    Logger::Error("Can't file instance type of " + object.Name() + " (" + creationInstance.TypeName() + ")");
    return false;
  }
  return true;
}

// Meant to be called before an object's contents are changed. Callers must go on with the returned
// object: if several scenes share the target, that is a new copy, and the target has left the
// current scene.
SceneObject& CreationManager::CheckBreakAndGetModifiedInstance(SceneObject& targetObject) {
  auto* instance = targetObject.GetComponent<CreationInstance>();
  if (!instance) return targetObject;
  bool isRecorded = RecordCreationInstanceState(*instance);
  if (instance->SceneOwnerFileIds.size() <= 1) return targetObject;
  SceneObject& copy = BreakLinkAndGetNew(targetObject);
  DeselectAllObject();
  SelectAnchorObject(copy);
  // One step back brings the shared object back: its contents, the copy's creation and its own removal.
  auto head = std::make_shared<ActivityRecord>();
  head->Activity = ActivityType::BreakSceneLink;
  head->SceneFileId = CurrentFileId();
  // A text makes three records: contents, creation and removal. If no contents could be recorded
  // there are only two, and counting three would draw an unrelated earlier step into this one.
  ActivityManager->SquashLastUndoRecords(head, isRecorded ? 3 : 2);
  return copy;
}

SceneObject& CreationManager::BreakLinkAndGetNew(SceneObject& targetObject) {
  // Copying comes first because it needs the source's record in the scene, which the deletion
  // removes. One object goes in, so front() exists.
  SceneObject& copy = *DuplicateObject({&targetObject}, true, false).front();
  DeleteObject({&targetObject}, CurrentFileId(), true);
  return copy;
}

}  // namespace Mokura::Editor
