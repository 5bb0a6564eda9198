/*
 * Takes a project from its file or from memory to a scene the user can see. Each way of opening
 * that ends in OnLoadData or OpenCurrentProject goes through Open, which checks the project,
 * clears the world, has the objects made, announces the end of loading and then waits until the
 * world can be seen before it shows the first scene and starts the scripts. The flag loadingData
 * tells the waiting CreationViewerManager when to take the loading panel away, so a path that
 * gives up has to lower it too. In AR, isVisible_ holds back the first scene until the project has
 * a place.
 */
#include "viewer/loader/EditorManager.h"

#include "assets/model/MaterialManager.h"
#include "backend/Answer.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectEvents.h"
#include "core/project/NameUtility.h"
#include "core/project/ProjectFile_V0.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/utilities/Photographer.h"
#include "engine/base/Logger.h"
#include "engine/images/Picture.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"
#include "project/ViewerProjectLoader.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/instances/Placement.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/loader/OldProjects.h"
#include "viewer/modes/ARSwitch.h"

namespace Mokura::Viewer {

using OpenMode = GameStatic::OpenProjectMode;

namespace {

constexpr const char* previewKey = "previewAsset";  // the id of an object to show once, beside the project

// The boxes of what the first scene shows now, and of each thing where the scenes have it: it may be
// elsewhere now, or hidden. A scene with its own place for the camera is seen from there.
std::vector<Bounds> BoxesOfThings(const SceneObject& world,
                                  const SceneProjectDataManager::ProjectScene& project) {
  std::vector<Bounds> boxes;
  auto& scenes = project.SceneInfoList;
  // A project without scenes counts as being in its first one, so that its shown objects are
  // measured.
  const bool isFirst = scenes.empty() || project.CurrentScene() == scenes.front();
  for (auto* object : world.GetComponentsInChildren<CreationInstance>()) {
    if (!isFirst || !object->IsShown()) continue;
    for (auto* part : object->Owner().GetComponentsInChildren<Renderer>()) {
      boxes.push_back(part->WorldBounds());
    }
  }
  for (auto& scene : scenes) {
    if (SceneProjectDataManager::HasCamera(*scene)) continue;
    for (auto& record : scene->SceneData->GetAllInstantiables()) {
      // The record says where the thing stands in that scene, while the live object only lends its
      // box. A thing recorded in three scenes can therefore add three boxes.
      PlacedObject* placed = PlacedObjects::Find(project.ProjectId, record->uid);
      auto* box = placed && !record->hidden ? placed->GetSceneObject().GetComponent<BoxCollider>() : nullptr;
      if (!box) continue;
      Placement place(*record);
      auto* billboard = box->GetComponent<Billboard>();
      // Such a billboard sets its own size, so the recorded scale would give a wrong box; the
      // present one is taken.
      if (billboard && billboard->IsAdjustingScale()) place.scale = box->Owner().LocalScale();
      // The box goes from the object's own space through the recorded place to the parent's space
      // and then to the world. With a parent at the origin, a record at x = 2 with scale 2 and no
      // rotation turns a centred box of size 1 into one from x = 1 to x = 3.
      Matrix4 placement = box->Owner().Parent()->LocalToWorld() *
                          Compose(place.position, FromEuler(place.rotation), place.scale);
      boxes.push_back(Bounds::FromCenter(box->center, box->size).Transformed(placement));
    }
  }
  return boxes;
}

}  // namespace

// Landscapes, sky dome, interactions and objects may be null and are tested before use here;
// packages and model have to exist.
void EditorManager::Constructor(Ref<LandscapeManager> landscapes, Ref<Skydome> skydome,
                                CustomComponentController& packages, SceneProjectDataManager& model,
                                Ref<Interactions::InteractionMachine> interactions,
                                Ref<Object3DManager> objects) {
  ScenePhysics::Constructor(model);
  landscapeManager_ = landscapes;
  skydome_ = skydome;
  customCompLoader_ = packages;
  interactionMachine_ = interactions;
  objects_ = objects;
}

void EditorManager::OnFirstFrame() {
  ScenePhysics::OnFirstFrame();
  auto& preferences = GetApp().Service<Preferences>();
  // Counts the starts of this component, not the projects: a second project opened in the same
  // viewer doesn't raise it.
  preferences.SetInt("OpenProject", preferences.GetInt("OpenProject") + 1);
  Listen(*this, &EditorManager::OnARPlaceObjectEvent);
  Listen(*this, &EditorManager::OnModeSwitchTriggered);
  Listen(*this, &EditorManager::OnPlayEnded);
}

// --- Opening

void EditorManager::LoadCreationViewer() {
  // A new opening replaces the one under way, since two at once would clear and fill the same
  // world.
  opening_.Stop();
  opening_ = StartRoutine(OpenCurrentProject());
}

void EditorManager::OnLoadData(const std::string& roomID, PMOKDataPtr data) {
  opening_.Stop();
  opening_ = StartRoutine(Open(roomID, std::move(data)));
}

Routine EditorManager::OpenCurrentProject() {
  // Copied before the wait, so that the file and the objects made from it bear the same id even if
  // the current project changes meanwhile.
  std::string id = CurrentProject().ID;
  Answer<PMOKDataPtr> project;
  Backend::Instance().GameDataModule->LoadRoomBuildData(id, {}, project.OnFinished(), {});
  co_await project.Wait();
  co_await Open(id, **project);
}

// From a project's file to what the user sees.
Routine EditorManager::Open(std::string projectId, PMOKDataPtr project) {
  Logger::Info("onloaddata");
  if (!project) {
    co_return LeaveWithMessage(
        "This project can't be opened. Its file is missing on this device, or damaged.");
  }
  // Both checks come before ClearWorld: a project that is refused leaves the world as it was.
  if (auto version = project->CheckVersion(); !version) co_return LeaveWithMessage(version.Error());
  if (projectId.empty()) projectId = "file";  // from elsewhere

  ClearWorld();
  co_await MakeObjects(projectId, project);
  // In AR a scene is shown only when the project has a place. Until then the objects of all stand about.
  if (GameStatic::CurrentOpenMode == OpenMode::AR && !isVisible_) TheWorld->SetLocalScale(Vec3(0));
  Raise(BuildModeEvents::FinishLoadProjectEvent(projectId));  // the viewer goes to its mode, 3D or AR
  // Lowered before the wait for a place. Otherwise the loading panel would stay up in AR until the
  // project is placed.
  loadingData = false;
  ShowPreviewAsset();
  co_await WaitUntilVisible();
  ShowFirstScene(projectId);
  Raise(ProjectEvents::PlacingObjectFinished(1));
}

// The order decides: a temporary id comes before a template name, and that before the current
// project. Otherwise roomId isn't used: with "abc" and the template name "House", the file
// AssetData/sampleProjects/House.pmok is opened.
void EditorManager::LoadGame(const std::string& roomId) {
  Logger::Info("Load Game");
  auto& module = *Backend::Instance().GameDataModule;
  if (roomId.find("_tmp") != std::string::npos) {
    // The answer may come when the viewer is gone, hence the Ref and the test.
    auto fail = [self = Ref(*this)] {
      if (self)
        self->LeaveWithMessage(
            "Error while loading the project. Check your internet connection and try again.");
    };
    return module.LoadRoomBuildData(roomId, {}, {}, fail);
  }
  if (!GameStatic::TemplateName.empty()) return IELoadGame("sampleProjects/" + GameStatic::TemplateName);
  if (!CurrentProject().ID.empty()) return LoadCreationViewer();
  Logger::Error("CurrentRoomID is null");
  // Nothing will be opened, so whoever waits for the end of loading is let go.
  loadingData = false;
}

// A scene of the oldest format by itself, among the app's files.
void EditorManager::IELoadGame(const std::string& loadFilename) {
  // Each step runs only if the one before it succeeded, else it passes the failure on, so scene
  // ends up with the first error.
  auto path = GetApp().Service<Storage>().NestedPath("AssetData/" + loadFilename + ".pmok");
  auto text = path ? Files::ReadText(*path) : path;
  auto scene = text ? ProjectFile_V0::ConvertGameSaveManagerFromJson(*text) : text.AsFailure();
  if (!scene) Logger::Error(scene.Error());
  // After a failure the project is null, and Open then shows its message and leaves.
  OnLoadData(loadFilename, scene ? ProjectFile_V0::ConvertGameSaveManagerToPMOK(*scene, "", "") : nullptr);
}

void EditorManager::LeaveWithMessage(const std::string& message) {
  // Ends the wait for loading, so that the panel goes; the viewer itself is left only when the
  // user presses OK.
  loadingData = false;
  auto leave = [self = Ref(*this)] {
    if (self) self->ExitEditor();
  };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("OK", leave)});
}

// The objects of an earlier project; each kind has a parent of its own.
void EditorManager::ClearWorld() {
  model_->ClearData();
  // The holders stay for the next project; only what is in them goes.
  for (SceneObject* holder : TheWorld->Children()) {
    for (SceneObject* object : holder->Children()) Destroy(*object);
  }
}

Routine EditorManager::MakeObjects(std::string projectId, PMOKDataPtr project) {
  GameSaveManagerPtr oldScene = OldProjects::SceneOf(*project);
  // Changes the scene inside the project itself, so it has to come before LoadData reads that
  // project.
  if (oldScene) OldProjects::Prepare(*oldScene);
  if (objects_) objects_->showsMissingObjects = bool(oldScene);
  ShowSurroundings(*project);
  Answer<bool> isDone;
  // The loader reports through a callback; the answer turns it into something this routine can
  // wait for.
  ViewerProjectLoader::Instance()->LoadData(projectId, false, project,
                                            [finish = isDone.OnFinished()] { finish(true); });
  co_await isDone.Wait();
  // Only now do the objects exist that get their materials and annotations here.
  if (oldScene) co_await OldProjects::Furnish(oldScene, projectId);
}

void EditorManager::ShowSurroundings(const PMOKDataPtr::element_type& project) {
  GameSaveManagerPtr oldScene = OldProjects::SceneOf(project);
  hasFixedSurroundings_ = bool(oldScene);
  if (oldScene) return OldProjects::ShowSurroundings(*oldScene, landscapeManager_.Get(), skydome_.Get());
  // Newer projects use the sky events instead of the dome. Missing settings give the gradient,
  // just as skyDome does; only settings with skyDome off give the plain colour.
  if (skydome_) skydome_->SetActive(false);
  if (!project.sceneSettings || project.sceneSettings->skyDome) {
    Raise(BuildModeEvents::SetSkyGradientEvent());
  } else {
    Raise(BuildModeEvents::SetSkyPlainEvent(project.sceneSettings->cameraBackgroudColor));
  }
}

// --- Showing

void EditorManager::OnModeSwitchTriggered(const CameraEvents::ChangeViewModeEvent& event) {
  // Undoes the scale of zero that Open gives the world while AR has no place for it.
  if (event.ViewMode == int(ARSwitch::State::ThreeD)) TheWorld->SetLocalScale(Vec3(1));
  // Once true it stays true through later switches, so going back to AR doesn't hide the world
  // again.
  isVisible_ = isVisible_ || GameStatic::CurrentOpenMode != OpenMode::AR;
}

Routine EditorManager::WaitUntilVisible() {
  if (GameStatic::CurrentOpenMode == OpenMode::AR) {
    // There is no time limit: this ends when an object is placed in AR, or when a mode switch
    // finds that the open mode is no longer AR.
    co_await Until([this] { return isVisible_; });
  } else {
    co_await Seconds(0.5);
  }
}

// At once: the loading panel goes now, and there was nothing before it to change from. The program finds the
// objects in their places, and hears of the scene when it has started.
void EditorManager::ShowFirstScene(const std::string& projectId) {
  if (interactionMachine_) interactionMachine_->LoadProgram(projectId);
  // A project without scenes skips this step, but its program is still started and its view set.
  if (auto first = model_->GetFirstScene(projectId)) model_->SetCurrentScene(first, true);
  if (interactionMachine_) interactionMachine_->StartProgram(projectId);
  // Comes after the scene is set, because BoxesOfThings measures the shown objects only while the
  // first scene is the current one.
  StartRoutine(ShowWhole(projectId));
}

// In AR the 3D view rests, the world lies somewhere in the room, and notes have other sizes.
Routine EditorManager::ShowWhole(std::string projectId) {
  Ref<GesturesManager> view = GetApp().FindComponent<GesturesManager>(true);
  // Waits as long as the view rests, and also ends when the view is gone.
  co_await Until([view] { return !view || view->IsActiveAndEnabled(); });
  // Looked up after the wait, which may be long enough for the project to have been cleared.
  auto project = model_->GetProjectScene(projectId);
  if (view && project) view->ShowWhole(BoxesOfThings(*TheWorld, *project));
}

void EditorManager::ShowPreviewAsset() {
  std::string preview = GetApp().Service<Preferences>().GetText(previewKey);
  if (!preview.empty()) StartRoutine(LoadPreviewAsset(preview));
}

// The id is taken by value, as the routine goes on after the caller's string is gone.
Routine EditorManager::LoadPreviewAsset(std::string itemId) {
  co_await Seconds(2);
  Raise(ProjectEvents::OpenLoadingPopup());
  Raise(ProjectEvents::PlacingObjectProgress(NameUtility::ExtractMokObjectName(itemId), -1, -1));
  // The key is deleted only once the object is shown or has failed, so a viewer left earlier tries
  // again next time. It uses this directly: callers must test self first.
  auto finish = [this] {
    GetApp().Service<Preferences>().Delete(previewKey);
    Raise(ProjectEvents::CloseLoadingPopup());
  };
  auto show = [self = Ref(*this), finish](const LoadedCustomObject& loaded) {
    if (!self) return;
    SceneObject& object = Instantiate(*loaded.sceneObjectData, self->creationHolder.Get());
    object.SetLocalScale(Vec3(2));
    object.SetActive(true);
    finish();
  };
  auto fail = [self = Ref(*this), finish](const std::string& message) {
    Logger::Error(message);
    if (self) finish();
  };
  auto progress = [self = Ref(*this)](float share) {
    if (self && self->loadingFill) self->loadingFill->fillAmount = share;
  };
  customCompLoader_->OpenMokFromId(itemId, show, fail, progress);
}

// --- Leaving

void EditorManager::ExitEditor() {
  // Gives up the service's hold on the material bundle. OldProjects::Furnish initializes it anew
  // before each use.
  GetApp().Service<MaterialManager>().matBundle = nullptr;
  GetApp().LoadScene(AppScenes::Home);
}

void EditorManager::WaitAndExitGame(std::function<void()> onFinish) {
  After(1, [this, onFinish] {
    ExitEditor();
    // Called when the home screen has already been asked for; may be empty.
    if (onFinish) onFinish();
  });
}

void EditorManager::ScreenShot() {
  constexpr int size = 256;
  Camera* camera = Camera::Main(GetApp());
  // With no main camera or no graphics device, no file is written and an earlier picture stays.
  if (!camera || !GetApp().Service<Graphics>().Device()) return;
  Picture picture = GetApp().Service<Photographer>().Draw(*camera, size, size);

  const std::string& id = CurrentProject().ID;
  // Projects without an id share the name "temp".
  auto path = Locations::Instance().Screenshot(id.empty() ? "temp" : id);
  auto written = path ? Files::Write(*path, EncodeJpeg(picture, 100)) : path.AsFailure();
  if (!written) Logger::Error(written.Error());
}

}  // namespace Mokura::Viewer
