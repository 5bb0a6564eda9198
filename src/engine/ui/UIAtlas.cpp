/*
 * Packs small white pictures into shared texture pages and remembers where each one lies. A
 * request first looks for a cached shape; if there is none, the picture is drawn and Add puts it
 * in rows on the last page, opening a new page when that is full. Shapes are never removed, so
 * sizes and radii are clamped, and radii also rounded, to limit how many there can be.
 */
#include "engine/ui/UIAtlas.h"

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

constexpr int PageSize = 512;
constexpr int MaxSymbolPixels = 256;  // larger ones are drawn enlarged
constexpr int ShadowPixels = 32;

Picture DrawShadowCorner(float radius) {
  Picture picture(ShadowPixels, ShadowPixels, Color::White);
  for (int y = 0; y < ShadowPixels; ++y) {
    for (int x = 0; x < ShadowPixels; ++x) {
      // In blurs, from the box's corner inwards.
      Vec2 point = Vec2(x, y) / float(ShadowPixels - 1) * (radius + 2) - Vec2(1);
      Vec2 toCenter = glm::max(Vec2(radius) - point, Vec2(0));
      // Distance outside the rounded edge, in blurs. The alpha goes from 0 at one blur outside,
      // through 0.5 on the edge, to 1 at one blur inside.
      float outside =
          point.x < radius && point.y < radius ? glm::length(toCenter) - radius : -std::min(point.x, point.y);
      float depth = std::clamp((1 - outside) / 2, 0.0f, 1.0f);
      picture.Set(x, y, Color::White.WithAlpha(depth * depth * (3 - 2 * depth)));
    }
  }
  return picture;
}

}  // namespace

UIAtlas& UIAtlas::Shared() {
  static UIAtlas* atlas = new UIAtlas;
  return *atlas;
}

UIAtlas::Shape UIAtlas::Solid() {
  if (!solid_.texture) {
    solid_ = Add(Picture(4, 4, Color::White));
    // A single point amid white pixels, so that filtering reads nothing else.
    Vec2 middle = solid_.uv.Center();
    solid_.uv = {middle.x, middle.y, 0, 0};
  }
  return solid_;
}

UIAtlas::Shape UIAtlas::Symbol(Icon icon, int pixels) {
  pixels = std::clamp(pixels, 1, MaxSymbolPixels);
  Shape& shape = symbols_[{icon, pixels}];
  if (!shape.texture) shape = Add(DrawIcon(icon, pixels));
  return shape;
}

UIAtlas::Shape UIAtlas::ShadowCorner(float radiusInBlurs) {
  // Steps of a quarter: 1.1 gives 4 and is drawn as 1.0.
  int quarters = int(std::lround(std::clamp(radiusInBlurs, 0.0f, 8.0f) * 4));
  Shape& shape = shadows_[quarters];
  if (!shape.texture) {
    shape = Add(DrawShadowCorner(float(quarters) / 4));
    Vec2 half = Vec2(0.5f / PageSize);  // from the middle of the first pixel to that of the last
    shape.uv = {shape.uv.x + half.x, shape.uv.y + half.y, shape.uv.width - 2 * half.x,
                shape.uv.height - 2 * half.y};
  }
  return shape;
}

// A free line of pixels around each shape keeps its neighbours from showing at its edges.
UIAtlas::Shape UIAtlas::Add(const Picture& alpha) {
  // Moves on to a new row when needed: of three 200 pixel squares, two stand at x 1 and 202, the
  // third at x 1, y 202.
  auto hasRoom = [&](Page& page) {
    if (page.x + alpha.width + 1 > PageSize) {
      page.x = 1;
      page.y += page.rowHeight + 1;
      page.rowHeight = 0;
    }
    return page.y + alpha.height + 1 <= PageSize;
  };
  // A new page isn't checked again, so a picture may be at most 510 pixels wide and high.
  if (pages_.empty() || !hasRoom(pages_.back())) {
    auto texture =
        std::make_shared<Texture>(Picture(PageSize, PageSize, Color::White.WithAlpha(0)), "interface");
    texture->wrap = TextureWrap::Clamp;
    texture->hasMipmaps = false;
    pages_.push_back({texture, 1, 1, 0});
  }
  Page& page = pages_.back();
  page.texture->SetPixels(page.x, page.y, alpha);
  Vec2 min = Vec2(page.x, page.y) / float(PageSize), size = Vec2(alpha.width, alpha.height) / float(PageSize);
  page.x += alpha.width + 1;
  page.rowHeight = std::max(page.rowHeight, alpha.height);
  return {page.texture, {min.x, min.y, size.x, size.y}};
}

}  // namespace Engine
