#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "core/project/ReadProjectFile.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

constexpr double recordSeconds = 15;  // how long the server may take for a project's record

// The server may answer for a missing project with status 200 and {"details": "... not found"}.
bool IsNotFound(std::string_view reply) {
  return reply.find("details") != reply.npos && reply.find("not found") != reply.npos &&
         !Json::Parse(reply).ValueOr({}).Has("ID");
}

Result<RoomDBPtr> ReadLocalRecord(const Locations& where, const std::string& id) {
  auto path = where.ProjectRecord(id);
  if (!path) return path.AsFailure();
  if (!Files::Exists(*path)) return Failure{"data local not exist"};
  auto text = Files::ReadText(*path);
  if (!text) return text.AsFailure();
  if (text->empty()) return Failure{"DBroom data is null"};
  auto record = std::make_shared<RoomDB>();
  if (auto read = ReadJson(*text, *record); !read) return read.AsFailure();
  return record;
}

// What the reply doesn't say stays as the device knows it.
Result<RoomDBPtr> ReadServerRecord(std::string_view reply, const Locations& where,
                                   const std::string& projectId) {
  if (reply.empty() || IsNotFound(reply)) return Failure{"dbroom data null"};
  Json members = Json::Parse(reply).ValueOr({});
  bool isRecord = members.Has("ID") || members.Has("Name") || members.Has("HostID");
  if (members.IsObject() && !isRecord) return Failure{"no record of a project"};

  RoomDBPtr record = ReadLocalRecord(where, projectId).ValueOr(std::make_shared<RoomDB>());
  if (auto read = ReadJson(reply, *record); !read) return read.AsFailure();
  if (record->ID.empty()) record->ID = projectId;
  if (record->BuildMode.empty()) record->BuildMode = RoomDB::STUDIO_SIMPLE_MODE_ID;
  const Json* configuration = members.Find("viewer_config");
  if (configuration && members["ViewerConfig"].AsText().empty())
    record->ViewerConfig = configuration->Write();
  record->Sync = true;
  return record;
}

Result<void> WriteLocalRecord(const Locations& where, const std::string& id, const RoomDB& record) {
  auto path = where.ProjectRecord(id);
  if (!path) return path.AsFailure();
  return Files::Write(*path, ToJson(record));
}

Result<void> Rename(const Locations& where, const std::string& id, const std::string& name) {
  auto record = ReadLocalRecord(where, id);
  if (!record) return record.AsFailure();
  (*record)->Name = name;
  (*record)->Sync = false;  // else the servers' record takes its place
  return WriteLocalRecord(where, id, **record);
}

using Moves = std::vector<std::pair<std::string, std::string>>;  // from, to

// What isn't there stays out. All are moved, or none.
Result<void> MoveAll(const Moves& moves) {
  Result<void> done;
  Moves made;
  for (auto& [from, to] : moves) {
    if (!Files::Exists(from)) continue;
    done = Files::Move(from, to);
    if (!done) break;
    made.emplace_back(to, from);
  }
  if (done) return done;
  for (auto move = made.rbegin(); move != made.rend(); ++move) {
    if (auto back = Files::Move(move->first, move->second); !back) Logger::Error(back.Error());
  }
  return done;
}

// Writes the project file under its new id, which it also holds.
Result<void> CopyProjectFile(const std::string& from, const std::string& to, const std::string& newId,
                             const std::string& hostId) {
  auto project = ReadProjectFile(from);
  if (!project) return project.AsFailure();
  PmokLoader::PMOKData& data = **project;
  if (!data.metadata) data.metadata = std::make_shared<PmokLoader::MetaData>();
  data.metadata->projectId = newId;
  if (data.metadata->hostId.empty()) data.metadata->hostId = hostId;
  return PmokLoader::CreatePmok(data.pmokversion, data, to);
}

// Until the new files are complete, the old ones stay as they are. Another project's place is never taken.
Result<RoomDBPtr> MoveProject(const Locations& where, const std::string& oldId, const std::string& newId,
                              int pmokVersion) {
  auto record = ReadLocalRecord(where, oldId);
  auto newFile = where.ProjectFile(newId), newRecord = where.ProjectRecord(newId);
  if (!record) return record;
  if (!newFile) return newFile.AsFailure();
  if (Files::Exists(*newFile) || Files::Exists(*newRecord)) {
    return Failure{"there is another project with the id " + newId};
  }
  (*record)->ID = newId;
  std::string oldPictures = *where.ProjectFolder(oldId) + "/images";
  std::string newPictures = *where.ProjectFolder(newId) + "/images";

  Result<void> done;
  if (pmokVersion != 0) done = CopyProjectFile(*where.ProjectFile(oldId), *newFile, newId, (*record)->HostID);
  if (done) done = WriteLocalRecord(where, newId, **record);
  if (done && Files::Exists(oldPictures)) done = Files::Delete(newPictures);  // of a project that was deleted
  if (done) {
    Moves moves = {{*where.ProjectData(oldId), *where.ProjectData(newId)},
                   {*where.ProjectLastView(oldId), *where.ProjectLastView(newId)},
                   {oldPictures, newPictures}};
    if (pmokVersion == 0) moves.emplace_back(*where.ProjectFile(oldId), *newFile);
    done = MoveAll(moves);
  }
  if (done) return record;
  // The next attempt finds its place free.
  (void)Files::Delete(*newRecord);
  if (pmokVersion != 0) (void)Files::Delete(*newFile);
  return done.AsFailure();
}

}  // namespace

void Backend::GetOnlineDBrooms(const std::string& projectId, bool saveToLocal, OnRoom OnFinished,
                               OnText OnError, bool) {
  auto address = Locations::Instance().ProjectRecordAddress(projectId);
  if (!address) return Call(OnError, address.Error());
  auto finish = [projectId, saveToLocal, OnFinished, OnError](HttpResponse& reply) {
    auto record = ReadServerRecord(reply.Text(), Locations::Instance(), projectId);
    if (!record) {
      Logger::Error("The record of project " + projectId + ": " + record.Error());
      return Call(OnError, record.Error());
    }
    if (saveToLocal) {
      if (auto saved = WriteLocalRecord(Locations::Instance(), projectId, **record); !saved)
        Logger::Error(saved.Error());
    }
    Logger::Info("Project " + (*record)->ID + " of " + (*record)->HostID);
    Call(OnFinished, *record);
  };
  auto fail = [OnError](const std::string&) { Call(OnError, "dbroom data null"); };
  auto timeOut = [OnError](const std::string& message) { Call(OnError, message); };
  bool canOpenWithout = Files::Exists(Locations::Instance().ProjectFile(projectId).ValueOr(""));
  double limit = canOpenWithout ? GetApp().Service<Patience>().shortSeconds : recordSeconds;
  StartRoutine(GetRequest(*address, finish, fail, limit, timeOut));
}

void Backend::GetLocalDBroomsData(const std::string& projectID, OnRoom OnComplete, OnText OnError) {
  auto record = ReadLocalRecord(Locations::Instance(), projectID);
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

std::shared_ptr<void> Backend::KeepPlace(const std::string& projectId) {
  std::erase_if(keptPlaces_, [](auto& kept) { return kept.second.expired(); });
  auto place = keptPlaces_[projectId].lock();
  if (!place) keptPlaces_[projectId] = place = std::make_shared<int>();
  return place;
}

void Backend::OnceWritten(const std::string& projectId, const Done& action) {
  auto kept = keptPlaces_.find(projectId);
  if (kept == keptPlaces_.end() || kept->second.expired()) return action();
  StartRoutine(IEOnceWritten(kept->second, action));
}

Routine Backend::IEOnceWritten(std::weak_ptr<void> place, Done action) {
  co_await Until([place] { return place.expired(); });
  action();
}

void Backend::UpdateLocalProjectName(const std::string& projectID, const std::string& newProjectName,
                                     Done OnSuccess, OnText OnError) {
  OnceWritten(projectID, [=, this] {
    auto renamed = Rename(Locations::Instance(), projectID, newProjectName);
    if (!renamed) return Call(OnError, renamed.Error());
    RoomDBPtr room = GameDataModule ? GameDataModule->CurrentRoom() : nullptr;
    if (room && room->ID == projectID)
      room->Name = newProjectName;  // else the next save brings the old one back
    Call(OnSuccess);
  });
}

void Backend::RenameLocalDBroom(const std::string& projectID, const std::string& projectName) {
  OnceWritten(projectID, [projectID, projectName] {
    auto renamed = Rename(Locations::Instance(), projectID, projectName);
    Logger::Info("RenameLocalDBroom" + (renamed ? "" : ": " + renamed.Error()));
  });
}

void Backend::UpdateProjectID(const std::string& prevProjectID, const std::string& newProjectID,
                              int pmokVersion, Done OnFinished, OnText OnError) {
  Logger::Info("UpdateProjectID");
  if (prevProjectID == newProjectID) return Call(OnFinished);
  OnceWritten(prevProjectID,
              [=, this] { MoveFiles(prevProjectID, newProjectID, pmokVersion, OnFinished, OnError); });
}

void Backend::MoveFiles(const std::string& prevProjectID, const std::string& newProjectID, int pmokVersion,
                        const Done& OnFinished, const OnText& OnError) {
  auto moved = MoveProject(Locations::Instance(), prevProjectID, newProjectID, pmokVersion);
  if (!moved) {
    Logger::Error("UpdateProjectID: " + moved.Error());
    return Call(OnError, moved.Error());
  }
  if (GameDataModule) {
    // The same record: whoever works on the project has its new id from now on.
    RoomDBPtr room = GameDataModule->CurrentRoom();
    if (room && room->ID == prevProjectID) {
      *room = **moved;
    } else {
      GameDataModule->SetCurrentRoom(*moved);
    }
  }
  if (pmokVersion != 0) DeleteLocalProject(prevProjectID);
  Call(OnFinished);
}

void Backend::DeleteLocalProject(const std::string& ProjectID) {
  OnceWritten(ProjectID, [ProjectID] {
    const Locations& where = Locations::Instance();
    for (auto& path : {where.ProjectRecord(ProjectID), where.ProjectFile(ProjectID),
                       where.ProjectData(ProjectID), where.ProjectLastView(ProjectID)}) {
      auto deleted = path ? Files::Delete(*path) : path.AsFailure();
      if (!deleted) Logger::Error("DeleteLocalProject: " + deleted.Error());
    }
  });
}

}  // namespace Mokura
