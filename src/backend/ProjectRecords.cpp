#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

constexpr double recordSeconds = 15;  // how long the server may take for a project's record

// The server may answer for a missing project with status 200 and {"details": "... not found"}.
bool IsNotFound(std::string_view reply) {
  return reply.find("details") != reply.npos && reply.find("not found") != reply.npos &&
         !Json::Parse(reply).ValueOr({}).Has("ID");
}

// What the reply doesn't say stays as the device knows it.
Result<RoomDBPtr> ReadServerRecord(std::string_view reply, const std::string& projectId) {
  if (reply.empty() || IsNotFound(reply)) return Failure{"dbroom data null"};
  Json members = Json::Parse(reply).ValueOr({});
  bool isRecord = members.Has("ID") || members.Has("Name") || members.Has("HostID");
  if (members.IsObject() && !isRecord) return Failure{"no record of a project"};

  RoomDBPtr record = StoredProject(projectId).Record().ValueOr(std::make_shared<RoomDB>());
  if (auto read = ReadJson(reply, *record); !read) return read.AsFailure();
  if (record->ID.empty()) record->ID = projectId;
  if (record->BuildMode.empty()) record->BuildMode = RoomDB::STUDIO_SIMPLE_MODE_ID;
  const Json* configuration = members.Find("viewer_config");
  if (configuration && members["ViewerConfig"].AsText().empty())
    record->ViewerConfig = configuration->Write();
  record->Sync = true;
  return record;
}

// At once. While another window is writing, in the background, so that this one doesn't stand still.
template <class Change, class Done>
Routine MakeChange(Change change, Done done) {
  auto result = change();
  if (result.Is(Cause::HeldByOther)) result = co_await InBackground(change);
  done(result);
}

void LogFailure(const Result<void>& done) {
  if (!done) Logger::Error(done.Error());
}

}  // namespace

void Backend::GetOnlineDBrooms(const std::string& projectId, bool saveToLocal, OnRoom OnFinished,
                               OnText OnError, bool) {
  auto address = Locations::Instance().ProjectRecordAddress(projectId);
  if (!address) return Call(OnError, address.Error());
  auto finish = [this, projectId, saveToLocal, OnFinished, OnError](HttpResponse& reply) {
    auto record = ReadServerRecord(reply.Text(), projectId);
    if (!record) {
      Logger::Error("The record of project " + projectId + ": " + record.Error());
      return Call(OnError, record.Error());
    }
    if (saveToLocal) {
      auto write = [project = StoredProject(projectId), record = **record]() mutable {
        return project.WriteRecord(record);
      };
      StartRoutine(MakeChange(write, LogFailure));
    }
    Logger::Info("Project " + (*record)->ID + " of " + (*record)->HostID);
    Call(OnFinished, *record);
  };
  auto fail = [OnError](const std::string&) { Call(OnError, "dbroom data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  bool canOpenWithout = StoredProject(projectId).HasFile();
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
    auto configs = FromJson<ViewerConfigs>(reply.Text());
    if (!configs) return Call(OnError, configs.Error());
    Call(OnFinished, *configs);
  };
  auto fail = [OnError](const std::string&) { Call(OnError, "configs data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  StartRoutine(GetRequest(FromApp(*address), finish, fail, recordSeconds, timeOut));
}

void Backend::UpdateLocalProjectName(const std::string& projectID, const std::string& newProjectName,
                                     Done OnSuccess, OnText OnError) {
  auto project = StoredProject::Find(projectID);
  auto rename = [project, newProjectName]() mutable { return project.Rename(newProjectName); };
  auto finish = [id = project.Id(), newProjectName, OnSuccess, OnError](const Result<void>& renamed) {
    if (!renamed) {
      Logger::Error("the project keeps its name: " + renamed.Error());
      return Call(OnError, "The new name can't be stored. " + ExplainUnwritten(renamed.AsFailure()));
    }
    if (CurrentProject().ID == id)
      ChangeCurrentProject([&](RoomDB& current) { current.Name = newProjectName; });
    Call(OnSuccess);
  };
  StartRoutine(MakeChange(rename, finish));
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
    return project.MoveTo(newProjectID, pmokVersion != 0);
  };
  auto finish = [=, this, open = CurrentProject().ID](const Result<RoomDBPtr>& moved) {
    if (!moved) {
      Logger::Error("UpdateProjectID: " + moved.Error());
      return Call(OnError, moved.Error());
    }
    if (GameDataModule && CurrentProject().ID == open) GameDataModule->SetCurrentRoom(*moved);
    Call(OnFinished);
  };
  StartRoutine(MakeChange(move, finish));
}

void Backend::DeleteLocalProject(const std::string& ProjectID) {
  StartRoutine(
      MakeChange([project = StoredProject(ProjectID)]() mutable { return project.Delete(); }, LogFailure));
}

}  // namespace Mokura
