/*
 * Fetches a project's data from the device or from the servers and hands it to one of two
 * callbacks. The way over the server first waits for the project's record, then asks the storage
 * servers in turn for the file. If that gives nothing and the record says the project is a classic
 * one, further sources are tried, whose scenes are converted to the current format and stored on
 * the device. Reading and writing of stored files happens in the background, while the callbacks
 * are called from the routines.
 */
#include <algorithm>

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/projects/StoredProject.h"
#include "core/project/ProjectFile_V0.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// What can't be read gives null and a line in the log.
PmokLoader::PMOKDataPtr ReadProject(const Bytes& file) {
  auto project = file.empty() ? Failure{"project data null"} : PmokLoader::Read(file);
  if (!project) Logger::Error(project.Error());
  return project.ValueOr(nullptr);
}

// Not so a message like {"details": "not found"}, which would be read as an empty scene.
bool HasSceneMember(std::string_view json) {
  // The names to look for come from a default GameSaveManager written as JSON, so they follow that
  // type when it changes. One shared name is enough. A reply that can't be parsed counts as an
  // empty one and has none.
  Json reply = Json::Parse(json).ValueOr({}), scene = Json::Parse(ToJson(GameSaveManager())).Take();
  auto& members = scene.Members();
  return std::any_of(members.begin(), members.end(), [&](auto& member) { return reply.Has(member.first); });
}

PmokLoader::PMOKDataPtr ConvertClassicScene(std::string_view json, const std::string& hostId,
                                            const std::string& id) {
  auto scene = HasSceneMember(json) ? ProjectFile_V0::ConvertGameSaveManagerFromJson(json)
                                    : Failure{"the reply holds none"};
  if (!scene) {
    Logger::Error("The scene of classic project " + id + ": " + scene.Error());
    return nullptr;
  }
  return ProjectFile_V0::ConvertGameSaveManagerToPMOK(*scene, hostId, id);
}

}  // namespace

void Backend::GetProjectData(const std::string& projectId, const std::string& hostId, bool isFromServer,
                             OnProject OnFinished, OnText OnError) {
  StartRoutine(isFromServer ? IEGetServerProject(projectId, hostId, OnFinished, OnError)
                            : IEGetLocalProject(projectId, OnFinished, OnError));
}

Routine Backend::IEGetLocalProject(std::string projectId, OnProject OnFinished, OnText OnError) {
  co_await EndOfFrame();
  StoredProject place(projectId);
  // Checked apart from reading, so that a project that isn't on the device gives its plain message
  // without an entry in the log.
  if (!place.HasFile()) {
    Call(OnError, "project data is null");
    co_return;
  }
  Result<PMOKDataPtr> project = co_await InBackground([place] { return place.Read(); });
  if (project) {
    Call(OnFinished, *project);
  } else {
    Logger::Error("project " + projectId + ": " + project.Error());
    Call(OnError, project.Error());
  }
}

Routine Backend::IEGetServerProject(std::string projectId, std::string hostId, OnProject OnFinished,
                                    OnText OnError) {
  co_await EndOfFrame();
  Answer<RoomDBPtr> record;
  GetOnlineDBrooms(projectId, false, record.OnFinished(), record.OnError());
  co_await record.Wait();

  PMOKDataPtr project;
  for (auto server : {Locations::StorageServer::Main, Locations::StorageServer::Older}) {
    auto address = Locations::Instance().ProjectFileAddress(server, hostId, projectId);
    if (!address) break;
    // Tells an answer from silence. Once `take` has run, even with a body that can't be read, the
    // older server isn't asked.
    bool hasAnswered = false;
    OnReply take = [&](HttpResponse& reply) {
      hasAnswered = true;
      project = ReadProject(reply.body);
    };
    co_await GetRequest(FromApp(*address), take, {});
    if (hasAnswered) break;
  }

  // A record that couldn't be had counts as not classic, so its project ends with the error below
  // unless a file was found.
  bool isClassic = *record && (**record)->BuildMode == RoomDB::CLASSIC_MODE_ID;
  if (project) {
    Call(OnFinished, project);
  } else if (isClassic) {
    co_await GetClassicProjectData(projectId, hostId, OnFinished, OnError);
  } else {
    Call(OnError, "project data is null");
  }
}

Routine Backend::GetClassicProjectData(std::string projectId, std::string hostID, OnProject OnFinished,
                                       OnText OnError) {
  auto path = Locations::Instance().ProjectFile(projectId);
  if (!path) {
    Call(OnError, path.Error());
    co_return;
  }
  StoredProject place(projectId);
  // Read before the first request, because it stands for what was on the device when the download
  // began; the write at the end is given it for comparison.
  std::string versionHere = place.Version();
  PMOKDataPtr project;
  Result<Bytes> file = Bytes();
  OnReply takeFile = [&](HttpResponse& reply) {
    // Reading must come before the move, which takes the bytes out of the reply.
    project = ReadProject(reply.body);
    file = std::move(reply.body);
  };
  OnReply takeScene = [&](HttpResponse& reply) {
    project = ConvertClassicScene(reply.Text(), hostID, projectId);
    // Encoded again, so that the device stores a converted scene as a project file and not as the
    // JSON that came.
    if (project) file = PmokLoader::EncodePmok(0, *project);
  };

  struct Source {
    Result<std::string> address;
    OnReply take;
  };
  // In order of preference: a finished project file needs no conversion, so it comes before the
  // two classic scenes.
  const Source sources[] = {
      {Locations::Instance().ProjectFileAddress(Locations::StorageServer::Main, hostID, projectId), takeFile},
      {Locations::Instance().ClassicSceneFileAddress(projectId), takeScene},
      {Locations::Instance().ClassicSceneAddress(projectId), takeScene}};
  for (const Source& source : sources) {
    // A source without an address or with a silent server is passed over, and the next one still
    // gets its turn.
    bool isAsked = source.address && !GetApp().Service<Patience>().IsInVain(*source.address);
    if (isAsked) co_await GetRequest(FromApp(*source.address), source.take, {});
    if (project) break;
  }
  if (!project) {
    Call(OnError, "Project file not found");
    co_return;
  }
  auto keep = [place, versionHere, file]() mutable {  // for the next time; what was saved meanwhile stays
    // `file` belongs to the source that gave `project`, since both are set together. If encoding
    // failed, its error takes the place of the write's result, and the project opens all the same.
    return file ? place.Write({.file = *file}, versionHere) : file.AsFailure();
  };
  if (auto kept = co_await InBackground(keep); !kept) Logger::Warning(kept.Error());
  Call(OnFinished, project);
}

}  // namespace Mokura
