#pragma once
#include <cmath>
#include <vector>

#include "engine/text/FontSystem.h"
#include "engine/text/RichText.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// What a layout found out. Internal to this folder.
struct PlacedGlyph {
  uint32_t glyph;
  Vec2 position;  // of its origin, in the text's space
};

// Neighbouring glyphs of one font and look.
struct GlyphRun {
  PangoFont* font;       // owned by the Pango layout
  const TextSpan* span;  // null: plain
  float left, right, baseline;
  std::vector<PlacedGlyph> glyphs;  // for a sprite only its place
};

struct TextLayout::Content {
  RichText rich;
  TextStyle style;
  Vec2 box;
  Vec2 size{0};
  GObjectPtr<PangoLayout> pango;
  std::vector<TextLine> lines;
  std::vector<float> pangoLineStarts;  // where Pango would have set the lines
  std::vector<GlyphRun> runs;
};

inline constexpr float SpriteHeight = 1.1f, SpriteDescent = 0.2f;  // of the font's size

inline int ToPango(float value) { return int(std::lround(value * PANGO_SCALE)); }
inline float FromPango(int value) { return float(value) / PANGO_SCALE; }

}  // namespace Engine
