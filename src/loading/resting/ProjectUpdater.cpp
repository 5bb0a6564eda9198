/*
 * Compares the record of a shown project with the one on the servers and stores a newer version on
 * the device. UpdateProjectData keeps its arguments and starts Run, which waits for FindNewVersion
 * and, if that has set newVersion_, for Offer; Offer asks the user if wanted and then runs Update.
 * The owner's callback comes last, after the new file is stored.
 */
#include "loading/resting/ProjectUpdater.h"

#include "backend/Answer.h"
#include "backend/Callbacks.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "core/utilities/RecordTime.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

constexpr double rest = 5;  // seconds, so that the user sees the project first

// Records of the first versions have no time that can be read.
std::time_t TimeOfCopy(const RoomDB& record) {
  // An empty time gives 0 and an unreadable one gives 2019-01-01, so a server's record from 2020
  // is newer than both.
  return record.UpdatedTime.empty()
             ? 0
             : ReadRecordTime(record.UpdatedTime).value_or(*ReadRecordTime("2019-01-01"));
}

bool IsNewer(const RoomDB& onServer, const RoomDB& copy) {
  auto time = ReadRecordTime(onServer.UpdatedTime);
  // An unreadable time on the server, or an equal one, doesn't count as newer.
  return time && *time > TimeOfCopy(copy);
}

auto StoreInBackground(const RoomDB& record, PmokLoader::PMOKDataPtr project) {
  StoredProject place(record.ID);
  // The version is taken before the work goes to the background, so a save in the meantime makes
  // the write fail instead of being overwritten.
  return InBackground([record, project, place, known = place.Version()]() mutable -> Result<void> {
    auto file = PmokLoader::EncodePmok(project->pmokversion, *project);
    auto written = file ? place.Write({record, *file}, known) : file.AsFailure();
    return written ? Result<void>() : written.AsFailure();
  });
}

void RemoveUsersObjects(AppScene& scene) {
  // The objects are collected first, so that destroying them can't disturb the walk through the
  // scene's roots.
  std::vector<SceneObject*> found;
  for (SceneObject* root : scene.Roots()) {
    if (root->Name().find("mokf-") != std::string::npos) found.push_back(root);
  }
  for (SceneObject* object : found) Destroy(*object);
}

}  // namespace

void ProjectUpdater::OnFirstFrame() { Listen(*this, &ProjectUpdater::OnPlaceObjectFinished); }

void ProjectUpdater::OnPlaceObjectFinished(const ProjectEvents::PlacingObjectFinished& event) {
  if (event.Progress >= 1) isPlaced_ = true;
}

void ProjectUpdater::UpdateProjectData(std::string projectID, std::function<void()> actionToUpdate,
                                       bool showPopUpUpdate) {
  projectID_ = std::move(projectID);
  actionToUpdate_ = std::move(actionToUpdate);
  showPopUpUpdate_ = showPopUpUpdate;
  StartRoutine(Run());
}

Routine ProjectUpdater::Run() {
  // Projects whose id contains "local_" aren't looked up on the servers.
  if (projectID_.find("local_") == projectID_.npos) {
    co_await EndOfFrame();
    if (!StoredProject(projectID_).Record()) co_return;
    co_await FindNewVersion();
    if (newVersion_) co_await Offer();
  }
  co_await Seconds(rest);
  Destroy(Owner());
}

Routine ProjectUpdater::FindNewVersion() {
  Answer<RoomDBPtr> copy, onServer;
  Backend::Instance().GetLocalDBroomsData(projectID_, copy.OnFinished(), copy.OnError());
  Backend::Instance().GetOnlineDBrooms(projectID_, false, onServer.OnFinished(), onServer.OnError());
  co_await onServer.Wait();
  // Without a readable record of the copy, its time counts as 0, and any later time on the server
  // is newer.
  RoomDB known = *copy ? ***copy : RoomDB();
  if (!*onServer || !IsNewer(***onServer, known)) co_return;
  newVersion_ = **onServer;
  newVersion_->ID = projectID_;
  // The host known here wins over the server's, because Update asks for the file with this HostID
  // and stores it in the record.
  if (!known.HostID.empty()) newVersion_->HostID = known.HostID;
}

Routine ProjectUpdater::Offer() {
  // The flag remembers an event that came before this wait, so the question isn't held up when the
  // objects already stand there.
  if (showPopUpUpdate_) co_await Until([this] { return isPlaced_; });
  co_await Seconds(rest);
  if (!showPopUpUpdate_) {
    co_await Update();
    co_return;
  }
  PopupButton update("Go ahead"), keep("Open this one instead", {0.87f, 0, 0.22f}, Color::White);
  WidgetProxy::Root().ShowPopup("There’s a newer version on the cloud storage. Want to open?",
                                {update, keep});
  co_await Until([update, keep] { return update.Clicked() || keep.Clicked(); });
  if (keep.Clicked()) co_return;
  WidgetProxy::Root().ShowSpinner(0, 0, "", false);
  co_await Update();
  WidgetProxy::Root().HideSpinner();
}

Routine ProjectUpdater::Update() {
  Answer<PmokLoader::PMOKDataPtr> project;
  Backend::Instance().GetProjectData(projectID_, newVersion_->HostID, true, project.OnFinished(),
                                     project.OnError());
  co_await project.Wait();
  Result<void> stored = Failure{"it didn't arrive"};
  // An answer without a project leaves the failure from above in place, and nothing is written.
  if (*project && **project) stored = co_await StoreInBackground(*newVersion_, **project);
  if (!stored) {
    Logger::Error("The new version of project " + projectID_ + ": " + stored.Error());
    co_return;
  }
  // The old objects go only after the new version is stored; after a failure the shown project
  // stays as it was.
  if (showPopUpUpdate_) RemoveUsersObjects(GetApp().ActiveScene());
  Call(actionToUpdate_);
}

}  // namespace Mokura
