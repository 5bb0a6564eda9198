/*
 * Turns a project file in memory into a filled scene model and then into objects that the managers
 * make, in routines that wait for one manager after another. LoadProject resets the managers,
 * fills the model, converts and counts the records, then awaits LoadGame for one scene at a time.
 * LoadGame and LoadLocalDataGame have the 3D objects made first and leave the other kinds to
 * LoadOtherObjects, which they share. Progress is told through GameStatic, the preferences, events
 * and the popup layer; FinishPlacing puts the counters back at the end.
 */
#include "project/files/ProjectLoading.h"

#include <algorithm>
#include <set>

#include "assets/model/GltfManager.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectEvents.h"
#include "core/events/UIEvents.h"
#include "core/project/NameUtility.h"
#include "core/project/ProjectFile_V1.h"
#include "core/state/GameStatic.h"
#include "core/state/IPopupLayer.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "scene_objects/instances/CreationInstanceDummy.h"

namespace Mokura {

using SceneList = SceneProjectDataManager::SceneList;

namespace {

// May be null, so each caller tests it.
IPopupLayer* Popups() { return App::Current().Bindings().Find<IPopupLayer>(); }

// The popups outlive the app scene: what loading shows must go also when the scene is left meanwhile.
Subscription WhenOver(void (IPopupLayer::*hide)()) {
  // Keep the result in a local of the routine, so that it lives as long as the routine does. The
  // layer is held by a Ref and tested again when the time comes, as it may be gone by then.
  return Subscription([popups = Ref<IPopupLayer>(Popups()), hide] {
    if (popups) (popups.Get()->*hide)();
  });
}

// --- The model

// A few bytes can be a picture of any size.
constexpr int64_t MaxThumbnailPixels = 2048 * 2048, MaxPixelsOfAllThumbnails = 64 << 20;

// All thumbnails share one budget of 67,108,864 pixels, enough for 16 of the largest size, 2048 x
// 2048 = 4,194,304. Near the end the limit for a single picture shrinks to what is left.
void LoadThumbnails(SceneThumbnailManager& thumbnails, const PmokLoader::PMOKData& project) {
  int64_t pixelsLeft = MaxPixelsOfAllThumbnails;
  for (auto& image : project.imageList.files) {
    auto picture = DecodePicture(image->pngFile, std::min(MaxThumbnailPixels, pixelsLeft));
    if (!picture) {
      // A picture that fails costs nothing of the budget, and the project loads without it.
      Logger::Warning("the thumbnail " + image->fileId + ": " + picture.Error());
      continue;
    }
    // Widened before the multiplication, so that the product is not computed as an int.
    pixelsLeft -= int64_t(picture->width) * picture->height;
    thumbnails.LoadImage(image->fileId, std::make_shared<Texture>(picture.Take(), image->fileId));
  }
}

using SceneInfoPtr = std::shared_ptr<PmokLoader::SceneInfo>;

// The oldest files hold one scene and say nothing of it. Where the list is lost, all scenes are taken: the
// next save would drop the others.
std::vector<SceneInfoPtr> ScenesOf(const PmokLoader::PMOKData& project) {
  // With three scene files and version 0 only the first is taken, as "scene-1". With version 1 and
  // an empty list all three are, as "scene-1" to "scene-3".
  bool isListed = project.sceneSettings && !project.sceneSettings->sceneInfos.empty();
  if (project.pmokversion > 0 && isListed) return project.sceneSettings->sceneInfos;
  std::vector<SceneInfoPtr> infos;
  for (auto& file : project.sceneList.scenes) {
    if (project.pmokversion <= 0 && !infos.empty()) break;
    infos.push_back(std::make_shared<PmokLoader::SceneInfo>());
    infos.back()->fileId = file->fileId;
    // The new entry is in the list already, so its size is the number of this scene, counted from
    // 1.
    infos.back()->sceneAlias = "scene-" + std::to_string(infos.size());
  }
  return infos;
}

// Clears the room's data before it fills it. The returned list holds the same scene pointers as
// the model, so what LoadProject converts in them is converted in the model too.
SceneList FillModel(SceneProjectDataManager& model, const std::string& roomID,
                    const PmokLoader::PMOKData& project) {
  auto projectScene = model.GetOrCreateProjectScene(roomID);
  model.ClearData(roomID);
  projectScene->Scripts = project.scriptList.files;
  // What the file says nothing of must not stay from the project before.
  projectScene->SceneSettings = project.sceneSettings ? *project.sceneSettings : PmokLoader::SceneSettings();
  // Empties only the model's copy of the settings. The list in `project` stays whole, and ScenesOf
  // reads it below.
  projectScene->SceneSettings.sceneInfos.clear();  // the scenes themselves have them
  LoadThumbnails(model.ThumbnailManager(), project);

  SceneList scenes;
  for (auto& info : ScenesOf(project)) {
    // A scene that is listed but has no data is logged and left out; the others still load.
    auto file = project.sceneList.GetSceneFileWithFileId(info->fileId);
    if (!file) {
      Logger::Error("the project file lacks the scene \"" + info->sceneAlias + "\"");
      continue;
    }
    scenes.push_back(std::make_shared<SceneInfoData>(SceneInfoData{roomID, info, file->data}));
    model.AddScene(roomID, scenes.back(), false);
  }
  return scenes;
}

// --- Progress

// The users' objects that the project needs, and how many pictures it has: the more, the smaller they are
// loaded.
void CountObjects(const SceneList& scenes) {
  // The vector keeps the order in which the objects first appear, the set drops repeats: A, B, A
  // gives the list A, B and a total of 2.
  std::vector<std::string> objects;
  std::set<std::string> knownObjects, pictures;
  for (auto& scene : scenes) {
    for (auto& object : scene->SceneData->object3DData) {
      const std::string& id = object->nameObject;
      if (NameUtility::isMokObject(id) && knownObjects.insert(id).second) objects.push_back(id);
    }
    for (auto& image : scene->SceneData->imageData) {
      // A picture is known by its hash, or by its URL if it has none, so one that is used in
      // several scenes counts once.
      pictures.insert(image->imgHash.empty() ? image->imageURL : image->imgHash);
    }
  }
  auto& preferences = App::Current().Service<Preferences>();
  preferences.SetInt("totalobject3d", int(objects.size()));
  preferences.SetInt("totalobjectimage", int(pictures.size()));
  GameStatic::placingPos = 1;
  GameStatic::totalObjectToPlace = int(objects.size());
  // Moved from last, because the lines above still need its size.
  GameStatic::listObjectToPlace = std::move(objects);
}

// Raises its events before it empties the list and resets the counters. Afterwards the position is
// 0 and the total 1, not 0.
void FinishPlacing() {
  Raise(ViewerEvents::ProjectFinishLoaded());
  Raise(ProjectEvents::PlacingObjectFinished(1));
  Logger::Info("project data loaded");
  if (GameStatic::listObjectToPlace) GameStatic::listObjectToPlace->clear();
  GameStatic::placingPos = 0;
  GameStatic::totalObjectToPlace = 1;
}

// Pictures and texts arrive when the progress of the 3D objects is no longer shown.
void ShowSpinner(const char* text) {
  auto* popups = Popups();
  if (popups && popups->HasHiddenProgress()) popups->ShowSpinner(0, 0, text, true);
}

// --- The objects

void ForgetLoadedObjects(const LoadGameSettings& settings) {
  // Tests each manager for null, because LoadProject comes here before CanLoad has looked at the
  // settings.
  auto forget = [](auto& manager) {
    if (manager) manager->ResetLoadedUniqueObjects();
  };
  forget(settings.object3DManager);
  forget(settings.worldTextManager);
  forget(settings.annotationManager);
  forget(settings.imageManager);
  forget(settings.videoManager);
  forget(settings.audioManager);
}

// Where the project's own pictures are, as far as the file doesn't say it.
PmokLoader::MetaData PlaceOfPictures(const PmokLoader::MetaData* metadata) {
  // Works on a copy, so that the fallbacks don't get into the file's own metadata. LoadProject has
  // set the project's ID by then, so for its scenes it is mainly the host that may be filled in;
  // without metadata both come from CurrentProject.
  PmokLoader::MetaData place = metadata ? *metadata : PmokLoader::MetaData();
  if (place.hostId.empty()) place.hostId = CurrentProject().HostID;
  if (place.projectId.empty()) place.projectId = CurrentProject().ID;
  return place;
}

// All but 3D objects. Without a scene the objects belong to no project.
Routine LoadOtherObjects(bool isEditor, LoadGameSettings settings, PmokLoader::MetaData place,
                         GameSaveManagerPtr records, SceneInfoDataPtr scene) {
  // Each kind is awaited before the next begins, and a kind without records is skipped together
  // with its spinner text. The parameters are taken by value because the routine goes on after its
  // caller's arguments may be gone.
  if (!records->imageData.empty()) {
    ShowSpinner("Loading image data");
    co_await EndOf(settings.imageManager->LoadData(records->imageData, place.hostId, place.projectId, true,
                                                   scene, settings.imageHolder.Get()));
  }
  if (!records->worldTextData.empty()) {
    ShowSpinner("Loading text");
    co_await EndOf(
        settings.worldTextManager->LoadData(records->worldTextData, true, scene, settings.textHolder.Get()));
  }
  if (!records->videoData.empty()) {
    co_await EndOf(settings.videoManager->LoadData(records->videoData, !isEditor, true, scene,
                                                   settings.videoHolder.Get()));
  }
  // Sounds need a scene for the project's ID, so LoadLocalDataGame, which passes none, loads no
  // sounds.
  if (!records->audioData.empty() && settings.audioManager && scene) {
    co_await EndOf(settings.audioManager->LoadData(records->audioData, scene->ProjectId, true, {},
                                                   settings.audioHolder.Get(), scene));
  }
  if (!records->annotationData.empty()) {
    co_await EndOf(settings.annotationManager->LoadData(
        records->annotationData, true, scene, settings.annotationHolder.Get(), settings.targetCamera.Get()));
  }
}

bool CanLoad(const LoadGameSettings& settings) {
  if (!settings.IsDataComplete()) Logger::Error("Load data not complete");
  return settings.IsDataComplete();
}

}  // namespace

// The order matters: the model is filled before the conversion, the conversion comes before the
// count, and the count before the first object is made. Music is only started here and not
// awaited.
Routine ProjectFile_V1::LoadProject(std::string roomID, bool isEditor, LoadGameSettings settings,
                                    PmokLoader::PMOKDataPtr project, std::function<void()> onFinish) {
  Logger::Info("LoadProject projectfile");
  Subscription spinner = WhenOver(&IPopupLayer::HideSpinner);
  ForgetLoadedObjects(settings);
  // Makes sure there is metadata to carry the ID. The room's ID replaces the one in the file, so
  // pictures are looked up under the project that was asked for.
  if (!project->metadata) project->metadata = std::make_shared<PmokLoader::MetaData>();
  project->metadata->projectId = roomID;
  SceneList scenes = FillModel(*settings.dataManager, roomID, *project);
  // CountObjects reads the records by object, which the oldest files don't have until they are
  // converted. LoadGame converts the same records once more, so ConvertV0ToV1 has to leave
  // converted ones as they are.
  for (auto& scene : scenes) ConvertV0ToV1(*scene->SceneData);
  CountObjects(scenes);

  auto music = project->sceneSettings ? project->sceneSettings->BGM : nullptr;
  if (music && !music->path.empty() && settings.audioManager) {
    settings.audioManager->LoadBGM(*music, roomID);  // it begins when it has come
  }
  // One scene after the other, so the managers never work on two scenes of this project at once.
  for (auto& scene : scenes) co_await LoadGame(isEditor, settings, project->metadata, scene);
  Raise(ProjectEvents::CloseLoadingPopup());

  // This doesn't end the routine: `onFinish` and FinishPlacing still run.
  if (!project->CanBeEdited()) {
    if (auto* popups = Popups()) popups->HideSpinner();
    Raise(ViewerEvents::ProjectCantBeLoaded());
  }
  if (onFinish) onFinish();

  // `onFinish` has run by now. The spinner goes and the finish is announced 0.5 seconds after it,
  // the texture sizes are updated after 1 second.
  co_await Seconds(0.5);
  spinner.End();
  FinishPlacing();
  co_await Seconds(0.5);
  if (auto* models = App::Current().FindComponent<GltfManager>()) models->UpdateTextureSize();
}

// Gives up a frame before it starts, then makes the 3D objects ahead of the other kinds. With
// incomplete settings it ends without an object and without the event below.
Routine ProjectFile_V1::LoadGame(bool isEditor, LoadGameSettings settings,
                                 std::shared_ptr<PmokLoader::MetaData> metadata, SceneInfoDataPtr scene) {
  co_await NextFrame();
  GameSaveManagerPtr records = scene->SceneData;
  // Needed for callers who come here directly and not through LoadProject.
  ConvertV0ToV1(*records);
  if (!CanLoad(settings)) co_return;
  if (!records->object3DData.empty()) {
    co_await EndOf(settings.object3DManager->LoadData(records->object3DData, {}, true, scene,
                                                      settings.object3DHolder.Get()));
  }
  PmokLoader::MetaData place = PlaceOfPictures(metadata.get());
  co_await LoadOtherObjects(isEditor, settings, place, records, scene);
  // Raised once for each scene, after its objects have been awaited.
  Raise(BuildModeEvents::RecordActivityEvent());
}

namespace {

// The popup names the object that is on its way.
std::function<void()> ShowNextObject(GameSaveManagerPtr records) {
  // The position lives inside the returned function, hence `mutable`. With three objects the call
  // before loading names the first, and the next two calls name the second and third; a further
  // call does nothing. Without a popup layer the position doesn't move.
  return [records, next = size_t(0)]() mutable {
    auto* popups = Popups();
    if (!popups || next >= records->object3DData.size()) return;
    std::string name = NameUtility::DisplayName(records->object3DData[next++]->nameObject);
    popups->ShowProgress("Loading object \"" + name + "\"", IPopupLayer::LoadingType::Spinner);
  };
}

}  // namespace

// Uses the same steps as LoadGame but with no scene and with one holder for the 3D objects. Null
// `records` skip the loading and go straight to the end, where `onFinish` runs.
Routine ProjectFile_V0::LoadLocalDataGame(LoadGameSettings settings, GameSaveManagerPtr records,
                                          std::function<void()> onFinish) {
  if (!CanLoad(settings)) co_return;
  Subscription spinner = WhenOver(&IPopupLayer::HideSpinner);
  Subscription progress = WhenOver(&IPopupLayer::HideProgress);
  if (records) {
    ProjectFile_V1::ConvertV0ToV1(*records);
    Raise(UIEvents::ShowHideLoaderPanel(false));
    SceneObject* holder = settings.creationHolder.Get();
    auto showNext = ShowNextObject(records);
    showNext();
    co_await EndOf(
        settings.object3DManager->LoadData(records->object3DData, showNext, false, nullptr, holder));
    // The editor works on placed objects only.
    for (SceneObject* object : settings.creationHolder->Children()) {
      // Runs after the 3D objects have been awaited, as only then are they among the holder's
      // children.
      if (!object->GetComponent<PlacedObject>()) {
        object->AddComponent<CreationInstanceDummy>();
      }
    }
    PmokLoader::MetaData place = PlaceOfPictures(nullptr);
    co_await LoadOtherObjects(true, settings, place, records, nullptr);
    // No scene will show them.
    Raise(BuildModeEvents::ObjectReadyToShow());
    Raise(BuildModeEvents::RecordActivityEvent());
  }
  // Ended by hand and not left to the end of the routine, so that both popups are hidden before
  // `onFinish` runs.
  progress.End();
  spinner.End();
  if (onFinish) onFinish();
}

}  // namespace Mokura
