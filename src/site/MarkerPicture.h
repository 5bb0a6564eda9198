#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/images/Picture.h"

namespace Mokura::Site {

// What the scanner recognises a project by: its picture in a pattern, since few pictures alone have enough to
// see. Another project's pattern is another one.
Picture MakeMarkerPicture(const Picture& thumbnail, const std::string& projectId);

}  // namespace Mokura::Site
