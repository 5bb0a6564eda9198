#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

// Files of pictures, one for each place in the simulated room; "" where there is no print.
using PrintPlaces = std::vector<std::string>;

// The newest eight lie on the table, some of the app's own apart from them. What lies there already, as in
// `former`, keeps its place.
PrintPlaces PlacePrints(const std::vector<std::string>& pictures, const PrintPlaces& former);
// Without a real camera there is a room with prints of the markers that the scanner knows. The last QR marker
// that the user made lies there in place of those in `codes`.
void LayPrints(App& app, std::vector<std::string> pictures, std::vector<std::string> codes,
               PrintPlaces& places);
// Its project can't be opened: each scan would begin with that message.
void TakeMadeCodeAway(App& app);
void LookAtTable(App& app);  // from where its prints are recognised

}  // namespace Mokura::Markers
