#pragma once
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace Engine {

// Whether it is a script, without running it. The failure names the line.
Result<void> CheckLuaSyntax(const std::string& script);

// Behind [[ ... ]] or [==[ ... ]==] that begins at `begin`; `begin` itself when none does.
size_t EndOfLongBracket(std::string_view text, size_t begin);

}  // namespace Engine
