/*
 * Opens the current room's project in the editor. The first frame makes the room known, notes the
 * version of its file and asks for the data, which arrives in OnLoadData. From there a file's
 * content goes through the LoadProject routine into the model, while null sets the stored file
 * aside and starts with one new scene. When the file can't be opened here, or another holds it, a
 * message leads back to the home scene.
 */
#include "project/ProjectManager.h"

#include "backend/Backend.h"
#include "backend/projects/ChangeStored.h"
#include "backend/projects/StoredProject.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectEvents.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "project/files/ProjectLoading.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

using ProjectFile_V0::LoadLocalDataGame;
using ProjectFile_V1::LoadProject;

// --- Opening

void ProjectManager::OnFirstFrame() {
  SceneObjectCreationExtension::ClearCreationInstances();
  auto module = Backend::Instance().GameDataModule;
  if (!module) return Logger::Error("Backend instance is null || GameDataModule is null");
  // Subscribed before LoadRoomBuildData is called, so that the data finds a listener even if it
  // comes at once.
  module->OnLoadBuildData.Subscribe(*this,
                                    [this](auto& roomID, auto data) { OnLoadData(roomID, std::move(data)); });
  auto room = module->CurrentRoom();
  if (!room) return Logger::Error("Current room is null");
  InitializeProject(room->ID, room->HostID, room->UpdatedTime);
  KnowFile();  // before it is read: what another window writes meanwhile is noticed
  module->LoadRoomBuildData();
}

void ProjectManager::OnComponentDestroyed() { SceneObjectCreationExtension::ClearCreationInstances(); }

// Without a current room the device's record is taken; if there is none either, nothing changes
// and no signal is raised. An empty userID keeps the host that the record has, while updatedTime
// is taken over as it is.
void ProjectManager::InitializeProject(const std::string& projectID, const std::string& userID,
                                       const std::string& updatedTime) {
  auto& module = Backend::Instance().GameDataModule;
  if (!module->CurrentRoom()) {
    auto known = StoredProject(projectID).Record();
    if (!known) return;
    module->SetCurrentRoom(*known);
  }
  ChangeCurrentProject([&](RoomDB& project) {
    if (!userID.empty()) project.HostID = userID;
    project.UpdatedTime = updatedTime;
  });
  Logger::Info("roomData " + RoomData().Name);
  OnRoomDataUpdated.Raise();
}

void ProjectManager::OnLoadData(const std::string& roomID, PmokLoader::PMOKDataPtr data) {
  if (!data) {
    HideSpinner();
    // The answer may come after this component is gone, hence the Ref that is checked before use.
    return ChangeStored([place = StoredProject(roomID)]() mutable { return place.SetFileAside(); },
                        [self = Ref(*this)](auto& isFree) {
                          if (self) self->BeginAnew(isFree);
                        });
  }
  // Checked before the model is cleared, so that a refused file leaves it untouched.
  if (auto version = data->CheckVersion(); !version) return LeaveWithMessage(version.Error());
  // Noted before `data` is moved into the routine. CopyPictures needs it later to find the
  // pictures of a file that came from another project.
  origin_ = {.projectId = roomID, .hostId = data->metadata ? data->metadata->hostId : ""};
  Model().ClearScene();
  Model().ThumbnailManager().EvaluateUnusedThumbnails();
  // A file without scenes gets one first, so that there is a first scene to make current. The
  // event comes last, when the project can be used.
  auto onFinish = [this, roomID] {
    SceneProjectDataManager& model = Model();
    if (model.GetSceneCount(roomID) == 0) model.AddNewScene(roomID, false);
    model.SetCurrentScene(model.GetFirstScene(roomID), false);
    Raise(BuildModeEvents::FinishLoadProjectEvent(roomID));
  };
  StartRoutine(LoadProject(roomID, true, GetLoadGameSettings(), std::move(data), onFinish));
}

void ProjectManager::LoadData(PmokLoader::PMOKDataPtr data) {
  // Read before `data` is moved on. A file without metadata gives an empty id.
  std::string projectId = data->metadata ? data->metadata->projectId : "";
  OnLoadData(projectId, std::move(data));
}

void ProjectManager::BeginAnew(const Result<void>& isFree) {
  if (isFree.Is(Cause::HeldByOther)) return LeaveWithMessage(isFree.Error());
  if (!isFree) return Logger::Error(isFree.Error());  // who has read the file offers to load it again
  // The noted version belongs to the file that was just set aside. Left as it was, the first
  // saving would take that file's absence for a change by another window.
  knownVersion_.clear();
  InitializeEmptyRoom();
}

void ProjectManager::InitializeEmptyRoom() {
  if (RoomData().ID.empty()) return;
  Model().AddNewScene(RoomData().ID, false);
  Model().CaptureCurrentSceneThumbnail();
  Raise(ProjectEvents::CloseLoadingPopup());
}

bool ProjectManager::IsOpen() const {
  auto project = Model().GetProjectScene();
  return project && project->CurrentScene();
}

// Nothing is open then, so nothing can be saved over the file.
void ProjectManager::LeaveWithMessage(const std::string& message) {
  HideSpinner();
  // Home is loaded when the user presses OK, and not if this component is gone by then.
  auto leave = [self = Ref(*this)] {
    if (self) self->GetApp().LoadScene(AppScenes::Home);
  };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("OK", leave)});
}

void ProjectManager::HideSpinner() {
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) popups->HideSpinner();
}

// The path is passed by value, because the routine goes on after the caller's string may be gone.
// A file that can't be read is logged, and the open project stays as it is.
Routine ProjectManager::IELoadLocalData(std::string path) {
  auto read = [path] { return ReadProjectFile(path); };
  Result<PmokLoader::PMOKDataPtr> project = co_await InBackground(read);
  if (!project) {
    Logger::Error("file " + path + " error to load: " + project.Error());
    co_return;
  }
  auto& scenes = (*project)->sceneList.scenes;
  if (!scenes.empty()) co_await LoadLocalDataGame(GetLoadGameSettings(), scenes.front()->data);
}

}  // namespace Mokura
