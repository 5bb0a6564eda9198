/*
 * Keeps a JSON list of the device's projects, and the projects' own files in folders below the
 * same path. A change to one entry reads the list from its file, alters that copy and writes the
 * whole list back, which also replaces the list in memory. Failed writes, moves and deletions are
 * logged and not returned, so callers can't tell them from success by a return value.
 */
#include "project/resting/ProjectLoader.h"

#include <algorithm>

#include "backend/projects/StoredProject.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura {

namespace {

constexpr std::string_view dataFolder = "AssetData", listFolder = "localprojectfiles";

// Logs a failure and turns the result into a bool, so a caller can stop there or ignore it.
bool Check(const Result<void>& result) {
  if (!result) Logger::Error(result.Error());
  return result.Ok();
}

}  // namespace

ProjectLoader& ProjectLoader::Instance() { return App::Current().Service<ProjectLoader>(); }

ProjectLoader::ProjectLoader(App& app) : app_(app) {
  saveDataPath = *app.Service<Storage>().Path({dataFolder, listFolder}) + "/";
  // Needs saveDataPath, which GetFileListPath() builds on, so it has to come after the line above.
  if (!Files::Exists(GetFileListPath())) UpdateLocalRoomDataImmediate({});
  Logger::Info("Project loader instantiated");
}

// --- The list

RoomDB* ProjectLoader::ProjectListModel::FindRoomWithId(const std::string& roomID) {
  // The pointer leads into RoomList itself: writing through it changes the list, and it must not
  // be used after the vector has been replaced or has grown.
  auto found = std::find_if(RoomList.begin(), RoomList.end(), [&](auto& room) { return room.ID == roomID; });
  return found == RoomList.end() ? nullptr : &*found;
}

ProjectLoader::ProjectListModel ProjectLoader::GetProjectListFromFile() {
  auto text = Files::ReadText(GetFileListPath());
  // A failed read and text that can't be parsed become the same kind of failure, so both are
  // handled by the lines below.
  auto list = text ? FromJson<ProjectListModel>(*text) : text.AsFailure();
  if (list) return *list;
  Logger::Error("the list of projects is begun anew: " + list.Error());
  // Writes the empty list over the file and empties the one in memory too, so the two agree again.
  UpdateLocalRoomDataImmediate({});
  return {};
}

const ProjectLoader::ProjectListModel& ProjectLoader::CurrentProjectList() {
  // An empty list counts as not yet read. On a device without projects the file is therefore read
  // at each call.
  if (currentProjectList.RoomList.empty()) currentProjectList = GetProjectListFromFile();
  return currentProjectList;
}

std::optional<RoomDB> ProjectLoader::GetLocalRoomDB(const std::string& roomID) {
  // Called only to fill the member, which is then searched directly. The caller gets a copy of the
  // entry, so changing it doesn't change the list.
  CurrentProjectList();
  RoomDB* room = currentProjectList.FindRoomWithId(roomID);
  return room ? std::optional(*room) : std::nullopt;
}

void ProjectLoader::UpdateLocalRoomDataImmediate(std::vector<RoomDB> newRoomList,
                                                 const RoomUpdatedEvent& onFinished) {
  // The list in memory changes even when the write then fails, while onFinished is called only
  // after a successful write.
  currentProjectList.RoomList = std::move(newRoomList);
  if (Check(Files::Write(GetFileListPath(), ToJson(currentProjectList))) && onFinished) onFinished();
}

void ProjectLoader::UpdateLocalRoomModelImmediate(const RoomDB& targetRoom) {
  ProjectListModel list = GetProjectListFromFile();
  // An id that isn't in the list adds nothing; the list is written back as it was read.
  if (RoomDB* room = list.FindRoomWithId(targetRoom.ID)) room->Copy(targetRoom);
  UpdateLocalRoomDataImmediate(std::move(list.RoomList));
}

void ProjectLoader::UpdateLocalRoomNameImmediate(const std::string& ID, const std::string& newName,
                                                 const std::string& updateTime) {
  ProjectListModel list = GetProjectListFromFile();
  if (RoomDB* room = list.FindRoomWithId(ID)) {
    room->Name = newName;
    room->UpdatedTime = updateTime.empty() ? LocalTimeText() : updateTime;
  }
  UpdateLocalRoomDataImmediate(std::move(list.RoomList));
}

void ProjectLoader::DeleteProjectListFile() { Check(Files::Delete(GetFileListPath())); }

// --- The projects' files

Result<std::string> ProjectLoader::PathOf(const std::string& projectId) const {
  return app_.Service<Storage>().Path({dataFolder, listFolder, projectId});
}

void ProjectLoader::SaveDeviceProjectData(const GameSaveManager& gameSaveManager,
                                          const std::string& projectId) {
  auto path = PathOf(projectId);
  Check(path ? Files::Write(*path, ToJson(gameSaveManager)) : path.AsFailure());
}

bool ProjectLoader::IsProjectDeviceDataExist(const std::string& projectId) const {
  auto path = PathOf(projectId);
  return path && Files::Exists(*path);
}

ProjectLoader::PMOKDataPtr ProjectLoader::LoadProjectDataFromDevice(const std::string& projectId) const {
  StoredProject place(projectId);
  // A project without a file is an ordinary case and gives null without a word. One that can't be
  // read gives null as well, but leaves an error in the log.
  if (!place.HasFile()) return nullptr;
  auto project = place.Read();
  if (!project) Logger::Error("project " + projectId + ": " + project.Error());
  return project.ValueOr(nullptr);
}

void ProjectLoader::RenameDeviceProjectData(const std::string& previousProjectId,
                                            const std::string& newProjectId) {
  auto from = PathOf(previousProjectId), to = PathOf(newProjectId);
  // Picks the path that failed: if `from` is good, the error must be in `to`; otherwise the error
  // of `from` is logged, even if both failed.
  if (!from || !to) return Logger::Error((from ? to : from).Error());
  if (!Files::Exists(*from)) return Logger::Error("Path " + *from + " not found!");
  if (!Check(Files::Move(*from, *to))) return;
  Logger::Info("SUCCESS renamed " + *from + " to " + *to);
}

void ProjectLoader::DeleteDeviceProjectData(const std::string& projectId) {
  auto path = PathOf(projectId);
  if (!path) return Logger::Error(path.Error());
  if (!Files::Exists(*path)) return Logger::Error("Project path not found!:" + *path);
  Logger::Info("Delete project at:" + *path);
  Check(Files::Delete(*path));
}

void ProjectLoader::MoveDeviceProjectData(const std::string& source, const std::string& target) {
  auto& storage = app_.Service<Storage>();
  // With source "a" and target "b", "localFiles/a.mokura" becomes "Creations/b/b.mokura", both
  // below the list's folder.
  auto from = storage.Path({dataFolder, listFolder, "localFiles", source + ".mokura"});
  auto to = storage.Path({dataFolder, listFolder, "Creations", target, target + ".mokura"});
  if (!from || !to) return Logger::Error((from ? to : from).Error());
  Check(Files::Move(*from, *to));
}

void ProjectLoader::DeleteAllDeviceProjectData() {
  // Without this check a missing list would count as a failed read, and reading it would create a
  // new one.
  if (!Files::Exists(GetFileListPath())) return;
  // The loop keeps the returned list alive until it ends. The entries stay in the list; only the
  // files are deleted.
  for (const RoomDB& room : GetProjectListFromFile().RoomList) DeleteDeviceProjectData(room.ID);
}

}  // namespace Mokura
