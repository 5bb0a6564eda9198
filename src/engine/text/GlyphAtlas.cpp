/*
 * Draws glyphs with Cairo, resizes sprites, packs both into shared square textures and remembers
 * where each went. A caller gets a font from FontAt and passes it to Glyph: the first request
 * draws the glyph and places it through Add and PageFor, later ones return the stored entry. The
 * screen atlas hints lightly and has no mipmaps; the world atlas has mipmaps and no hinting. Trim
 * empties pages and caches together, which ends the references handed out before.
 */
#include "engine/text/GlyphAtlas.h"

#include <cairo-ft.h>

#include <algorithm>
#include <cmath>

#include FT_FREETYPE_H

namespace Engine {
namespace {

constexpr int PageSize = 1024;
constexpr size_t MaxPages = 6;
constexpr int WhiteSize = 8;  // a white square in the corner of each page

using SurfacePtr = std::unique_ptr<cairo_surface_t, Releaser<cairo_surface_destroy>>;
using CairoPtr = std::unique_ptr<cairo_t, Releaser<cairo_destroy>>;

bool HasColors(cairo_scaled_font_t* font) {
  FT_Face face = cairo_ft_scaled_font_lock_face(font);
  bool hasColors = face && FT_HAS_COLOR(face);
  if (face) cairo_ft_scaled_font_unlock_face(font);
  return hasColors;
}

// From Cairo's rows, top first and premultiplied, to a picture.
Picture TakePicture(cairo_surface_t* surface, bool hasColors) {
  // Cairo may still hold back drawing; the pixels can be read directly only after a flush.
  cairo_surface_flush(surface);
  int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
  int stride = cairo_image_surface_get_stride(surface);
  const uint8_t* data = cairo_image_surface_get_data(surface);
  Picture picture(width, height, Color::White.WithAlpha(0));
  for (int y = 0; y < height; ++y) {
    // The picture's row 0 is the bottom one: with a height of 10 it is read from Cairo's row 9.
    const uint8_t* from = data + size_t(height - 1 - y) * stride;
    uint8_t* to = picture.Row(y);
    for (int x = 0; x < width; ++x, to += 4) {
      if (!hasColors) {
        // The surface has one byte of coverage per pixel. It becomes the alpha, and the colour
        // stays the white that the picture was filled with.
        to[3] = from[x];
        continue;
      }
      uint32_t pixel;
      std::copy_n(from + x * 4, 4, reinterpret_cast<uint8_t*>(&pixel));
      uint32_t alpha = pixel >> 24;
      // Besides having nothing to show, such a pixel would make the division below fail.
      if (alpha == 0) continue;
      for (int channel = 0; channel < 3; ++channel) {
        // Undoes the premultiplication: 64 at alpha 128 becomes 64 * 255 / 128 = 127. The shifts
        // 16, 8 and 0 pick red, green and blue.
        to[channel] = uint8_t(std::min(255u, ((pixel >> (16 - 8 * channel)) & 255) * 255 / alpha));
      }
      to[3] = uint8_t(alpha);
    }
  }
  return picture;
}

}  // namespace

GlyphAtlas& GlyphAtlas::ForScreen() {
  static GlyphAtlas* atlas = new GlyphAtlas(false);
  return *atlas;
}

GlyphAtlas& GlyphAtlas::ForWorld() {
  static GlyphAtlas* atlas = new GlyphAtlas(true);
  return *atlas;
}

GlyphAtlas::Font& GlyphAtlas::FontAt(PangoFont* font, float scale) {
  cairo_scaled_font_t* original = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(font));
  cairo_font_face_t* face = cairo_scaled_font_get_font_face(original);
  cairo_matrix_t size, identity;
  cairo_scaled_font_get_font_matrix(original, &size);
  cairo_matrix_init_identity(&identity);
  // The scale goes into the font's matrix while the drawing matrix stays the identity, so glyphs
  // are drawn at their final size in pixels. The scaled values are also the key: another scale
  // gets its own entry.
  for (double* value : {&size.xx, &size.xy, &size.yx, &size.yy}) *value *= scale;
  auto& place = fonts_[{face, float(size.xx), float(size.xy), float(size.yx), float(size.yy)}];
  if (!place) {
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    // Horizontal strokes get sharp edges; places and widths stay.
    cairo_font_options_set_hint_style(options, hasMipmaps_ ? CAIRO_HINT_STYLE_NONE : CAIRO_HINT_STYLE_SLIGHT);
    ScaledFontPtr scaled(cairo_scaled_font_create(face, &size, &identity, options));
    cairo_font_options_destroy(options);
    bool hasColors = HasColors(scaled.get());
    place.reset(new Font{std::move(scaled), hasColors, {}});
  }
  return *place;
}

const AtlasPicture& GlyphAtlas::Glyph(Font& font, uint32_t glyph, int quarter) {
  // Four places per glyph share one key: glyph 10 at quarter 3 is 43, so `quarter` must be from 0
  // to 3. An entry without ink, such as a space, stays empty and isn't measured again.
  auto [place, isNew] = font.glyphs.try_emplace(glyph * 4 + quarter);
  if (!isNew) return place->second;
  cairo_glyph_t drawn{glyph, quarter / 4.0, 0};
  cairo_text_extents_t ink;
  cairo_scaled_font_glyph_extents(font.scaled.get(), &drawn, 1, &ink);
  if (ink.width <= 0 || ink.height <= 0) return place->second;
  // Whole pixels around the ink, plus one on each side for soft edges. With x_bearing 0.6, quarter
  // 2 and width 5.2 the ink runs from 1.1 to 6.3, so left is 0, right is 8 and the picture 8 wide.
  int left = int(std::floor(ink.x_bearing + drawn.x)) - 1, top = int(std::floor(ink.y_bearing)) - 1;
  int right = int(std::ceil(ink.x_bearing + drawn.x + ink.width)) + 1;
  int bottom = int(std::ceil(ink.y_bearing + ink.height)) + 1;
  SurfacePtr surface(cairo_image_surface_create(font.hasColors ? CAIRO_FORMAT_ARGB32 : CAIRO_FORMAT_A8,
                                                std::min(right - left, PageSize - 8),
                                                std::min(bottom - top, PageSize - 8)));
  CairoPtr cairo(cairo_create(surface.get()));
  cairo_set_scaled_font(cairo.get(), font.scaled.get());
  cairo_set_source_rgb(cairo.get(), 1, 1, 1);
  // Moves the glyph's origin so that the corner at left and top falls on the surface's first
  // pixel.
  drawn.x -= left;
  drawn.y -= top;
  cairo_show_glyphs(cairo.get(), &drawn, 1);
  Picture picture = TakePicture(surface.get(), font.hasColors);
  // Cairo counts downwards from the baseline, the area upwards. With top -9 and a height of 12 the
  // bottom edge is at 9 - 12 = -3, three pixels below the baseline.
  return place->second = Add(picture, {left, -top - picture.height});
}

const AtlasPicture& GlyphAtlas::Sprite(const std::shared_ptr<const Picture>& picture, int height) {
  height = std::clamp(height, 1, 256);
  // The key holds the picture itself, so its address can't pass to another picture while the entry
  // exists.
  auto [place, isNew] = sprites_.try_emplace({picture, height});
  if (isNew && !picture->IsEmpty()) {
    // Keeps the proportions: 200 x 100 at height 24 becomes 48 wide. A very wide picture is
    // squeezed into half a page.
    int width = std::clamp(height * picture->width / picture->height, 1, PageSize / 2);
    place->second = Add(Resized(*picture, width, height), {0, 0});
  }
  return place->second;
}

AtlasPicture GlyphAtlas::White(const TexturePtr& wanted) {
  if (pages_.empty()) AddPage();
  bool isOurs = std::any_of(pages_.begin(), pages_.end(), [&](Page& page) { return page.texture == wanted; });
  // The middle of the white square as a rectangle without size, so that every corner of a plain
  // shape reads the same white spot.
  constexpr float Center = WhiteSize * 0.5f / PageSize;
  return {isOurs ? wanted : pages_.back().texture, {Center, Center, 0, 0}, {}};
}

void GlyphAtlas::Trim() {
  if (pages_.size() <= MaxPages) return;
  // All three go together: cached entries would otherwise keep pointing to textures that are no
  // longer pages here.
  pages_.clear();
  fonts_.clear();
  sprites_.clear();
}

AtlasPicture GlyphAtlas::Add(const Picture& picture, Vec2 offset) {
  Page& page = PageFor(picture.width, picture.height);
  page.texture->SetPixels(page.x, page.y, picture);
  float texel = 1.0f / PageSize;
  AtlasPicture added{page.texture,
                     {page.x * texel, page.y * texel, picture.width * texel, picture.height * texel},
                     {offset.x, offset.y, float(picture.width), float(picture.height)}};
  // Keeps neighbours from bleeding in when the texture is filtered. Smaller mipmap levels blend
  // pixels from further apart, so they need more room.
  int gap = hasMipmaps_ ? 4 : 1;
  page.x += picture.width + gap;
  page.rowHeight = std::max(page.rowHeight, picture.height + gap);
  return added;
}

// Fills the newest page row by row; earlier pages aren't tried again. At x 1000 a width of 30
// would end at 1030, so a new row starts below the tallest picture of the last. The reference
// holds until AddPage lets the vector grow.
GlyphAtlas::Page& GlyphAtlas::PageFor(int width, int height) {
  if (!pages_.empty()) {
    Page& page = pages_.back();
    if (page.x + width > PageSize) {
      page.x = 0;
      page.y += page.rowHeight;
      page.rowHeight = 0;
    }
    if (page.y + height <= PageSize) return page;
  }
  return AddPage();
}

GlyphAtlas::Page& GlyphAtlas::AddPage() {
  Picture picture(PageSize, PageSize, Color::White.WithAlpha(0));
  for (int y = 0; y < WhiteSize; ++y) std::fill_n(picture.Row(y), WhiteSize * 4, uint8_t(255));
  auto texture = std::make_shared<Texture>(std::move(picture), "Glyphs");
  texture->wrap = TextureWrap::Clamp;
  texture->hasMipmaps = hasMipmaps_;
  // The first row starts right of the white square and is at least 16 high, so later rows, which
  // start at x 0, pass below the square.
  return pages_.emplace_back(Page{std::move(texture), 2 * WhiteSize, 0, 2 * WhiteSize});
}

}  // namespace Engine
