#pragma once
#include <string>

#include "engine/base/Result.h"

namespace Engine {

// Whether it is a script, without running it. The failure names the line.
Result<void> CheckLuaSyntax(const std::string& script);

}  // namespace Engine
