#pragma once
#include <pango/pangocairo.h>

#include <map>
#include <memory>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/math/Geometry.h"
#include "engine/render/Texture.h"
#include "engine/text/FontSystem.h"

namespace Engine {

using ScaledFontPtr = std::unique_ptr<cairo_scaled_font_t, Releaser<cairo_scaled_font_destroy>>;

// A glyph or sprite on one of the shared textures.
struct AtlasPicture {
  TexturePtr texture;  // none: nothing to draw
  Rect uv;
  Rect area;  // in pixels, from the glyph's origin; for sprites from their bottom left corner
};

// The pictures of all glyphs and sprites that texts show, packed on few textures. White where a text's own
// colour belongs, so that coloured and plain ones can be drawn together. Internal to this folder.
class GlyphAtlas {
 public:
  static GlyphAtlas& ForScreen();
  static GlyphAtlas& ForWorld();  // can be drawn small

  // A font in one size on the screen; valid until the next Trim.
  struct Font {
    ScaledFontPtr scaled;
    bool hasColors;
    std::unordered_map<uint32_t, AtlasPicture> glyphs;  // by glyph and quarter
  };
  Font& FontAt(PangoFont* font, float scale);
  // `quarter`: how far right of the whole pixel it stands, in quarters of a pixel.
  const AtlasPicture& Glyph(Font& font, uint32_t glyph, int quarter);
  const AtlasPicture& Sprite(const std::shared_ptr<const Picture>& picture, int height);
  // Plain white, on `wanted` if that is one of these textures, else on the newest one.
  AtlasPicture White(const TexturePtr& wanted);

  // Starts afresh when there are many textures. What was drawn before keeps the old ones alive.
  void Trim();

 private:
  explicit GlyphAtlas(bool hasMipmaps) : hasMipmaps_(hasMipmaps) {}

  struct Page {
    TexturePtr texture;
    int x = 0, y = 0, rowHeight = 0;
  };
  AtlasPicture Add(const Picture& picture, Vec2 offset);
  Page& PageFor(int width, int height);
  Page& AddPage();

  bool hasMipmaps_;
  std::vector<Page> pages_;
  using FontKey = std::tuple<cairo_font_face_t*, float, float, float, float>;
  std::map<FontKey, std::unique_ptr<Font>> fonts_;
  std::map<std::pair<std::shared_ptr<const Picture>, int>, AtlasPicture> sprites_;
};

}  // namespace Engine
