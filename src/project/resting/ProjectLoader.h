#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/records/RoomDB.h"
#include "core/project/PmokLoader.h"
#include "engine/scene/App.h"

namespace Mokura {

// A list of the device's projects in one file, and their files beside it. A project whose
// id is no plain file name has no files.
class ProjectLoader {
 public:
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;
  using RoomUpdatedEvent = std::function<void()>;

  struct ProjectListModel {
    std::vector<RoomDB> RoomList;
    RoomDB* FindRoomWithId(const std::string& roomID);
    RECORD_FIELDS(RoomList)
  };

  static ProjectLoader& Instance();
  explicit ProjectLoader(App& app);  // an app service; makes the list when there is none

  const std::string& GetProjectFolderPath() const { return saveDataPath; }  // ends with "/"
  std::string GetFileListPath() const { return saveDataPath + "projectListFile.data"; }

  // --- The list
  ProjectListModel GetProjectListFromFile();     // a damaged list is begun anew
  const ProjectListModel& CurrentProjectList();  // read once, unless it was empty
  std::optional<RoomDB> GetLocalRoomDB(const std::string& roomID);
  void UpdateLocalRoomDataImmediate(std::vector<RoomDB> newRoomList, const RoomUpdatedEvent& onFinished = {});
  void UpdateLocalRoomModelImmediate(const RoomDB& targetRoom);
  void UpdateLocalRoomNameImmediate(const std::string& ID, const std::string& newName,
                                    const std::string& updateTime = "");  // empty: now
  void DeleteProjectListFile();

  // --- The projects' files
  void SaveDeviceProjectData(const GameSaveManager& gameSaveManager, const std::string& projectId);
  bool IsProjectDeviceDataExist(const std::string& projectId) const;
  PMOKDataPtr LoadProjectDataFromDevice(
      const std::string& projectId) const;  // where today's versions keep it
  void RenameDeviceProjectData(const std::string& previousProjectId, const std::string& newProjectId);
  void DeleteDeviceProjectData(const std::string& projectId);
  void MoveDeviceProjectData(const std::string& source, const std::string& target);
  void DeleteAllDeviceProjectData();  // of the projects in the list

 private:
  Result<std::string> PathOf(const std::string& projectId) const;

  App& app_;
  std::string saveDataPath;
  ProjectListModel currentProjectList;
};

}  // namespace Mokura
