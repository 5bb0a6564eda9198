#pragma once
#include "engine/math/Math.h"

namespace Mokura {

// Shapes of screens for which a layout differs, in the units of the screen's canvas. A small window has the
// layout of a phone.
inline constexpr float smallScreen = 600;

// An upright phone: panels come from below, since beside them nothing would be left to see.
inline bool IsNarrow(Engine::Vec2 screen) { return screen.x < smallScreen; }

// A phone held sideways: what else lies one above the other goes side by side, and ornaments go.
inline bool IsLow(Engine::Vec2 screen) { return screen.y < smallScreen && screen.y < screen.x; }

}  // namespace Mokura
