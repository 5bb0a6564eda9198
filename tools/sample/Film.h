#pragma once
#include <string>

#include "engine/base/Result.h"

namespace Mokura {

// Draws "The Whale Who Loved the Moon", the film of the harbour's cinema, and its poster into a folder.
Engine::Result<void> MakeFilm(const std::string& resources, const std::string& folder);

}  // namespace Mokura
