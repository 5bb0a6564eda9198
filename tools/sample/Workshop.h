#pragma once
#include <string>

#include "core/project/PmokLoader.h"

namespace Mokura {

// The second sample project: built-in machines and toys that do something, in three scenes.
namespace Workshop {

// Writes the project with its poster. The built-in objects have to be there.
Engine::Result<void> Make(const std::string& resources);

}  // namespace Workshop

}  // namespace Mokura
