/*
 * Takes a project from its id to a file that can be opened, and reports on the panels how that
 * goes. LoadProject stops a running opening and starts Open, which asks for the record, fetches
 * the file, checks whether it may be opened, fetches the dependencies and raises OpenProject. The
 * steps share projectID and write their results into locals of Open, so each is awaited before the
 * next one reads them. If a copy is on the device, a fetch that fails falls back to it; otherwise
 * a popup or a panel ends the opening.
 */
#include "loading/ProjectDownloader.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/loading/IMarkerTarget.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "core/events/WebviewEvents.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "core/state/RequestProject.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

constexpr const char* scannerScene = AppScenes::Scanner;

HttpCall Get(const std::string& address, bool hasCopy) {
  HttpRequest request = FromApp(address);
  App::Current().Service<Patience>().Limit(request, hasCopy);
  return HttpCall(std::move(request));
}

// The storage refuses files that were not made readable yet: with status 403, or with an ordinary page.
bool IsDenied(const HttpResponse& reply) {
  std::string_view text = reply.Text();
  // A zip archive begins with "PK" and isn't searched, so a project that merely contains the word
  // "Forbidden" isn't taken for a refusal.
  bool hasText = (reply.Ok() || reply.status == 403) && !text.starts_with("PK");
  return hasText && (text.find("AccessDenied") != text.npos || text.find("Forbidden") != text.npos);
}
bool IsDelivered(const HttpResponse& reply) { return reply.Ok() && !IsDenied(reply); }
bool IsSilent(const HttpResponse& reply) { return reply.outcome == HttpOutcome::TimedOut; }

// A record without a BuildMode counts as classic too.
bool IsClassic(const RoomDB& record) {
  return record.BuildMode.empty() || record.BuildMode == RoomDB::CLASSIC_MODE_ID;
}

Failure CannotKeep(const Failure& reason) {
  return Failure{ExplainUnwritten("The project can't be stored on this device.", reason)};
}

// Only a file that can be read takes the place of the one that is here, and none that was saved meanwhile:
// then there is null, as for all that is opened from the device.
Result<PmokLoader::PMOKDataPtr> ReadAndKeep(const Bytes& file, StoredProject place,
                                            const std::string& knownVersion) {
  auto project = PmokLoader::Read(file);
  if (!project) return Failure{ExplainUnreadable(project.Error())};
  auto kept = place.Write({.file = file}, knownVersion);
  if (kept) return project;
  if (kept.Is(Cause::ChangedByOther)) return Result<PmokLoader::PMOKDataPtr>(nullptr);
  return CannotKeep(kept.AsFailure());
}

// The cloud functions can do that.
HttpRequest MakeReadable(const std::string& hostID, const std::string& id, bool hasCopy) {
  // With the host "h1" and the id "p7" this gives "h1/p7/p7.pmok".
  std::string name = hostID + "/" + id + "/" + id + ".pmok";
  auto request =
      HttpRequest::PostForm(GameStatic::backendFunctionsUrl + "/v2/download", {{"filename", name}});
  request.timeLimit = 5 * 60;
  App::Current().Service<Patience>().Limit(request, hasCopy);
  return FromApp(request);
}

}  // namespace

void ProjectDownloader::SetActive(const Ref<SceneObject>& object, bool isActive) {
  if (object) object->SetActive(isActive);
}

void ProjectDownloader::OnComponentCreated() { Listen(*this, &ProjectDownloader::OpenProjectLoadTriggered); }

bool ProjectDownloader::HasFile() const { return StoredProject(projectID).HasFile(); }

bool ProjectDownloader::IsInScanner() const { return GetApp().ActiveScene().Name() == scannerScene; }

// The scanner loads its projects itself, one for each marker.
bool ProjectDownloader::LeadsToScanner() const {
  return GameStatic::NextScene == scannerScene && !IsInScanner();
}

void ProjectDownloader::OpenProjectLoadTriggered(const ProjectEvents::LoadProject& e) {
  LoadProject(e.projectID);
}

void ProjectDownloader::LoadProject(const std::string& id) {
  // The running opening reads projectID and switches the panels, so it has to stop before either
  // is changed here.
  opening_.Stop();
  message_->End();
  GetApp().Service<Patience>().Renew();
  std::string wanted = id.empty() ? CurrentProject().ID : id;
  // If neither the call nor the current project gives an id, projectID keeps its former value.
  if (!wanted.empty()) projectID = StoredProject::Find(Locations::WithoutQuery(wanted)).Id();

  // The builder of the scene sets the buttons only after it has added this component, so they are
  // subscribed here and not at creation. The flag keeps later calls from subscribing again, which
  // would start several openings with one click.
  if (!*initialized_) {
    initialized_ = true;
    if (reloadBtn) reloadBtn->Clicked.Subscribe(*this, [this] { LoadProject(projectID); });
    if (viewProjectButton) viewProjectButton->Clicked.Subscribe(*this, [this] { ViewProjectFunction(); });
  }
  for (auto& panel : {velkProjectPanel, panelLoader, connectionErrorPanel}) SetActive(panel, false);
  SetActive(initialProgress, true);
  opening_ = StartRoutine(Open());
}

void ProjectDownloader::ViewProjectFunction() {
  RequestProject({.previousScene = ""});
  LoadProject(projectID);
}

Routine ProjectDownloader::Open() {
  if (LeadsToScanner()) {
    co_await GoOn();
    co_return;
  }
  // Read before the first wait. If the copy has version A here and is saved as B during the
  // download, the write that expects A is refused, and the copy with version B is opened.
  std::string versionHere = StoredProject(projectID).Version();
  RoomDBPtr record;  // the servers'; null: the device's copy is opened
  co_await FetchRecord(&record);
  if (record && !CanShow(*record)) co_return ShowEnd(velkProjectPanel);
  // There are three outcomes: a failure, a new project, or null when nothing new was taken and the
  // device's copy has to serve.
  Result<PMOKDataPtr> project = PMOKDataPtr();  // null: the same
  if (record) co_await FetchFile(record, versionHere, &project);

  bool isFetched = project && *project;
  // A failed fetch ends the opening only if there is no file on the device. Then a failure is
  // shown with its own message, while null means that no project was found.
  if (!isFetched && !HasFile()) co_return project ? ShowMissing() : ShowLoadError(project.Error());
  Result<bool> canOpen = CanOpen(isFetched ? *project : nullptr);
  if (!canOpen) co_return ShowLoadError(canOpen.Error());
  if (!*canOpen) co_return ShowEnd(velkProjectPanel);

  // A copy from the device goes on without this step; only a file that was just fetched has its
  // dependencies looked up.
  if (isFetched) co_await FetchDependencies(*project);
  co_await GoOn();
}

// --- Its steps

Routine ProjectDownloader::FetchRecord(RoomDBPtr* found) {
  Backend& backend = Backend::Instance();
  Answer<RoomDBPtr> here, record;
  backend.GetLocalDBroomsData(projectID, here.OnFinished(), here.OnError());
  // The answer is read without a wait, so it has to come during the call above. On an error, a new
  // record with just the id takes its place.
  RoomDBPtr known = (*here).ValueOr(std::make_shared<RoomDB>(projectID));
  // For a project with changes made here the servers aren't asked; the result stays null, and Open
  // uses the device's copy.
  if (!StoredProject(projectID).IsChangedHere()) {
    backend.GetOnlineDBrooms(projectID, true, record.OnFinished(), record.OnError());
    co_await record.Wait();
  }
  *found = (*record).ValueOr(nullptr);
  MakeCurrent(*found ? *found : known);
}

void ProjectDownloader::MakeCurrent(const RoomDBPtr& record) {
  auto& games = Backend::Instance().GameDataModule;
  if (!games || IsInScanner()) return;  // which shows many projects
  record->ID = projectID;               // the files go by it
  games->SetCurrentRoom(record);
}

// What other editors have made is only for viewing.
bool ProjectDownloader::CanShow(const RoomDB& record) const {
  return IsClassic(record) || record.BuildMode == RoomDB::SIMPLE_MODE_ID ||
         GameStatic::NextScene == "CreationViewer" || GameStatic::NextScene == AppScenes::Viewer ||
         IsInScanner();
}

Routine ProjectDownloader::FetchFile(RoomDBPtr record, std::string versionHere,
                                     Result<PMOKDataPtr>* project) {
  if (!IsClassic(*record)) {
    HttpResponse reply;
    co_await AskStorage(record->HostID, &reply);
    // A delivered reply settles the matter: if its file can't be read or stored, the failure goes
    // to Open and the classic way below isn't tried.
    if (IsDelivered(reply)) {
      // The lambda owns the bytes, the place and the version, so the work in the background
      // touches nothing of this component.
      auto keep = [file = std::move(reply.body), place = StoredProject(projectID), versionHere] {
        return ReadAndKeep(file, place, versionHere);
      };
      *project = co_await InBackground(std::move(keep));
      if (!*project) Logger::Warning("the file of " + projectID + " can't be taken: " + project->Error());
      co_return;
    }
    // The result stays null here, so Open takes the copy or, after a refusal without one, says
    // that the project is missing. Silence without a copy goes on to the classic way.
    if (IsDenied(reply) || (IsSilent(reply) && HasFile())) co_return;
  }
  // Also where the file of a newer project may be found in the end; Backend stores it.
  Answer<PMOKDataPtr> classic;
  co_await Backend::Instance().GetClassicProjectData(projectID, record->HostID, classic.OnFinished(),
                                                     classic.OnError());
  if (!*classic) Logger::Warning("OnErrorGetProjectData: " + (*classic).Error());
  *project = (*classic).ValueOr(nullptr);
  // An answer without an error but still no file on the device means that it wasn't kept, so Open
  // gets a failure in place of the project.
  if (*classic && !HasFile()) *project = CannotKeep({});
}

// Asks the main storage, then the older one, until one delivers; the last reply is what the caller
// sees. If that is a refusal, the cloud functions are asked to make the file readable, and the
// last address is tried once more.
Routine ProjectDownloader::AskStorage(std::string hostID, HttpResponse* reply) {
  using Server = Locations::StorageServer;
  std::string asked;
  for (Server server : {Server::Main, Server::Older}) {
    auto address = Locations::Instance().ProjectFileAddress(server, hostID, projectID);
    if (!address) Logger::Error(address.Error());
    // Both servers may lead to the same address, which is then asked only once.
    if (!address || *address == asked) break;
    asked = *address;
    *reply = co_await Get(asked, HasFile());
    GetApp().Service<Patience>().Note(asked, *reply);
    // With a copy at hand, a timeout is reason enough not to wait for the second server as well.
    if (IsDelivered(*reply) || (IsSilent(*reply) && HasFile())) break;
  }
  if (!IsDenied(*reply)) co_return;
  HttpResponse answer = co_await HttpCall(MakeReadable(hostID, projectID, HasFile()));
  // An error status is still an answer from a server, so the file is asked for again; without any
  // answer the refusal stands.
  bool wasAsked = answer.Ok() || answer.outcome == HttpOutcome::HttpError;
  if (wasAsked) *reply = co_await Get(asked, HasFile());
}

Result<bool> ProjectDownloader::CanOpen(PMOKDataPtr project) const {
  // Viewing needs no right to edit, so the device's copy isn't even read here.
  if (GameStatic::isViewMode || IsInScanner()) return true;
  if (!project) {
    auto copy = StoredProject(projectID).Read();
    if (!copy) return Failure{ExplainUnreadable(copy.Error())};
    project = *copy;
  }
  return project->CanBeEdited();
}

Routine ProjectDownloader::GoOn() {
  // The two pauses add up to one second before OpenProject is raised.
  co_await Seconds(0.5);
  Logger::Info("OpenProject");
  co_await Seconds(0.5);
  Raise(ProjectEvents::OpenProject(projectID));
}

// --- When it ends before

void ProjectDownloader::ShowMissing() {
  Logger::Warning("file not exist " + projectID);
  if (!connectionErrorPanel) return;
  SetActive(initialProgress, false);
  // The popup may be answered when this component is gone, so the action holds a Ref and checks it
  // first.
  auto leave = [self = Ref(*this)] {
    if (self) self->LeaveFailedProject();
  };
  WidgetProxy::Root().ShowPopup("Project failed to open or project does not exists",
                                {PopupButton("OK", leave)});
  message_ = WidgetProxy::Root().OwnPopup();
}

void ProjectDownloader::LeaveFailedProject() {
  if (!IsInScanner()) {
    ShowEnd(connectionErrorPanel);  // for when there is no web page to go back to
    return Raise(WebviewEvent::ShowWebViewEvent());
  }
  // In the scanner the downloader sits below its marker; the marker's name tells the listeners
  // which one to deactivate.
  SceneObject* marker = Owner().Parent();
  if (marker && marker->GetComponent<IMarkerTarget>()) {
    Raise(ScanAREvent::DeactivateMarkerEvent(marker->Name()));
  }
}

void ProjectDownloader::ShowLoadError(const std::string& message) {
  Logger::Error("Project " + projectID + ": " + message);
  ShowEnd(connectionErrorPanel);
  auto reload = [self = Ref(*this)] {
    if (self) self->LoadProject(self->projectID);
  };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("Reload", reload), PopupButton("Close")});
  message_ = WidgetProxy::Root().OwnPopup();
}

// From here the user goes on, or back.
void ProjectDownloader::ShowEnd(const Ref<SceneObject>& panel) {
  SetActive(initialProgress, false);
  SetActive(panel, true);
  Raise(ProjectEvents::ShowCloseButton());
}

}  // namespace Mokura
