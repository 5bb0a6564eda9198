#pragma once
#include <string>

#include "engine/base/Result.h"

namespace Mokura {

// Makes the harbour's music and sounds in a folder: a waltz for a music box, and what the sea, the boat, the
// whale and the lighthouse sound like.
Engine::Result<void> MakeSounds(const std::string& folder);

}  // namespace Mokura
