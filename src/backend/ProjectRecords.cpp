#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"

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
      if (auto saved = StoredProject(projectId).WriteRecord(**record); !saved) Logger::Error(saved.Error());
    }
    Logger::Info("Project " + (*record)->ID + " of " + (*record)->HostID);
    Call(OnFinished, *record);
  };
  auto fail = [OnError](const std::string&) { Call(OnError, "dbroom data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  bool canOpenWithout = StoredProject(projectId).HasFile();
  double limit = canOpenWithout ? GetApp().Service<Patience>().shortSeconds : recordSeconds;
  StartRoutine(GetRequest(*address, finish, fail, limit, timeOut));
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
  StartRoutine(GetRequest(*address, finish, fail));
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
  StartRoutine(GetRequest(*address, finish, fail, recordSeconds, timeOut));
}

void Backend::UpdateLocalProjectName(const std::string& projectID, const std::string& newProjectName,
                                     Done OnSuccess, OnText OnError) {
  auto renamed = StoredProject(projectID).Rename(newProjectName);
  if (!renamed) {
    Logger::Error("the project keeps its name: " + renamed.Error());
    return Call(OnError, "The new name can't be stored. Is there room on the disk?");
  }
  if (CurrentProject().ID == projectID)
    ChangeCurrentProject([&](RoomDB& project) { project.Name = newProjectName; });
  Call(OnSuccess);
}

void Backend::RenameLocalDBroom(const std::string& projectID, const std::string& projectName) {
  auto renamed = StoredProject(projectID).Rename(projectName);
  Logger::Info("RenameLocalDBroom" + (renamed ? "" : ": " + renamed.Error()));
}

void Backend::UpdateProjectID(const std::string& prevProjectID, const std::string& newProjectID,
                              int pmokVersion, Done OnFinished, OnText OnError) {
  Logger::Info("UpdateProjectID");
  if (prevProjectID == newProjectID) return Call(OnFinished);
  auto moved = StoredProject(prevProjectID).MoveTo(newProjectID, pmokVersion != 0);
  if (!moved) {
    Logger::Error("UpdateProjectID: " + moved.Error());
    return Call(OnError, moved.Error());
  }
  if (GameDataModule) GameDataModule->SetCurrentRoom(*moved);
  Call(OnFinished);
}

void Backend::DeleteLocalProject(const std::string& ProjectID) {
  auto deleted = StoredProject(ProjectID).Delete();
  if (!deleted) Logger::Error("DeleteLocalProject: " + deleted.Error());
}

}  // namespace Mokura
