// How ActivityManager applies the records of objects.
#include <strings.h>

#include <algorithm>
#include <chrono>

#include "core/events/EventManager.h"
#include "core/project/NameUtility.h"
#include "editor/CreationManager.h"
#include "editor/contents/Footing.h"
#include "editor/undo/ActivityManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/objects/PredefinedObjects.h"

namespace Mokura::Editor {

namespace {

using SceneCopy = ActivityRecord::SceneCopy;

// A vector that was written anew from a live object differs in its last digits.
VectorValue Kept(const VectorValue& before, const VectorValue& now) {
  // Prefers the copy's digits if the live value is practically the same, so that an undo doesn't
  // leave tiny changes in the scene. The whole vector is compared: 1.2504 against 1.25 on one axis
  // is 0.0004 apart and gives `before`, 1.26 is 0.01 apart and gives `now`.
  constexpr float tolerance = 1e-3f;  // metres, degrees
  Vec3 difference = VectorValueExtension::ToVector3(before) - VectorValueExtension::ToVector3(now);
  return glm::length(difference) < tolerance ? before : now;
}

// The contents as in the copy, at the place where the object is now.
InstantiablePtr WithPlacement(const Instantiable& copy, const Instantiable& now) {
  // A clone, so the activity's own copy stays as recorded.
  InstantiablePtr record = copy.Clone();
  record->position = Kept(copy.position, now.position);
  record->rotation = Kept(copy.rotation, now.rotation);
  record->scale = Kept(copy.scale, now.scale);
  // Hiding is an activity of its own, so undoing an edit of the contents must not show or hide the
  // object.
  record->hidden = now.hidden;
  auto* note = dynamic_cast<AnnotationData*>(record.get());
  // An annotation has a second position besides the common one. Both records must be of the same
  // kind, since a cast to a reference throws if it fails.
  if (note) note->pos = dynamic_cast<const AnnotationData&>(now).pos;
  return record;
}

}  // namespace

// --- A group

Routine ActivityManager::ApplyObjects(ActivityGroup group, Direction direction) {
  // Applies the records one by one and gathers in replaced_ the records that lead the opposite
  // way. Objects that have to go are collected and removed at the end in one call. The group must
  // not be empty, as its first record supplies the scene.
  bool isUndo = direction == Direction::Undo;
  // What replaced a shared object goes the same way back.
  bool isReversed = isUndo && group.front()->Activity == ActivityType::BreakSceneLink;
  // BreakSceneLink stands first in its group. Undo runs [Break, X, Y] as Y, X, Break, and the
  // second reversal at the end turns replaced_ round again so that Break is in front for the next
  // time. The scene's id is read after this, from the new front.
  if (isReversed) std::reverse(group.begin(), group.end());
  const std::string sceneFileId = group.front()->SceneFileId;
  std::vector<Ref<SceneObject>> leaving;
  for (const ActivityRecordPtr& record : group) {
    using enum ActivityType;
    ActivityType kind = record->Activity;
    // This record changes nothing itself. It is passed on to mark the group for the way back.
    if (kind == BreakSceneLink) {
      replaced_.push_back(record);
      continue;
    }
    // Delete and RemoveFromScene bring objects back on undo, Create and AddToScene on redo. Undo
    // of Delete gives true == true, so it brings; undo of Create gives false == true, so the
    // object leaves. For kinds that don't concern presence the value isn't used.
    bool isBringing = (kind == Delete || kind == RemoveFromScene) == isUndo;
    bool isPresence = kind == Create || kind == Delete || kind == AddToScene || kind == RemoveFromScene;
    if (isPresence && isBringing) {
      co_await BringBack(record);
      continue;
    }
    if (!record->SelectedObject) continue;  // it is missing, see KeepMissing
    // Taken before the change below, or the way back would lead to the new state.
    replaced_.push_back(RecordActivity(*record->SelectedObject, kind, record->SceneFileId));
    // The other scene may have shown the object before it got this one's record.
    bool hadRecord = record->CopyIn(record->SceneFileId) != nullptr;
    // With an earlier record the object was in that scene already, so it stays and takes the
    // record over again. Without one it leaves, like an object that was added.
    if (kind == DuplicateToScene && hadRecord) {
      JoinScene(*record->SelectedObject, *record);
    } else if (isPresence || kind == DuplicateToScene) {
      leaving.push_back(record->SelectedObject);
    } else {
      ApplyChange(*record);
    }
  }
  Objects objects;
  for (auto& object : leaving) {
    // The loop may have waited for frames in between, so a collected object can be gone by now.
    if (object) objects.push_back(object.Get());
  }
  if (!objects.empty()) RemoveObjects(objects, sceneFileId);
  if (isReversed) std::reverse(replaced_.begin(), replaced_.end());
}

void ActivityManager::RemoveObjects(const Objects& objects, const std::string& sceneFileId) {
  if (creationManager) creationManager->DeleteObject(objects, sceneFileId, false);
}

// --- Objects that come back

Routine ActivityManager::BringBack(ActivityRecordPtr record) {
  // Searches all scenes, not just the record's: an object that is still placed in another scene
  // only has to join this one. Making a second one would leave two objects with one uid.
  SceneObject* object = FindPlaced(record->UID);
  if (object) {
    JoinScene(*object, *record);
  } else {
    ShowSpinner();
    // A Ref and not a plain pointer, because the object could vanish while the routine waits.
    Ref<SceneObject> made;
    co_await CreateObject(record, [&made](SceneObject& created) { made = created; });
    object = made.Get();
  }
  if (object) {
    // The record is taken with the object back in place and keeps the same kind of activity, so
    // the opposite direction removes it again.
    replaced_.push_back(RecordActivity(*object, record->Activity, record->SceneFileId));
  } else {
    Logger::Error("error: \"" + record->ObjectName + "\" can't be brought back now");
    // There is no object whose state could go into replaced_, so the old record itself is set
    // aside.
    missing_.push_back(record);
  }
  co_await Breathe();
}

// So that many objects don't hold up a frame.
Routine ActivityManager::Breathe() {
  // Work goes on within a slice of 15 ms and then waits for the next frame. If a slice ends at
  // 10.015, a call at 10.010 returns at once, while one at 10.020 waits and starts a new slice
  // from the time after the wait. The very first call, with sliceEnd_ at 0, starts a slice without
  // waiting.
  auto now = [] {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  };
  constexpr double slice = 0.015;  // seconds
  if (now() < sliceEnd_) co_return;
  if (sliceEnd_ > 0) co_await NextFrame();
  sliceEnd_ = now() + slice;
}

// The object is as the scene has recorded it.
void ActivityManager::JoinScene(SceneObject& object, const ActivityRecord& record) {
  SceneInfoDataPtr scene = dataManager->GetSceneByFileId(record.SceneFileId);
  auto* placed = object.GetComponent<PlacedObject>();
  if (!scene || !placed) return;
  InstantiablePtr copy = record.CopyIn(record.SceneFileId);
  // The record goes in before the object joins, so that the update at the end finds the recorded
  // values in the scene.
  if (copy) scene->SceneData->SetRecord(copy);
  // Skipped if this very object already belongs to the scene, so it isn't added twice.
  if (FindPlaced(record.UID, record.SceneFileId) != &object) PlacedObjects::AddToScene(*placed, scene);
  // With nothing recorded for this scene, the object writes its present state into it instead.
  if (!copy) placed->UpdateSceneData(scene);
  // The object has one body for all its scenes. Values of a scene that isn't on show must not move
  // it now.
  if (scene->SceneInfo->fileId == dataManager->GetProjectScene()->currentSceneFileId) {
    placed->UpdateObjectProperties(nullptr, scene, true);
  }
}

// Success is reported through onComplete alone: if the scene is gone or no template is found, the
// routine ends without calling it, and BringBack sees that nothing was made.
Routine ActivityManager::CreateObject(ActivityRecordPtr record,
                                      std::function<void(SceneObject&)> onComplete) {
  if (!dataManager->GetSceneByFileId(record->SceneFileId)) co_return;
  CreationComponentManager::ImportSettings settings;
  settings.CalculateColliderBoundaries = false;
  settings.Position = record->Position;
  settings.SceneFileId = record->SceneFileId;
  settings.MetaData.emplace();
  // The old uid is used again, because records, FindPlaced and the scenes' data know the object by
  // it.
  settings.MetaData->uid = record->UID;
  settings.MetaData->aliasName = record->AliasName;

  SceneObject* made = nullptr;
  switch (record->CreationType) {
    case CreationType::Text:
      made = &textManager_->Create(settings).Owner();
      break;
    case CreationType::Image:
      made = &imageManager_->Create(settings).Owner();
      break;
    case CreationType::Video:
      made = &videoManager_->Create(settings).Owner();
      break;
    case CreationType::Annotation:
      made = &annotationManager_->Create(settings).Owner();
      break;
    case CreationType::Object: {
      Ref<SceneObject> source;
      co_await IECreateObject(record->ObjectName, [&source](SceneObject& found) { source = found; });
      if (!source) co_return;
      // `made` is read on the next line, so this callback has to run before Create returns.
      object3DManager_->Create(*source, settings, [&made](SceneObject& created) { made = &created; });
      if (!made) co_return;
      break;
    }
  }
  // The properties come first and the scene's record second: JoinScene puts the recorded copy into
  // the scene, over what the setters may have written there.
  RestoreObjectProperties(*record, *made);
  JoinScene(*made, *record);
  if (record->CreationType == CreationType::Object) Raise(BuildModeEvents::CreateObjectEvent(made));
  onComplete(*made);
}

// The template for copies of a 3D object. It is looked for as when a project is loaded.
Routine ActivityManager::IECreateObject(std::string objectName,
                                        std::function<void(SceneObject&)> onComplete) {
  auto& predefined = GetApp().Service<PredefinedObjects>();
  std::string itemId = NameUtility::GetItemID(objectName);
  // Shared with the callbacks by value, so that one that comes late still writes into living
  // memory.
  auto found = std::make_shared<Ref<SceneObject>>();
  if (NameUtility::isMokObject(objectName) || !predefined.IsOnDevice(itemId)) {
    auto onOpen = [found](const LoadedCustomObject& object) { *found = object.sceneObjectData; };
    co_await EndOf(custComponent->OpenMokFromId(NameUtility::ExtractInventoryId(objectName), onOpen));
  }
  // Reached with nothing found either because the object is a predefined one on the device or
  // because opening it by its inventory id gave no result.
  if (!*found) {
    auto onFinished = [found](SceneObject* object) { *found = object; };
    co_await object3DManager_->LoadPredefineObject(itemId, {}, {}, onFinished);
  }
  // Without a template onComplete isn't called, and CreateObject gives up.
  if (*found) onComplete(**found);
}

// Restores in three steps: what only the scene's copy knows, then the contents from the activity's
// record, then the placement. The placement comes last because setting contents can shift or scale
// the object. Without a copy the casts give null and the first step is skipped.
void ActivityManager::RestoreObjectProperties(const ActivityRecord& record, SceneObject& target) {
  InstantiablePtr copy = record.CopyIn(record.SceneFileId);
  if (auto* data = dynamic_cast<WorldTextData*>(copy.get())) {
    target.GetComponent<TextBase>()->SetVersion(data->version);
  } else if (auto* data = dynamic_cast<AnnotationData*>(copy.get())) {
    auto& point = *target.GetComponent<AnnotationPoint>();
    point.ColorHex = data->color;
    point.TextColor = data->textColor;
    if (strcasecmp(data->type.c_str(), "line") == 0) point.SetupLineAnnotation(*data);
  } else if (auto* data = dynamic_cast<ImageObjectData*>(copy.get()); data && data->facingCamera) {
    target.AddComponent<Billboard>().SetAdjustScaleParameter(false);
    target.Child(0)->SetLocalRotation(Identity);  // a billboard's front is its -z side
  }
  if (record.CreationType == CreationType::Object) {
    std::string id = NameUtility::ExtractInventoryId(record.ObjectName);
    // A remade 3D object gets a new number behind its inventory id instead of its old name.
    target.SetName(id + creationManager->NextIdCreation());
    target.SetActive(true);
  } else {
    EditContents(record, target);
  }
  target.SetPosition(record.Position);
  target.SetEulerAngles(record.Rotation);
  target.SetLocalScale(record.Scale);
  // The remade object has an instance id of its own, so the recorded one is handed over together
  // with it.
  UpdateInstanceID(record.InstanceID, target);
}

// Objects that come back may be what notes are pinned to.
void ActivityManager::PinAnnotations() {
  auto project = dataManager->GetProjectScene();
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  if (!scene || !scene->SceneData) return;
  for (const auto& note : scene->SceneData->annotationData) {
    if (note->target.uuid.empty()) continue;
    SceneObject* object = FindPlaced(note->uid, scene->SceneInfo->fileId);
    SceneObject* target =
        AnnotationManager::FindBone(note->target.uuid, note->target.bone, project->ProjectId);
    // Both ends must be present. A note whose target isn't there is left as it is.
    if (object && target) object->GetComponent<AnnotationPoint>()->SetTarget(*target, note->target.position);
  }
}

// --- Changes of objects

void ActivityManager::ApplyChange(const ActivityRecord& record) {
  // The object must be alive, which ApplyObjects checks before it calls this.
  SceneObject& object = *record.SelectedObject;
  if (record.Activity == ActivityType::Hide) {
    // A toggle needs no recorded value, and it leaves before the steps that rewrite the scenes'
    // records.
    if (creationManager) creationManager->ToggleHidden(object, false);
    return;
  }
  // Asked for before the first setter, because the changes below write into the scenes.
  auto before = CopiesOf(record.UID);
  if (record.Activity == ActivityType::Transform) {
    object.SetPosition(record.Position);
    object.SetEulerAngles(record.Rotation);
    object.SetLocalScale(record.Scale);
  } else if (record.Activity == ActivityType::MetaData) {
    if (auto* data = object.GetComponent<ComponentMetaData>()) data->metaData.aliasName = record.AliasName;
  } else {
    EditContents(record, object);
  }
  SceneInfoDataPtr scene = dataManager->GetSceneByFileId(record.SceneFileId);
  if (auto* placed = object.GetComponent<PlacedObject>(); placed && scene) placed->UpdateSceneData(scene);
  PutBackRecords(record, before);
}

// What the object has just written into the scenes says less than the copies. `before`: their records before
// that; changes that nobody recorded stay, such as the place of the object in other scenes.
void ActivityManager::PutBackRecords(const ActivityRecord& record, const std::vector<SceneCopy>& before) {
  for (const auto& [fileId, earlier] : before) {
    SceneInfoDataPtr scene = dataManager->GetSceneByFileId(fileId);
    InstantiablePtr copy = record.CopyIn(fileId);
    if (record.Activity == ActivityType::Transform) {
      // A move belongs to one scene. If an object is in A and B and its move in A is undone, A
      // gets the recorded copy and B gets back what it had a moment ago.
      scene->SceneData->SetRecord(fileId == record.SceneFileId && copy ? copy : earlier);
    } else if (copy) {
      // Contents go to each scene that the activity recorded, but with the present place. If a
      // text was moved after its edit, undo brings the old words back where the text stands now.
      scene->SceneData->SetRecord(WithPlacement(*copy, *scene->SceneData->GetObjectWithUID(record.UID)));
    }
  }
}

// The type of the record picks the component, which the object must have, since the pointer is
// used unchecked. A plain record, as 3D objects have, matches nothing.
void ActivityManager::EditContents(const ActivityRecord& record, SceneObject& object) {
  if (auto* text = dynamic_cast<const WorldTextActivityRecord*>(&record)) {
    EditTextValue(*text, *object.GetComponent<TextBase>());
  } else if (auto* note = dynamic_cast<const AnnotationActivityRecord*>(&record)) {
    EditAnnotationValue(*note, *object.GetComponent<AnnotationPoint>());
  } else if (auto* video = dynamic_cast<const VideoActivityRecord*>(&record)) {
    EditVideoValue(*video, *object.GetComponent<YoutubeSimplifiedController>());
  } else if (auto* image = dynamic_cast<const ImageActivityRecord*>(&record)) {
    EditImageValue(*image, *object.GetComponent<ImageObjectLoader>());
  }
}

void ActivityManager::EditTextValue(const WorldTextActivityRecord& record, TextBase& text) {
  // Called while the old text still stands, with the text and font that are about to be set.
  KeepFooting(text, record.Text, record.Font);
  text.SetFontName(record.Font, true);
  if (text.SelectedColor != record.TextColor) text.SetColor(record.TextColor, true);
  text.SetRenderText(record.Text, true);
  text.SetDepth(record.Depth, true);
}

void ActivityManager::EditAnnotationValue(const AnnotationActivityRecord& record, AnnotationPoint& point) {
  point.SetAnnotation(record.Text, true);
  point.SetNumber(record.Label, true);
  CreationState state = creationManager ? creationManager->CurrentState() : CreationState::Select;
  // Without a CreationManager the state counts as Select, which gives the transparent outline.
  bool isOpaque = state == CreationState::Annotation || state == CreationState::Preview;
  const AnnotationMaterial& materials = *annotationManager_->MaterialData;
  point.SwitchOutlineMaterial(isOpaque ? materials.OutlineMaterial : materials.TransparentOutlineMaterial);
  point.SetColor(record.NativeColor, true);
  // Unlike the other kinds, an annotation takes its whole placement back with its contents, so
  // undoing an edit also returns it to where it was.
  point.Owner().SetPosition(record.Position);
  point.Owner().SetEulerAngles(record.Rotation);
  point.Owner().SetLocalScale(record.Scale);
}

void ActivityManager::EditVideoValue(const VideoActivityRecord& record, YoutubeSimplifiedController& video) {
  // An unchanged address is left alone, which saves setting the thumbnail again.
  if (video.url() != record.Url) {
    video.SetUrl(record.Url);
    video.SetThumbnailVideo();
  }
  video.SetLooping(record.Loop);
  video.greenScreenVideo = record.GreenScreen;
  video.SetAutoPlayARMode(record.Autoplay);
  video.SetSensitivityGreenScreen(record.GreenScreenSensitivity);
  // Comes last, when both the flag and the sensitivity have their new values.
  video.SetGreenscreenVideo();
}

void ActivityManager::EditImageValue(const ImageActivityRecord& record, ImageObjectLoader& image) {
  // The scale is set before the footing is taken, so that only the change of picture lies between
  // the footing and its Keep.
  image.Owner().SetLocalScale(record.Scale);
  image.SetImageURL(record.imageURL, true);
  image.SetImageHash(record.imageHash, true);
  Footing footing(image.Owner());
  if (record.Texture) {
    image.SetTexture(record.Texture);
  } else if (!record.imageURL.empty()) {
    image.Load(image.SourceOf(record.imageURL));  // it was still on its way
  } else {
    image.ResetImage();
  }
  footing.Keep();
}

}  // namespace Mokura::Editor
