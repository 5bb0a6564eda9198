#pragma once
#include "project/LoadGameSettings.h"

namespace Mokura {

namespace ProjectFile_V0 {

// One scene as the oldest files have it, made from the objects that are in the world now. It knows nothing of
// a project's other scenes, sounds and scripts: only for a user who asks for such a file.
GameSaveManagerPtr CompileGameSaveManager(const LoadGameSettings& settings);

}  // namespace ProjectFile_V0

}  // namespace Mokura
