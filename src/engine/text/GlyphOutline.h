#pragma once
#include <hb.h>

#include <cstdint>
#include <vector>

#include "engine/math/Math.h"

namespace Engine {

// Closed lines around the filled parts of a glyph, in units of the font's size. Internal to this folder.
using Outline = std::vector<std::vector<Vec2>>;

Outline ReadOutline(hb_font_t* font, hb_codepoint_t glyph);

// With fewer corners, none of which lay farther from the new lines.
Outline Simplified(const Outline& outline, float tolerance);

// The edge of all that the outline fills, without overlaps: counter-clockwise around it, clockwise around
// holes.
Outline Cleaned(const Outline& outline);

struct FlatTriangles {
  std::vector<Vec2> points;
  std::vector<uint32_t> indices;  // counter-clockwise
};
FlatTriangles Filled(const Outline& outline);

}  // namespace Engine
