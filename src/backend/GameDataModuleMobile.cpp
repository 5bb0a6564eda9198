/*
 * Loads project files of the device in a routine and hands out the result. The public overloads
 * start IELoadRoomBuildData, which lets two frames pass, finds the path, reads the file through
 * LoadOfflineProjectData and updates the current data and record. Only then do the callback and
 * the event's listeners hear of it, so they already see the new state.
 */
#include "backend/GameDataModuleMobile.h"

#include "backend/Backend.h"
#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "backend/NotImplementedError.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

void GameDataModuleMobile::LoadRoomBuildData() {
  LoadRoomBuildData(currentRoom_ ? currentRoom_->ID : "", {}, {}, {});
}

void GameDataModuleMobile::LoadRoomBuildData(const std::string& roomID, OnProgress onProgress,
                                             OnLoaded loadedData, std::function<void()> onError) {
  Backend::Instance().StartRoutine(IELoadRoomBuildData(roomID, onProgress, loadedData, onError));
}

// The parameters are values because the routine outlives the call that starts it: references could
// dangle after the first co_await.
Routine GameDataModuleMobile::IELoadRoomBuildData(std::string roomID, OnProgress onProgress,
                                                  OnLoaded loadedData, std::function<void()> onError) {
  co_await NextFrame();
  if (roomID.empty() && OnLoadBuildData.HasListeners()) {
    Logger::Info("OnLoadBuildData");
    OnLoadBuildData.Raise("", nullptr);
  }
  co_await NextFrame();

  auto path = Locations::Instance().ProjectFile(roomID);
  // A missing file gives null without a popup. The data of the load before is dropped in either
  // case, while the current room stays as it was.
  CurrentGameData = path && Files::Exists(*path) ? LoadOfflineProjectData(*path, onProgress) : nullptr;
  if (CurrentGameData) {
    bool isTemporary = roomID.find("_tmp") != std::string::npos;
    // This comes before the host is set, since it creates a room if there is none yet.
    if (!isTemporary) SetCurrentRoomID(roomID);
    auto& metadata = CurrentGameData->metadata;
    if (currentRoom_ && metadata && !metadata->hostId.empty()) {
      auto room = std::make_shared<RoomDB>(*currentRoom_);
      room->HostID = metadata->hostId;
      SetCurrentRoom(room);
    }
  }

  auto loaded = CurrentGameData;  // a listener may start the next load
  Call(loadedData, loaded);
  OnLoadBuildData.Raise(roomID, loaded);
  // After a failure the order is: loadedData with null, the listeners with null, then onError.
  if (!loaded) Call(onError);
}

PmokLoader::PMOKDataPtr GameDataModuleMobile::LoadOfflineProjectData(const std::string& path,
                                                                     const OnProgress& onProgress) {
  Logger::Info("LoadOfflineProjectData");
  // Progress has a single step: a file of 2048 bytes reports 2048 of 2048, just before it is read.
  if (auto size = Files::Size(path)) Call(onProgress, float(*size), float(*size));
  auto project = ReadProjectFile(path);
  if (project) return *project;

  Logger::Error(path + ": " + project.Error());
  auto loadAgain = [] { App::Current().LoadScene(AppScenes::Loading); };
  WidgetProxy::Root().ShowPopup(ExplainUnreadable(project.Error()), {PopupButton("OK", loadAgain)});
  return nullptr;
}

void GameDataModuleMobile::SetCurrentRoomID(const std::string& roomID) {
  // The record is shared as const, so a copy is changed and put in its place; whoever holds the
  // old one sees no change.
  auto room = currentRoom_ ? std::make_shared<RoomDB>(*currentRoom_) : std::make_shared<RoomDB>();
  room->ID = roomID;
  SetCurrentRoom(room);
}

void GameDataModuleMobile::SetCurrentOpenLocalFilePath(const std::string&) {
  throw NotImplementedError("SetCurrentOpenLocalFilePath");
}

std::string GameDataModuleMobile::GetCurrentOpenLocalFilePath() {
  throw NotImplementedError("GetCurrentOpenLocalFilePath");
}

}  // namespace Mokura
