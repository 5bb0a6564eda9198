/*
 * Leads to the viewer or the scanner by way of the loading scene, with the target's name left in
 * GameStatic beforehand. A project is made the current room first, either with its full record or
 * with one made from the id alone. The record comes from the device when it is stored there, and
 * from the servers otherwise.
 */
#include "project/MokInterface.h"

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

constexpr const char* viewer = AppScenes::Viewer;

void LoadThenOpen(const std::string& scene) {
  GameStatic::NextScene = scene;
  GameStatic::LoadingType = "liftbox";
  App::Current().LoadSceneAsync(AppScenes::Loading);
}

// The web page comes back when the user presses Ok, not when the popup appears, so the message is
// read first.
void ShowFailure(const std::string& message) {
  auto showPage = [] { Raise(WebviewEvent::ShowWebViewEvent()); };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("Ok", showPage)});
}

// The project's record, from the device or else from the servers, becomes the current one.
void OpenWithRecord(const std::string& projectId, const MokInterface::Done& onFinished,
                    const MokInterface::OnError& onError) {
  // The room is set before the scene change, so that it is current when the viewer starts.
  // onFinished runs once the loading scene is requested and doesn't wait for the viewer.
  auto open = [onFinished](RoomDBPtr room) {
    if (auto& module = Backend::Instance().GameDataModule) module->SetCurrentRoom(std::move(room));
    LoadThenOpen(viewer);
    if (onFinished) onFinished();
  };
  auto fail = [onError](const std::string& message) {
    Logger::Error(message);
    if (onError) onError(message);
    ShowFailure(message);
  };
  auto project = StoredProject::Find(projectId);
  if (auto record = project.Record()) return open(*record);
  Backend::Instance().GetOnlineDBrooms(project.Id(), true, open,
                                       [fail](auto&) { fail("Project does Not Exists"); });
}

}  // namespace

void MokInterface::ViewProject(const std::string& projectId, bool needLoadDbroom, Done OnFinished,
                               MokInterface::OnError OnError) {
  Analytics::Analytics::LogEvent("view_creation", projectId, 1);
  if (needLoadDbroom) return OpenWithRecord(projectId, OnFinished, OnError);

  if (auto& module = Backend::Instance().GameDataModule)
    module->SetCurrentRoom(std::make_shared<RoomDB>(projectId));
  // With onlyAR at 1 the viewer is opened. Otherwise GameStatic::NextScene is handed back to
  // itself, so the scene that was named there before this call stays the target.
  bool isOnlyAR = App::Current().Service<Preferences>().GetInt("onlyAR") == 1;
  LoadThenOpen(isOnlyAR ? viewer : GameStatic::NextScene);
  if (OnFinished) OnFinished();
}

void MokInterface::OpenScanner() { LoadThenOpen(AppScenes::Scanner); }

}  // namespace Mokura
