#pragma once
#include <string>

#include "engine/images/Picture.h"

namespace Engine {

// A PNG or JPEG file. Slow, and for any thread: let another one do it where frames are drawn.
Result<Picture> ReadPicture(const std::string& file);

}  // namespace Engine
