/*
 * Reads projects' records from the server and changes those stored on the device. A reply is
 * checked for the server's ways of saying "not found" and then laid over the record the device
 * has, so members it lacks survive. Changes to stored projects go through ChangeStored, which gets
 * the work and a function that hears of the result; the open project is brought into line there,
 * after the change has succeeded. Results reach callers through callbacks, mostly after the method
 * has returned, so the lambdas hold copies of what they need.
 */
#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/projects/ChangeStored.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

constexpr double recordSeconds = 15;  // how long the server may take for a project's record

// The server may answer for a missing project with status 200 and {"details": "... not found"}.
bool IsNotFound(std::string_view reply) {
  // The words alone don't decide: a real project may contain both in its texts, but it has an ID.
  // The quick search comes first and spares parsing for most replies.
  return reply.find("details") != reply.npos && reply.find("not found") != reply.npos &&
         !Json::Parse(reply).ValueOr({}).Has("ID");
}

// What the reply doesn't say stays as the device knows it.
Result<RoomDBPtr> ReadServerRecord(std::string_view reply, const std::string& projectId) {
  if (reply.empty() || IsNotFound(reply)) return Failure{"dbroom data null"};
  Json members = Json::Parse(reply).ValueOr({});
  bool isRecord = members.Has("ID") || members.Has("Name") || members.Has("HostID");
  // An object needs at least one of the three members. Without this check a message such as
  // {"error": "..."} would pass as a record, filled with what the device knows.
  if (members.IsObject() && !isRecord) return Failure{"no record of a project"};

  // Reading into the stored record is what keeps the members that the reply leaves out. A project
  // unknown to the device starts from an empty record.
  RoomDBPtr record = StoredProject(projectId).Record().ValueOr(std::make_shared<RoomDB>());
  if (auto read = ReadJson(reply, *record); !read) return read.AsFailure();
  // Later steps find a project by its ID and choose by its BuildMode, so neither may stay empty.
  if (record->ID.empty()) record->ID = projectId;
  if (record->BuildMode.empty()) record->BuildMode = RoomDB::STUDIO_SIMPLE_MODE_ID;
  const Json* configuration = members.Find("viewer_config");
  // The server may send the configuration as nested JSON under this other name. It is stored as
  // text, and gives way to a ViewerConfig text in the same reply if that isn't empty.
  if (configuration && members["ViewerConfig"].AsText().empty())
    record->ViewerConfig = configuration->Write();
  record->Sync = true;
  return record;
}

}  // namespace

void Backend::GetOnlineDBrooms(const std::string& projectId, bool saveToLocal, OnRoom OnFinished,
                               OnText OnError, bool) {
  auto address = Locations::Instance().ProjectRecordAddress(projectId);
  if (!address) return Call(OnError, address.Error());
  auto finish = [projectId, saveToLocal, OnFinished, OnError](HttpResponse& reply) {
    auto record = ReadServerRecord(reply.Text(), projectId);
    if (!record) {
      Logger::Error("The record of project " + projectId + ": " + record.Error());
      return Call(OnError, record.Error());
    }
    if (saveToLocal) {
      // Holds a copy of the record itself and not of the pointer, so that what the receiver of
      // OnFinished changes in the shared record isn't written along.
      auto write = [project = StoredProject(projectId), record = **record]() mutable {
        return project.WriteRecord(record);
      };
      ChangeStored(write, [](const Result<void>& written) {  // the project opens without it
        if (!written) Logger::Error(written.Error());
      });
    }
    Logger::Info("Project " + (*record)->ID + " of " + (*record)->HostID);
    Call(OnFinished, *record);
  };
  // Failures get one fixed text, while a time-out keeps its own message, so the caller can tell
  // the two apart.
  auto fail = [OnError](const std::string&) { Call(OnError, "dbroom data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  bool canOpenWithout = StoredProject(projectId).HasFile();
  // With the project's file on the device the wait is 3 seconds by default, as it can be opened
  // without the server; otherwise it is 15.
  double limit = canOpenWithout ? GetApp().Service<Patience>().shortSeconds : recordSeconds;
  StartRoutine(GetRequest(FromApp(*address), finish, fail, limit, timeOut));
}

void Backend::GetLocalDBroomsData(const std::string& projectID, OnRoom OnComplete, OnText OnError) {
  auto record = StoredProject(projectID).Record();
  if (!record) return Call(OnError, record.Error());
  Call(OnComplete, *record);
}

void Backend::CheckProjectExist(const std::string& projectId, Done OnProjectExist, Done OnProjectNotExist,
                                bool) {
  auto address = Locations::Instance().ProjectRecordAddress(projectId);
  if (!address) return Call(OnProjectNotExist);
  auto finish = [OnProjectExist, OnProjectNotExist](HttpResponse& reply) {
    Call(reply.body.empty() || IsNotFound(reply.Text()) ? OnProjectNotExist : OnProjectExist);
  };
  // A failed request ends in the same callback as a missing project. So OnProjectNotExist doesn't
  // prove that the server lacks the project: the device may just be offline.
  auto fail = [projectId, OnProjectNotExist](const std::string& message) {
    Logger::Warning("Project " + projectId + " counts as missing: " + message);
    Call(OnProjectNotExist);
  };
  StartRoutine(GetRequest(FromApp(*address), finish, fail));
}

void Backend::GetViewerConfigs(const std::string& projectId,
                               std::function<void(const ViewerConfigs&)> OnFinished, OnText OnError, bool) {
  auto address = Locations::Instance().ProjectRecordAddress(projectId);
  if (!address) return Call(OnError, address.Error());
  auto finish = [OnFinished, OnError](HttpResponse& reply) {
    if (reply.body.empty() || IsNotFound(reply.Text())) return Call(OnError, "configs data null");
    // The configurations are read from the reply to the same request as the project's record, so
    // the same "not found" check has to come first.
    auto configs = FromJson<ViewerConfigs>(reply.Text());
    if (!configs) return Call(OnError, configs.Error());
    Call(OnFinished, *configs);
  };
  auto fail = [OnError](const std::string&) { Call(OnError, "configs data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  StartRoutine(GetRequest(FromApp(*address), finish, fail, recordSeconds, timeOut));
}

void Backend::UpdateLocalProjectName(const std::string& projectID, const std::string& newProjectName,
                                     Done OnSuccess, OnText OnError, std::optional<RoomDB> unsaved) {
  auto project = StoredProject::Find(projectID);
  auto rename = [=]() mutable { return project.Rename(newProjectName, unsaved); };
  // Takes the ID of the project that was found, which may differ from `projectID` if the project
  // has been moved since.
  auto finish = [id = project.Id(), newProjectName, OnSuccess, OnError](const Result<void>& renamed) {
    if (!renamed)
      return Call(OnError, ExplainUnwritten("The new name can't be stored.", renamed.AsFailure()));
    // Compared when the change is done and not before, since the user may have opened another
    // project by then. The name in memory changes after the stored one, so a failed write leaves
    // both as they were.
    if (CurrentProject().ID == id)
      ChangeCurrentProject([&](RoomDB& current) { current.Name = newProjectName; });
    Call(OnSuccess);
  };
  ChangeStored(rename, finish);
}

void Backend::RenameLocalDBroom(const std::string& projectID, const std::string& projectName) {
  Logger::Info("RenameLocalDBroom");
  UpdateLocalProjectName(projectID, projectName, {}, {});
}

void Backend::UpdateProjectID(const std::string& prevProjectID, const std::string& newProjectID,
                              int pmokVersion, Done OnFinished, OnText OnError) {
  Logger::Info("UpdateProjectID");
  auto project = StoredProject::Find(prevProjectID);
  if (project.Id() == newProjectID) {  // another window may have done it
    FollowCurrentProject();
    return Call(OnFinished);
  }
  auto move = [project, newProjectID, pmokVersion]() mutable {
    // The version matters just as zero or not zero; its number isn't passed on.
    return project.MoveTo(newProjectID, pmokVersion != 0);
  };
  // `open` remembers which project was open when the move was ordered. If another one is open when
  // it ends, the moved record must not take its place.
  auto finish = [=, this, open = CurrentProject().ID](const Result<void>& moved) {
    if (!moved) return Call(OnError, ExplainUnwritten("The project can't be stored.", moved.AsFailure()));
    // Read again under the new ID, because the move has changed what is stored.
    auto record = StoredProject(newProjectID).Record();
    if (record && GameDataModule && CurrentProject().ID == open) GameDataModule->SetCurrentRoom(*record);
    Call(OnFinished);
  };
  ChangeStored(move, finish);
}

void Backend::DeleteLocalProject(const std::string& ProjectID) {
  // Success is silent, while a failure is shown to the user directly, as this method has no
  // callback to report it.
  auto tell = [](const Result<void>& deleted) {
    if (deleted) return;
    WidgetProxy::Root().ShowNotice(
        ExplainUnwritten("The project can't be deleted.", deleted.AsFailure(), "Please try again."));
  };
  ChangeStored([project = StoredProject(ProjectID)]() mutable { return project.Delete(); }, tell);
}

}  // namespace Mokura
