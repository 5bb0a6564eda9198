#pragma once
#include <string>

#include "engine/base/Bytes.h"
#include "engine/tasks/Background.h"

namespace Mokura::Viewer {

// Files in the user's folder for pictures. One that is there stays: another one gets a number. For routines;
// the result is the path.
using PictureWork = std::function<Engine::Result<std::string>()>;
Engine::BackgroundWait<PictureWork> KeepPicture(const std::string& name, Engine::Bytes file);
Engine::BackgroundWait<PictureWork> KeepCopyOfPicture(const std::string& path, const std::string& name = "");

}  // namespace Mokura::Viewer
