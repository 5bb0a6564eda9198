/*
 * Keeps the record of the current project and the data of the last load together in memory.
 * Loading runs as a routine, so a call returns before its result is there, and callers learn of it
 * by callback or event.
 */
#pragma once
#include "backend/IGameDataModule.h"
#include "backend/records/DataModule.h"

namespace Mokura {

// The game-data module of this app: bound once for the process.
class GameDataModuleMobile : public DataModule, public IGameDataModule {
 public:
  // Starts as an empty project rather than null, but a failed load sets it to null, so readers
  // have to check.
  PmokLoader::PMOKDataPtr CurrentGameData =
      std::make_shared<PmokLoader::PMOKData>();  // of the last load; may be null
  GetThumbnailEvent OnGetThumbnailEvent;         // nothing raises it here

  std::shared_ptr<const RoomDB> CurrentRoom() const override { return currentRoom_; }
  void SetCurrentRoom(std::shared_ptr<const RoomDB> room) override { currentRoom_ = std::move(room); }
  // Changes the id alone; the other fields of the current record are kept.
  void SetCurrentRoomID(const std::string& roomID);

  using IGameDataModule::LoadRoomBuildData;
  void LoadRoomBuildData() override;
  void LoadRoomBuildData(const std::string& roomID, OnProgress onProgress, OnLoaded loadedData,
                         std::function<void()> onError) override;
  void SetCurrentOpenLocalFilePath(const std::string& openFile) override;
  std::string GetCurrentOpenLocalFilePath() override;

 private:
  Routine IELoadRoomBuildData(std::string roomID, OnProgress onProgress, OnLoaded loadedData,
                              std::function<void()> onError);
  PmokLoader::PMOKDataPtr LoadOfflineProjectData(const std::string& path, const OnProgress& onProgress);

  std::shared_ptr<const RoomDB> currentRoom_;
};

}  // namespace Mokura
