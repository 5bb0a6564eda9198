#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// The scanner's menus for choosing whose markers count, below `parent`. Phones have one column with the row
// of markers at the bottom, larger screens a panel at the side.
void AddCustomMarkerMenus(SceneObject& parent);

}  // namespace Mokura::Markers
