#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/render/Texture.h"

namespace Mokura {

// A picture that comes with the app; one white pixel, and a line in the log, when it is missing.
TexturePtr LoadResourcePicture(const std::string& name);

}  // namespace Mokura
