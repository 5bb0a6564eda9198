#pragma once
#include <functional>
#include <string>

#include "project/LoadGameSettings.h"

// From a project file in memory to objects in the world. Start these on a component of the app scene that
// shows the project.
namespace Mokura {

namespace ProjectFile_V1 {

// Fills the model and has the managers make the objects of all scenes; also for the oldest files. `onFinish`
// runs when everything is placed; the app hears of it half a second later.
Routine LoadProject(std::string roomID, bool isEditor, LoadGameSettings settings,
                    PmokLoader::PMOKDataPtr project, std::function<void()> onFinish = {});
// One scene that is in the model already. `metadata` may be null.
Routine LoadGame(bool isEditor, LoadGameSettings settings, std::shared_ptr<PmokLoader::MetaData> metadata,
                 SceneInfoDataPtr scene);

}  // namespace ProjectFile_V1

namespace ProjectFile_V0 {

// Objects that belong to no project and go with the app scene, as in a tutorial's room. `onFinish` also runs
// when there is nothing to load.
Routine LoadLocalDataGame(LoadGameSettings settings, GameSaveManagerPtr records,
                          std::function<void()> onFinish = {});

}  // namespace ProjectFile_V0

}  // namespace Mokura
