// How ActivityManager records what is there.
#include <algorithm>

#include "editor/CreationManager.h"
#include "editor/undo/ActivityManager.h"
#include "engine/base/Logger.h"

namespace Mokura::Editor {

// The result is the record's own copy, not a clone. It is null when the scene held no copy at the
// time of recording; JoinScene and PutBackRecords treat that as a case of its own, not as an
// error.
InstantiablePtr ActivityRecord::CopyIn(const std::string& sceneFileId) const {
  for (const SceneCopy& copy : SceneCopies) {
    if (copy.SceneFileId == sceneFileId) return copy.Record;
  }
  return nullptr;
}

namespace {

std::shared_ptr<ActivityRecord> RecordText(const TextBase& text) {
  auto record = std::make_shared<WorldTextActivityRecord>();
  record->CreationType = CreationType::Text;
  record->Text = text.GetRenderText();
  record->Font = text.GetFontName();
  record->Depth = text.GetDepth();
  record->TextColor = text.SelectedColor;
  return record;
}

std::shared_ptr<ActivityRecord> RecordAnnotation(const AnnotationPoint& point) {
  auto record = std::make_shared<AnnotationActivityRecord>();
  record->CreationType = CreationType::Annotation;
  record->Text = point.Annotation;
  record->Label = point.Number();
  record->NativeColor = point.Color;
  return record;
}

std::shared_ptr<ActivityRecord> RecordVideo(const YoutubeSimplifiedController& video) {
  auto record = std::make_shared<VideoActivityRecord>();
  record->CreationType = CreationType::Video;
  record->Url = video.url();
  record->Loop = video.IsLooping();
  record->GreenScreen = video.greenScreenVideo;
  record->Autoplay = video.autoPlayARMode();
  record->GreenScreenSensitivity = video.GetSensitivityGreenScreen();
  return record;
}

std::shared_ptr<ActivityRecord> RecordImage(ImageObjectLoader& image) {
  auto record = std::make_shared<ImageActivityRecord>();
  record->CreationType = CreationType::Image;
  // Held here so that an undo can show the picture without loading it again. If it is null,
  // EditImageValue falls back on the URL.
  record->Texture = image.LoadedTexture();
  record->imageURL = image.GetImageURL();
  record->imageHash = image.GetImageHash();
  return record;
}

// The first component found decides the type of the record, and EditContents later tells the kinds
// apart by that type. An object with none of the four gets a plain ActivityRecord, which
// EditContents leaves alone.
std::shared_ptr<ActivityRecord> RecordKind(const SceneObject& object) {
  if (auto* text = object.GetComponent<TextBase>()) return RecordText(*text);
  if (auto* point = object.GetComponent<AnnotationPoint>()) return RecordAnnotation(*point);
  if (auto* video = object.GetComponent<YoutubeSimplifiedController>()) return RecordVideo(*video);
  if (auto* image = object.GetComponent<ImageObjectLoader>()) return RecordImage(*image);
  return std::make_shared<ActivityRecord>();
}

// Which all scenes share.
bool ChangesContents(ActivityType kind) {
  // A range test, so it rests on the order of the enumerators in ActivityType: whatever is
  // declared between Annotation and Image counts as a change of contents.
  return kind >= ActivityType::Annotation && kind <= ActivityType::Image;
}

}  // namespace

// Describes the object as it is now, so callers that change its contents or place have to ask for
// the record first. ApplyObjects and BringBack use it too, for the record that leads the opposite
// way. It doesn't look at IsRecordingActivity; the callers do that.
ActivityRecordPtr ActivityManager::RecordActivity(SceneObject& object, ActivityType kind,
                                                  const std::string& sceneFileId) {
  // It is about to be changed: a glide to its place in the scene would go on afterwards.
  if (auto* placed = object.GetComponent<CreationInstance>()) placed->Arrive();
  auto record = RecordKind(object);
  record->SelectedObject = object;
  record->ObjectName = object.Name();
  record->Position = object.Position();
  record->Rotation = object.EulerAngles();
  record->Scale = object.LocalScale();
  record->Activity = kind;
  record->InstanceID = object.InstanceId();
  record->SceneFileId = sceneFileId;
  if (auto* data = object.GetComponent<ComponentMetaData>()) {
    record->UID = data->metaData.uid;
    record->AliasName = data->metaData.aliasName;
    record->SceneCopies = CopiesOf(record->UID);
    // CopiesOf passes on the pointers it got from the scenes. The clones keep the record as it was
    // when the scenes are written to later.
    for (auto& copy : record->SceneCopies) copy.Record = copy.Record->Clone();
  }
  dataManager->OnSceneChanged(sceneFileId);
  // New contents show in whichever scene holds the object, so those scenes are reported too, not
  // just the one where the activity took place.
  if (ChangesContents(kind)) {
    for (auto& copy : record->SceneCopies) dataManager->OnSceneChanged(copy.SceneFileId);
  }
  // The scene knows it best: an object that couldn't be loaded has another name.
  auto model = std::dynamic_pointer_cast<Object3DData>(record->CopyIn(sceneFileId));
  // The cast gives null for other kinds of objects and for a scene without a copy; the live name
  // set above stays then.
  if (model && !model->nameObject.empty()) record->ObjectName = model->nameObject;
  return record;
}

ActivityGroup ActivityManager::RecordActivities(const Objects& objects, ActivityType kind,
                                                const std::string& sceneFileId) {
  // The group keeps the order of `objects`, whose pointers must not be null. An empty list gives
  // an empty group.
  ActivityGroup group;
  for (SceneObject* object : objects) group.push_back(RecordActivity(*object, kind, sceneFileId));
  return group;
}

// Gives one entry for each scene that holds the uid, in the project's order: an object in the
// first and third of three scenes yields two entries. Without a project or a uid the list is
// empty. The records aren't cloned, so a caller that wants to keep them has to do that.
std::vector<ActivityRecord::SceneCopy> ActivityManager::CopiesOf(const std::string& uid) const {
  std::vector<ActivityRecord::SceneCopy> copies;
  auto project = dataManager->GetProjectScene();
  if (!project || uid.empty()) return copies;
  for (const SceneInfoDataPtr& scene : project->SceneInfoList) {
    InstantiablePtr record = scene->SceneData ? scene->SceneData->GetObjectWithUID(uid) : nullptr;
    if (record && scene->SceneInfo) copies.push_back({scene->SceneInfo->fileId, record});
  }
  return copies;
}

// Copies the scene's info and data in depth, so that later edits of the live scene don't reach the
// record. CreateScene uses it the other way round, to get a fresh scene out of a record. SceneInfo
// must be there, while SceneData may be null and stays null in the record.
std::shared_ptr<SceneActivityRecord> ActivityManager::CreateSceneRecord(ActivityType kind,
                                                                        const SceneInfoData& scene) {
  auto record = std::make_shared<SceneActivityRecord>();
  record->Activity = kind;
  record->SceneFileId = scene.SceneInfo->fileId;
  record->Scene = std::make_shared<SceneInfoData>();
  record->Scene->ProjectId = scene.ProjectId;
  record->Scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>(*scene.SceneInfo);
  if (scene.SceneData) {
    record->Scene->SceneData = std::make_shared<GameSaveManager>(DeepCopy(*scene.SceneData));
  }
  record->Thumbnail = dataManager->ThumbnailManager().GetTextureData(scene.SceneInfo->imageThumbnail);
  return record;
}

// Appends a record for each object found in the scene and returns the live objects, so that the
// caller can remove them afterwards. Both callers put the scene's own record into the group first,
// since CreateScene expects it at the front.
ActivityManager::Objects ActivityManager::RecordSceneObjects(ActivityGroup& records,
                                                             const SceneInfoData& scene) {
  Objects objects;
  if (!scene.SceneData) return objects;
  const std::string& fileId = scene.SceneInfo->fileId;
  for (const InstantiablePtr& record : scene.SceneData->GetAllInstantiables()) {
    if (std::dynamic_pointer_cast<AudioObjectData>(record)) continue;  // without a body: the record is all
    SceneObject* object = FindPlaced(record->uid, fileId);
    // An entry without a placed object gets no record of its own. It is still in the copy of the
    // scene's data that the scene's record holds.
    if (!object) continue;
    objects.push_back(object);
    records.push_back(RecordActivity(*object, ActivityType::Create, fileId));
  }
  return objects;
}

// An object that has left its last scene lives to the next frame: it isn't meant.
SceneObject* ActivityManager::FindPlaced(const std::string& uid, const std::string& sceneFileId) {
  // Several live objects can carry the same uid for a moment, so the search goes on until one has
  // a fitting owner.
  for (ComponentMetaData* data : ComponentMetaData::WithUID(uid)) {
    auto* placed = data->GetComponent<PlacedObject>();
    if (!placed) continue;
    const auto& owners = placed->SceneOwnerFileIds;
    // An empty id asks for an object in any scene, as BringBack does. With the owners A and B, the
    // ids "", A and B find the object and C doesn't; without owners nothing does.
    bool isMeant = sceneFileId.empty() ? !owners.empty()
                                       : std::find(owners.begin(), owners.end(), sceneFileId) != owners.end();
    if (isMeant) return &data->Owner();
  }
  return nullptr;
}

// --- What the editor and the project model record

void ActivityManager::RecordCreationActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordCreationActivity(Objects{&object}, sceneFileId);
}

void ActivityManager::RecordCreationActivity(const Objects& objects, const std::string& sceneFileId) {
  RecordObjects(objects, ActivityType::Create, sceneFileId);
}

void ActivityManager::RecordTransformActivity(const Objects& objects, const std::string& sceneFileId) {
  // Asked here although RecordObjects asks again, because the log line below would otherwise
  // appear with recording switched off.
  if (!IsRecordingActivity) return;
  RecordObjects(objects, ActivityType::Transform, sceneFileId);
  Logger::Info("Record transform activity:" + sceneFileId);
}

// Objects that vanish altogether and objects that leave just this scene go into one group, so a
// single undo brings both back. The kinds stay apart in the records. Both lists must still be
// alive, as their state is read here.
void ActivityManager::RecordDeleteActivity(const Objects& deleted, const Objects& removedFromScene,
                                           const std::string& sceneFileId) {
  if (!IsRecordingActivity) return;
  ActivityGroup group = RecordActivities(deleted, ActivityType::Delete, sceneFileId);
  ActivityGroup removed = RecordActivities(removedFromScene, ActivityType::RemoveFromScene, sceneFileId);
  group.insert(group.end(), removed.begin(), removed.end());
  Record(std::move(group));
}

void ActivityManager::RecordAnnotationActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordObjects({&object}, ActivityType::Annotation, sceneFileId);
}

void ActivityManager::RecordTextActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordObjects({&object}, ActivityType::WorldText, sceneFileId);
}

void ActivityManager::RecordVideoActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordObjects({&object}, ActivityType::Video, sceneFileId);
}

void ActivityManager::RecordImageActivity(SceneObject& image, const std::string& sceneFileId) {
  RecordObjects({&image}, ActivityType::Image, sceneFileId);
}

void ActivityManager::RecordMetaDataActivity(SceneObject& object, const std::string& sceneFileId) {
  RecordObjects({&object}, ActivityType::MetaData, sceneFileId);
}

// The record needn't say whether the object was hidden: ApplyChange toggles, which serves both
// ways.
void ActivityManager::RecordObjectHiddenActivity(const Objects& objects, const std::string& sceneFileId) {
  RecordObjects(objects, ActivityType::Hide, sceneFileId);
}

void ActivityManager::RecordAddToSceneActivity(const Objects& objects, const std::string& sceneFileId) {
  RecordObjects(objects, ActivityType::AddToScene, sceneFileId);
}

// Filed under the target scene, because that is where an undo acts. If the target already had a
// record of the object, its copy is in the activity's record and is put back; otherwise the object
// leaves the target again.
void ActivityManager::RecordDuplicateToSceneActivity(const Objects& objects,
                                                     const std::string& targetSceneFileId,
                                                     const std::string&) {
  RecordObjects(objects, ActivityType::DuplicateToScene, targetSceneFileId);
}

void ActivityManager::RecordObjects(const Objects& objects, ActivityType kind,
                                    const std::string& sceneFileId) {
  // With recording off the objects aren't touched at all: no glide is ended and no scene is
  // reported as changed.
  if (IsRecordingActivity) Record(RecordActivities(objects, kind, sceneFileId));
}

void ActivityManager::RecordSceneInfoActivity(const SceneInfoPtr& sceneInfo) {
  RecordScene(ActivityType::SceneMetaData, sceneInfo);
}

void ActivityManager::RecordAddSceneActivity(int, const SceneInfoPtr& sceneInfo) {
  RecordScene(ActivityType::CreateScene, sceneInfo);
}

// Only the scene's info is kept, without project id or data. That is enough to find the scene
// again by its file id, and DeleteScene takes a full copy, project id included, just before the
// scene goes.
void ActivityManager::RecordScene(ActivityType kind, const SceneInfoPtr& sceneInfo) {
  if (IsRecordingActivity) Record({CreateSceneRecord(kind, {"", sceneInfo, nullptr})});
}

// The order matters: the scene's record comes first in the group, then those of its objects, and
// the objects are removed only after their state has been read. The scene itself is not taken out
// of the project here.
void ActivityManager::RecordDeleteSceneActivity(int, const SceneInfoDataPtr& scene) {
  if (!IsRecordingActivity) return;
  ActivityGroup group{CreateSceneRecord(ActivityType::DeleteScene, *scene)};
  Objects objects = RecordSceneObjects(group, *scene);
  RemoveObjects(objects, scene->SceneInfo->fileId);
  Record(std::move(group));
}

void ActivityManager::RecordDuplicateSceneActivity(const std::string&, DuplicateDirection,
                                                   const SceneInfoDataPtr& copy) {
  RecordScene(ActivityType::DuplicateScene, copy->SceneInfo);
}

void ActivityManager::RecordMoveSceneActivity(const SceneInfoDataPtr& scene, SceneMoveDirection direction) {
  if (!IsRecordingActivity) return;
  auto record = CreateSceneRecord(ActivityType::MoveScene, {"", scene->SceneInfo, nullptr});
  // Kept as the user's move went, for undo as well; MoveScene turns it round when needed.
  record->SceneMoveDirection = direction;
  Record({record});
}

}  // namespace Mokura::Editor
