#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

// Without a real camera there is a room, on whose table lie prints of the markers that the scanner knows: the
// newest eight, and the QR marker that the user made last.
void LayPrints(App& app, std::vector<std::string> files);  // the newest last

}  // namespace Mokura::Markers
