/*
 * Opens a project: finds its file, has its dependencies downloaded and raises OpenProject.
 * LoadProject starts one routine, kept in opening_, and the routines hand over to each other. The
 * project's record decides between a classic project and a project file; the file is sought on the
 * main storage, then on the older one, then as a classic project. Where the servers give nothing,
 * a copy on the device is opened. Other endings show a panel. The routines share projectID, which
 * has to stay the same while one runs.
 */
#include "backend/loading/ProjectDownloader.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/loading/IMarkerTarget.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "core/events/WebviewEvents.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"

using Mokura::Widget::PopupButton;
using Mokura::Widget::WidgetProxy;
using Qvx::Events::EventManager;

namespace {

constexpr const char* scannerScene = "ARMarkerScan";

HttpCall Get(const Result<std::string>& address) {
  // An address that couldn't be made is logged and asked for as empty text, so callers have only a
  // reply to deal with.
  if (!address) Logger::Error(address.Error());
  return HttpCall(HttpRequest(address.ValueOr("")));
}

// The storage refuses files that were not made readable yet: with status 403, or with an ordinary page.
bool IsDenied(const HttpResponse& reply) {
  std::string_view text = reply.Text();
  // Zip files begin with "PK"; such a body is taken as the file, even if its bytes happen to
  // contain one of the words. A 404 isn't a denial, so it leads to the classic project and not to
  // a request for access.
  bool hasText = (reply.Ok() || reply.status == 403) && !text.starts_with("PK");
  return hasText && (text.find("AccessDenied") != text.npos || text.find("Forbidden") != text.npos);
}

}  // namespace

void ProjectDownloader::SetActive(const Ref<SceneObject>& object, bool isActive) {
  if (object) object->SetActive(isActive);
}

void ProjectDownloader::OnComponentCreated() {
  EventManager::Instance().AddListener(*this, &ProjectDownloader::OpenProjectLoadTriggered);
}

bool ProjectDownloader::IsInScanner() const { return GetApp().ActiveScene().Name() == scannerScene; }

// The scanner loads its projects itself, one for each marker.
bool ProjectDownloader::LeadsToScanner() const {
  // False inside the scanner, or its own projects would be reported as open without being loaded.
  return GameStatic::NextScene == scannerScene && !IsInScanner();
}

void ProjectDownloader::OpenProjectLoadTriggered(const ProjectEvents::LoadProject& e) {
  LoadProject(e.projectID);
}

void ProjectDownloader::LoadProject(const std::string& id) {
  // Ends an opening that may still be running; two at once would share projectID and the panels.
  opening_.Stop();
  auto& games = Backend::Instance().GameDataModule;
  RoomDBPtr room = games ? games->CurrentRoom() : nullptr;
  // With an empty id and no current room, projectID stays as it was.
  if (!id.empty()) {
    projectID = Locations::WithoutQuery(id);
  } else if (room && !room->ID.empty()) {
    projectID = Locations::WithoutQuery(room->ID);
  }

  // Each reload comes through here again, and a second subscription would make one click start two
  // openings.
  if (!*initialized_) {
    initialized_ = true;
    if (reloadBtn) reloadBtn->Clicked.Subscribe(*this, [this] { LoadProject(projectID); });
    if (viewProjectButton) viewProjectButton->Clicked.Subscribe(*this, [this] { ViewProjectFunction(); });
  }
  for (auto& panel : {velkProjectPanel, panelLoader, connectionErrorPanel}) SetActive(panel, false);
  SetActive(initialProgress, true);
  opening_ = StartRoutine(LeadsToScanner() ? OpenProject() : GetTypeProject());
}

void ProjectDownloader::ViewProjectFunction() {
  // Both are set before the reload because the routines read them: "CreationViewerAR" lets
  // ReadProjectData go on with a mode it would refuse, and isViewMode then lets the project
  // through CheckScripts.
  GameStatic::isViewMode = true;
  GameStatic::NextScene = "CreationViewerAR";
  LoadProject(projectID);
}

// --- The project's file

Routine ProjectDownloader::GetTypeProject() {
  Answer<RoomDBPtr> record;
  Backend::Instance().GetOnlineDBrooms(projectID, true, record.OnFinished(), record.OnError());
  // Waits until one of the two callbacks has answered; `*record` is then the record or a failure.
  co_await record.Wait();
  if (*record) {
    co_await ReadProjectData((**record)->BuildMode, (**record)->HostID);
  } else {
    co_await CheckLocalDataProject();
  }
}

// The texts are taken by value: a coroutine keeps its own copies across a co_await, while a
// reference could outlast the caller's string.
Routine ProjectDownloader::ReadProjectData(std::string buildMode, std::string hostID) {
  bool isForViewing = GameStatic::NextScene == "CreationViewer" ||
                      GameStatic::NextScene == "CreationViewerAR" || IsInScanner();
  // A record without a mode counts as classic. Simple projects go on for every next scene, other
  // modes only where the project is just looked at.
  if (buildMode.empty() || buildMode == RoomDB::CLASSIC_MODE_ID) {
    co_await LoadClassicProject(hostID, true);
  } else if (buildMode == RoomDB::SIMPLE_MODE_ID || isForViewing) {
    co_await LoadPMOKDataOnline(hostID);
  } else {
    ShowEnd(velkProjectPanel);
  }
}

Routine ProjectDownloader::LoadPMOKDataOnline(std::string hostID) {
  using Server = Locations::StorageServer;
  HttpResponse reply =
      co_await Get(Backend::Instance().Where().ProjectFileAddress(Server::Main, hostID, projectID));
  // Every kind of failure here, denial included, leads to the older storage.
  if (reply.Ok() && !IsDenied(reply)) {
    co_await LoadDataProject(std::move(reply.body));
  } else {
    co_await LoadSimpleProjectDataOnlineDO(hostID, 0);
  }
}

Routine ProjectDownloader::LoadSimpleProjectDataOnlineDO(std::string hostID, int iteration) {
  using Server = Locations::StorageServer;
  HttpResponse reply =
      co_await Get(Backend::Instance().Where().ProjectFileAddress(Server::Older, hostID, projectID));
  if (!IsDenied(reply)) {
    if (reply.Ok()) {
      co_await LoadDataProject(std::move(reply.body));
    } else {
      co_await LoadClassicProject(hostID, false);
    }
    co_return;
  }

  // The cloud functions can make the file readable; one more try then.
  bool wasAsked = false;
  // Only the first round asks for access. A second denial comes with iteration 1, leaves wasAsked
  // false and ends at the local copy, so the older storage is asked twice at most.
  if (iteration == 0) {
    std::string name = hostID + "/" + projectID + "/" + projectID + ".pmok";
    auto request =
        HttpRequest::PostForm(GameStatic::backendFunctionsUrl + "/v2/download", {{"filename", name}});
    request.timeLimit = 5 * 60;
    HttpResponse asked = co_await HttpCall(request);
    // An HTTP error counts as asked too, since the server did answer; without an answer there is
    // no second try.
    wasAsked = asked.Ok() || asked.outcome == HttpOutcome::HttpError;
  }
  if (wasAsked) {
    co_await LoadSimpleProjectDataOnlineDO(hostID, iteration + 1);
  } else {
    co_await CheckLocalDataProject();
  }
}

// Also where the file of a newer project may be found in the end; Backend stores it.
Routine ProjectDownloader::LoadClassicProject(std::string hostID, bool isEditable) {
  Answer<PMOKDataPtr> project;
  co_await Backend::Instance().GetClassicProjectData(projectID, hostID, project.OnFinished(),
                                                     project.OnError());
  if (!*project) {
    Logger::Warning("OnErrorGetProjectData: " + (*project).Error());
    co_await CheckLocalDataProject();
  } else if (isEditable) {
    co_await downloadListObject(**project);
  } else {
    co_await CheckScripts(**project);
  }
}

// Only a file that can be read takes the place of the one that is here.
Routine ProjectDownloader::LoadDataProject(Bytes file) {
  auto project = PmokLoader::Read(file);
  // `stored` carries the failure of reading or of writing, whichever came first, so one message
  // covers both.
  auto stored = project ? Files::Write(*Backend::Instance().Where().ProjectFile(projectID), file)
                        : Result<void>(project.AsFailure());
  if (stored) {
    co_await CheckScripts(*project);
  } else {
    ShowLoadError(stored.Error());
  }
}

Routine ProjectDownloader::CheckScripts(PMOKDataPtr project) {
  // Viewing is allowed for every project; a project that can't be edited is held back only when it
  // would be opened for editing.
  if (GameStatic::isViewMode || IsInScanner() || project->CanBeEdited()) {
    co_await downloadListObject(project);
  } else {
    ShowEnd(velkProjectPanel);
  }
}

// --- Its end

Routine ProjectDownloader::OpenProject() {
  // The event comes after 0.5 + 0.5 = 1 second in all, and until then a new LoadProject can still
  // stop this opening.
  co_await Seconds(0.5);
  Logger::Info("OpenProject");
  co_await Seconds(0.5);
  EventManager::Instance().Raise(ProjectEvents::OpenProject(projectID));
}

Routine ProjectDownloader::CheckLocalDataProject() {
  auto path = Backend::Instance().Where().ProjectFile(projectID);
  // Opens the stored file as it is: nothing it names is downloaded on this path.
  if (path && Files::Exists(*path)) {
    co_await OpenProject();
    co_return;
  }
  Logger::Warning("file not exist " + projectID);
  // Without this panel the failure ends with the warning, and no popup appears.
  if (!connectionErrorPanel) co_return;
  SetActive(initialProgress, false);
  // The popup may be answered after this object is gone; the Ref is empty then and nothing
  // happens.
  auto leave = [self = Ref(*this)] {
    if (self) self->LeaveFailedProject();
  };
  WidgetProxy::Root().ShowPopup("Project failed to open or project does not exists",
                                {PopupButton("OK", leave)});
}

void ProjectDownloader::LeaveFailedProject() {
  if (!IsInScanner()) {
    ShowEnd(connectionErrorPanel);  // for when there is no web page to go back to
    return EventManager::Instance().Raise(WebviewEvent::ShowWebViewEvent());
  }
  // In the scanner the downloader is on a child of the marker's object, and the parent's name
  // tells which marker to switch off.
  SceneObject* marker = Owner().Parent();
  if (marker && marker->GetComponent<IMarkerTarget>()) {
    EventManager::Instance().Raise(ScanAREvent::DeactivateMarkerEvent(marker->Name()));
  }
}

void ProjectDownloader::ShowLoadError(const std::string& message) {
  Logger::Error("Project " + projectID + ": " + message);
  ShowEnd(connectionErrorPanel);
  // Held by a Ref for the same reason as in CheckLocalDataProject. The reload starts again from
  // the record.
  auto reload = [self = Ref(*this)] {
    if (self) self->LoadProject(self->projectID);
  };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("Reload", reload)});
}

// From here the user goes on, or back.
void ProjectDownloader::ShowEnd(const Ref<SceneObject>& panel) {
  SetActive(initialProgress, false);
  SetActive(panel, true);
  // Makes the back button of the loading scene appear, so the user isn't left on the panel without
  // a way out.
  EventManager::Instance().Raise(ProjectEvents::ShowCloseButton());
}
