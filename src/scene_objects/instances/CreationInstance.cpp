/*
 * Moves a placed object between the states its scenes have recorded and carries edits back into
 * those records. Scene changes lead to UpdateObjectProperties, which looks up the record and
 * shows, hides or deactivates the object. Edits and finished transforms lead to UpdateSceneData,
 * which writes the given scene's record with its state and the other owners' records with the
 * shared fields. Two baselines, writtenPlacement_ and writtenShared_, tell a user's change from
 * one that a record caused, so code that applies a record for good must renew both, as TakeOn
 * does.
 */
#include "scene_objects/instances/CreationInstance.h"

#include <algorithm>

#include "core/events/BuildModeEvents.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/Placement.h"

namespace Mokura {

// --- Its life

void CreationInstance::Init(SceneProjectDataManager& dataManager) {
  *this->dataManager = dataManager;
  Listen(*this, &CreationInstance::OnCurrentSceneSet);
  // While the watch runs, a further Init adds neither a second routine nor a second clean-up.
  if (ownerWatch_.IsRunning()) return;
  ownerWatch_ = Every(0, 0, [this] { WatchOwners(); });
  Own(Subscription([this] {  // also when the object was never active
    // Takes the object out of the data manager's TweeningCreations, which would otherwise still
    // list it after its end.
    SetTweening(false);
    PlacedObjects::Remove(*this);
  }));
}

void CreationInstance::OnComponentCreated() {
  Listen(*this, &CreationInstance::OnTransformed<TransformEvents::TransformLiftFinishEvent>);
  Listen(*this, &CreationInstance::OnTransformed<TransformEvents::TransformMoveFinishEvent>);
  Listen(*this, &CreationInstance::OnTransformed<TransformEvents::TransformScaleFinishEvent>);
  Listen(*this, &CreationInstance::OnTransformed<TransformEvents::TransformRotateFinishEvent>);
}

// Scenes are taken from and given to the object from many sides, and some do both at once.
void CreationInstance::WatchOwners() {
  if (SceneOwnerFileIds.empty()) {
    // Raised before the object is destroyed, so that listeners get a pointer to an instance that
    // still exists.
    Raise(BuildModeEvents::DeleteObjectEvent(this));
    return Destroy(Owner());
  }
  size_t before = std::exchange(*watchedOwnerCount_, SceneOwnerFileIds.size());
  if (before == SceneOwnerFileIds.size()) return;
  SceneInfoDataPtr scene = CurrentScene();
  if (!scene) return;
  // A count that goes from 0 to 1 on an object that isn't waiting means a new object, whose
  // present state is written to the scene. A count that goes from 1 to 2 is a change of owners,
  // and the scene's record is applied to the object instead.
  bool wasMadeHere = before == 0 && !*isWaitingForScene_ && Owns(scene);
  if (!wasMadeHere) return UpdateObjectProperties(*currentSceneInfoData, scene, false);
  // The user has just made it, and it may have changed since it was first written.
  *currentSceneInfoData = scene;
  UpdateSceneData(scene);
}

ComponentMetaData* CreationInstance::GetComponentMetaData() {
  if (IsDestroyed()) return nullptr;
  if (!componentMetaData) componentMetaData = GetComponent<ComponentMetaData>();
  if (!componentMetaData) {
    componentMetaData = Owner().AddComponent<ComponentMetaData>();
    componentMetaData->GenerateNewUID();
  }
  return componentMetaData.Get();
}

// Empty after the object's end, when there is no metadata left to read.
std::string CreationInstance::GetUID() {
  ComponentMetaData* data = GetComponentMetaData();
  return data ? data->metaData.uid.Get() : "";
}

std::string CreationInstance::GetAliasName() {
  ComponentMetaData* data = GetComponentMetaData();
  return data ? data->metaData.aliasName.Get() : "";
}

ObjectFader& CreationInstance::Fader() {
  if (!objectFader) objectFader = Owner().GetOrAddComponent<ObjectFader>();
  return *objectFader;
}

// --- Showing a scene

SceneInfoDataPtr CreationInstance::CurrentScene() const {
  auto project = DataManager() ? DataManager()->GetProjectScene(ProjectId) : nullptr;
  return project ? project->CurrentScene() : nullptr;
}

SceneInfoDataPtr CreationInstance::FindScene(const std::string& fileId) const {
  auto project = DataManager() ? DataManager()->GetProjectScene(ProjectId) : nullptr;
  return project ? project->GetSceneFromFileId(fileId) : nullptr;
}

// False for a null scene or one without SceneInfo, so callers pass on the result of a lookup
// unchecked and may use the scene's SceneInfo once this is true.
bool CreationInstance::Owns(const SceneInfoDataPtr& scene) const {
  return scene && scene->SceneInfo &&
         std::find(SceneOwnerFileIds.begin(), SceneOwnerFileIds.end(), scene->SceneInfo->fileId) !=
             SceneOwnerFileIds.end();
}

void CreationInstance::OnCurrentSceneSet(const CurrentSceneSetEvent& event) {
  // An event without a project id is meant for the objects of every project.
  if (!event.ProjectId.empty() && event.ProjectId != ProjectId) return;
  UpdateObjectProperties(*currentSceneInfoData, event.SceneInfoData, event.IsImmediate);
}

void CreationInstance::UpdateObjectProperties(const std::string& sceneFileId, bool isImmediate) {
  SceneInfoDataPtr scene = FindScene(sceneFileId);
  if (Owns(scene)) UpdateObjectProperties(*currentSceneInfoData, scene, isImmediate);
}

void CreationInstance::UpdateObjectProperties(const SceneInfoDataPtr& previousScene,
                                              const SceneInfoDataPtr& scene, bool isImmediate) {
  SceneInfoDataPtr previous = previousScene;  // may be the very one that changes here
  *currentSceneInfoData = scene;
  *isWaitingForScene_ = false;
  // The old transition was heading for the previous scene's record and would pull the object away
  // from the new one.
  ClearTweens();
  if (!Owns(scene)) {
    *presence_ = Presence::Absent;
    IsHidden = false;
    return FadeObjectInvisible(true);
  }
  InstantiablePtr record = RecordIn(scene);
  // Only kinds that keep records are switched off for lack of one. The others go on to Show with a
  // null record and stay where they are.
  if (!record && HasRecords()) {
    *presence_ = Presence::Absent;
    return Owner().SetActive(false);
  }
  bool isHidden = record && record->hidden;
  if (isHidden) {
    *presence_ = Presence::Hidden;
    Placement(*record).ApplyTo(Owner());
    FadeObjectInvisible(true);
  } else {
    Show(previous, record.get(), isImmediate);
  }
  // The first scene sets the baseline for shared fields. From then on Write copies into known
  // records only what differs from it.
  if (!*writtenShared_) *writtenShared_ = SharedNow();
  // With false this only sets IsHidden; the look and the record have been dealt with above.
  SetHidden(isHidden, false);
}

void CreationInstance::Show(const SceneInfoDataPtr& previousScene, const Instantiable* record,
                            bool isImmediate) {
  Presence before = std::exchange(*presence_, Presence::Shown);
  if (before == Presence::Hidden) {
    // It goes on from where it stood unseen.
    if (InstantiablePtr hidden = RecordIn(previousScene)) Placement(*hidden).ApplyTo(Owner());
  }
  Owner().SetActive(true);
  bool hasFaded = objectFader && (objectFader->IsFading() || objectFader->IsFaded());  // also by a script
  if (before == Presence::Shown && !hasFaded) {
    SetLook(true);
  } else {
    FadeObjectVisible(isImmediate);
  }
  if (!record) return;
  // An object that was absent has no meaningful place to glide from, so it takes the record's
  // state at once even in a slow transition.
  TakeOn(*record, isImmediate || before == Presence::Absent);
  // Replaces the fade begun above: a kind that comes in slowly takes 1 second instead of 0.35.
  if (FadesInSlowly(*record)) FadeForScene(1, isImmediate ? 0 : fadeInSeconds);
}

void CreationInstance::TakeOn(const Instantiable& record, bool isImmediate) {
  // Taken before the record is applied, so that the comparison below finds exactly the shared
  // fields that the record changed. If the user has edited an annotation's text and the record
  // then sets its colour, only the colour enters the baseline. The text still differs from it and
  // goes out with the next write.
  InstantiablePtr before = SharedNow();
  ApplyRecord(record, isImmediate);
  RememberPlacement();
  // What the user has changed and no record took over is still to be written.
  if (*writtenShared_) WriteShared(**writtenShared_, before.get());
}

void CreationInstance::SetHidden(bool isHidden, bool updateSceneData) {
  IsHidden = isHidden;
  // Without updateSceneData the scene stays null, no record is found, and the method ends after
  // setting IsHidden.
  SceneInfoDataPtr scene = updateSceneData ? CurrentScene() : nullptr;
  InstantiablePtr record = Owns(scene) ? RecordIn(scene) : nullptr;
  if (!record) return;
  if (isHidden) {
    ClearTweens();
    *presence_ = Presence::Hidden;
    FadeObjectInvisible(false);
  } else {
    *presence_ = Presence::Shown;
    // While still unseen the object jumps to its record's state, so it fades in there instead of
    // gliding into place.
    TakeOn(*record, true);
    FadeObjectVisible(false);
  }
  if (IsPreviewed()) return;
  // The record is replaced by a changed copy and not edited in place, so others who hold the old
  // one don't see it change under them.
  InstantiablePtr changed = record->Clone();
  changed->hidden = isHidden;
  scene->SceneData->SetRecord(changed);
}

// Only hides the object. The list of owning scenes isn't changed here, and WatchOwners ends the
// object once that list is empty.
void CreationInstance::MarkDeleted(const std::string& sceneFileId) {
  Raise(BuildModeEvents::ObjectMarkedDeletedEvent(this, sceneFileId));
  *presence_ = Presence::Absent;
  FadeObjectInvisible(true);
}

void CreationInstance::Place(const Instantiable& record, bool isImmediate) {
  SceneObject& object = Owner();
  Placement place(record);
  if (isImmediate) return place.ApplyTo(object);
  // Most objects of a scene stay where they were in the one before.
  if (object.LocalPosition() != place.position) Glide(Motions::Place, place.position);
  if (AngleBetween(object.LocalRotation(), FromEuler(place.rotation)) > 0) {
    Glide(Motions::Turn, place.rotation);
  }
  if (object.LocalScale() != place.scale) Glide(Motions::Size, place.scale);
}

void CreationInstance::Glide(Motions::Kind kind, Vec3 to) {
  if (motions_->IsRunning(kind)) {
    // What begins with the scene begins there. What moves already goes on from where it was.
    if (kind == Motions::Place) Owner().SetLocalPosition(to);
    if (kind == Motions::Turn) Owner().SetLocalEulerAngles(to);
    if (kind == Motions::Size) Owner().SetLocalScale(to);
    return;
  }
  // Arriving at the record's place is no edit, so the new placement version is remembered. The Ref
  // guards against the object ending before the tween does.
  Add(Move(kind, to, false, transitionSeconds).OnComplete([self = Ref<CreationInstance>(*this)] {
    if (self) self->RememberPlacement();
  }));
}

void CreationInstance::Arrive() {
  for (Tween& tween : *tweens) tween.Complete();
  motions_->NotePlaced();
}

void CreationInstance::ClearTweens() {
  for (Tween& tween : *tweens) tween.Kill();
  tweens->clear();
}

// Shows the object for a while as it is in another scene. Its present state, unwritten edits
// included, goes into a copy of a record, and the returned subscription applies that copy to bring
// it back. An object without any record is left alone and gives an empty subscription.
Subscription CreationInstance::PoseFor(const SceneInfoDataPtr& scene) {
  InstantiablePtr there = Owns(scene) ? RecordIn(scene) : nullptr, now = AnyRecord();
  if (!now) return {};
  now = now->Clone();
  WriteShared(*now, nullptr);
  WritePlacement(*now);
  WriteStateFields(*now);
  const bool isSeen = there && !there->hidden, wasSeen = !*isLookHidden_;
  const bool wasActive = Owner().IsActiveSelf(), hadMoved = HasMoved();
  // An inactive object is woken only if the other scene shows it; an active one stays active and
  // merely loses its look.
  Owner().SetActive(wasActive || isSeen);
  SetLook(isSeen);
  if (isSeen) ApplyRecord(*there, true);
  return Subscription([self = Ref<CreationInstance>(*this), now, isSeen, wasSeen, wasActive, hadMoved] {
    if (!self) return;
    if (isSeen) self->ApplyRecord(*now, true);
    self->SetLook(wasSeen);
    self->Owner().SetActive(wasActive);
    // Posing changes the placement version. If the user's last move was still unwritten, the
    // version stays unremembered so that the move is written later.
    if (!hadMoved) self->RememberPlacement();
  });
}

// --- Fades

void CreationInstance::SetLook(bool isVisible) {
  SceneObject& object = Owner();
  *isLookHidden_ = !isVisible;
  object.SetTag(isVisible ? "Untagged" : "hidden");
  if (object.ChildCount() > 0) object.Child(0)->SetActive(isVisible);
  object.SetLayerRecursively(isVisible ? VisibleLayer() : Layer::TempLayer);
}

void CreationInstance::FadeObjectInvisible(bool isImmediate) {
  // An object that already looks hidden and isn't fading for a scene has nothing left to fade.
  if (*isLookHidden_ && !IsTweening()) return;
  FadeForScene(0, isImmediate ? 0 : transitionSeconds);
}

void CreationInstance::FadeObjectVisible(bool isImmediate) {
  FadeForScene(1, isImmediate ? 0 : transitionSeconds);
}

void CreationInstance::FadeForScene(float alpha, float duration) {
  FadeTo(alpha, duration);
  // Must follow FadeTo, which clears the mark and creates the fader if needed. A fade started
  // through FadeTo alone therefore never counts as tweening for a scene.
  SetTweening(objectFader->IsFading());
}

void CreationInstance::FadeTo(float alpha, float duration, float delay, Ease ease,
                              std::function<void()> onComplete) {
  // The look has to be back before the fade begins, or the fade would run on a disabled child in
  // the hidden layer. When fading out it is the other way round: the look goes only at the end.
  if (alpha > 0 && *isLookHidden_) SetLook(true);
  SetTweening(false);
  auto finish = [self = Ref<CreationInstance>(*this), alpha, onComplete] {
    if (!self) return;
    if (alpha == 0) self->SetLook(false);
    if (onComplete) onComplete();
    // Checked again because onComplete may have ended the object.
    if (self) self->SetTweening(false);
  };
  Fader().FadeTo(alpha, duration, delay, ease, finish);
}

void CreationInstance::SetTweening(bool isTweening) {
  // The shared set is touched only when the flag really changes, which keeps the two in step.
  if (std::exchange(*isTweening_, isTweening) == isTweening || !DataManager()) return;
  auto& all = DataManager()->TweeningCreations;
  Ref<PlacedObject> self(*this);
  isTweening ? void(all.insert(self)) : void(all.erase(self));
}

// --- Writing back

InstantiablePtr CreationInstance::RecordIn(const SceneInfoDataPtr& scene) {
  ComponentMetaData* data = GetComponentMetaData();
  return data && scene && scene->SceneData ? FindRecord(*scene->SceneData, data->metaData.uid) : nullptr;
}

// As it is in the scene that is shown, else in any.
InstantiablePtr CreationInstance::AnyRecord() {
  if (auto record = RecordIn(CurrentScene())) return record;
  for (const std::string& fileId : SceneOwnerFileIds) {
    if (auto record = RecordIn(FindScene(fileId))) return record;
  }
  return nullptr;
}

void CreationInstance::WriteTransformation() {
  if (!DataManager()) return Logger::Warning("Data manager is null");
  // The handlers don't look at their event, so HasMoved decides whether this object was the one
  // transformed.
  if (!IsHidden && HasMoved()) UpdateSceneData(CurrentScene());
}

void CreationInstance::UpdateSceneData(const std::string& sceneFileId) {
  UpdateSceneData(FindScene(sceneFileId));
}

void CreationInstance::UpdateSceneData(const SceneInfoDataPtr& scene) {
  if (!Owns(scene) || IsPreviewed()) return;
  Write(scene, true);
  for (const std::string& fileId : SceneOwnerFileIds) {
    // With scenes A, B and C and an edit in A, A's record also gets placement and state, while B
    // and C get just the changed shared fields.
    if (fileId != scene->SceneInfo->fileId) Write(FindScene(fileId), false);
  }
  // Renewed only after all records are written, since Write compares against the old baseline.
  // While the object waits, Write skips known records, so the changes must stay marked as
  // unwritten.
  if (!*isWaitingForScene_) *writtenShared_ = SharedNow();
}

void CreationInstance::WriteShared(Instantiable& record, const Instantiable* before) {
  std::string alias = GetAliasName();
  if (!before || before->aliasName != alias) record.aliasName = alias;
  WriteSharedFields(record, before);
}

InstantiablePtr CreationInstance::SharedNow() {
  InstantiablePtr record = NewRecord();
  if (record) WriteShared(*record, nullptr);
  return record;
}

void CreationInstance::WritePlacement(Instantiable& record) const { Placement::Write(Owner(), record); }

// On its way to a record's state the object has none that is worth keeping.
bool CreationInstance::HasStateToWrite() const {
  // Finished tweens stay in the list until ClearTweens, so it asks whether one still runs and not
  // whether the list is empty.
  return !IsHidden && !*isWaitingForScene_ &&
         std::none_of(tweens->begin(), tweens->end(), [](const Tween& tween) { return tween.IsRunning(); });
}

void CreationInstance::Write(const SceneInfoDataPtr& scene, bool withState) {
  ComponentMetaData* data = GetComponentMetaData();
  if (!data || !scene || !scene->SceneData || IsPreviewed()) return;
  InstantiablePtr known = RecordIn(scene);
  if (known && *isWaitingForScene_) return;
  // A scene that has just received the object starts from a copy of another scene's record, which
  // brings along the fields its kind doesn't write. If there is none at all, an empty record is
  // filled completely.
  if (!known) known = AnyRecord();
  InstantiablePtr record = known ? known->Clone() : NewRecord();
  if (!record) return;
  record->uid = data->metaData.uid;
  WriteShared(*record, known ? writtenShared_->get() : nullptr);
  if (!known || (withState && HasStateToWrite())) {
    bool isShownHere = scene == *currentSceneInfoData;
    // In the shown scene an object that hasn't moved keeps the placement its record has. For
    // another scene the version says nothing, so the placement is written regardless.
    if (!isShownHere || HasMoved()) WritePlacement(*record);
    if (isShownHere) RememberPlacement();
    WriteStateFields(*record);
  }
  scene->SceneData->SetRecord(record);
}

}  // namespace Mokura
