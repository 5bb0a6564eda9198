#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

// Without a real camera there is a room with prints of the markers that the scanner knows: the newest eight
// on the table, and some of the app's own apart from them. The last QR marker that the user made lies there
// in place of those in `codes`.
void LayPrints(App& app, std::vector<std::string> pictures, std::vector<std::string> codes);
void LookAtTable(App& app);  // from where its prints are recognised

}  // namespace Mokura::Markers
