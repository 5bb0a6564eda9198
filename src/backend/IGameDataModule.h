#pragma once
#include <functional>
#include <string>

#include "backend/records/RoomDB.h"
#include "core/project/PmokLoader.h"
#include "engine/events/Signal.h"
#include "engine/render/Texture.h"
#include "engine/scene/Routine.h"

namespace Mokura {

using GameDataEvent = Signal<const std::string& /*roomID*/, PmokLoader::PMOKDataPtr>;
using GameDataErrorEvent = Signal<const std::string& /*message*/>;
using GetThumbnailEvent = Signal<TexturePtr, const std::string& /*roomID*/>;
using SaveGameEvent = Signal<>;
using LoadDataStatus = Signal<bool /*success*/>;

// The project that the app is working on, and its file on the device.
class IGameDataModule {
 public:
  using OnProgress = std::function<void(float read, float total)>;
  using OnLoaded = std::function<void(PmokLoader::PMOKDataPtr)>;

  virtual ~IGameDataModule() = default;

  // Null until a project was opened. Whoever changes something of it makes the changed record the current
  // one.
  virtual std::shared_ptr<const RoomDB> CurrentRoom() const = 0;
  virtual void SetCurrentRoom(std::shared_ptr<const RoomDB> room) = 0;

  // Reads a project file that is on the device. `OnLoadBuildData` hears the result of each call: null when
  // the file is missing or can't be read. The project becomes the current one, but not a temporary one, whose
  // id holds "_tmp".
  virtual void LoadRoomBuildData() = 0;  // the current project's; there must be one
  void LoadRoomBuildData(const std::string& /*roomID*/) { LoadRoomBuildData(); }
  virtual void LoadRoomBuildData(const std::string& roomID, OnProgress onProgress, OnLoaded loadedData,
                                 std::function<void()> onError) = 0;

  // Opening files from elsewhere is not offered here: both throw NotImplementedError.
  virtual void SetCurrentOpenLocalFilePath(const std::string& openFile) = 0;
  virtual std::string GetCurrentOpenLocalFilePath() = 0;

  GameDataEvent OnLoadBuildData;
  // Nothing raises these here.
  GameDataErrorEvent OnLoadBuildDataError;
  SaveGameEvent OnGameSavedEvent;
  LoadDataStatus OnLoadData;
};

}  // namespace Mokura
