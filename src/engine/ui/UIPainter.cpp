/*
 * Turns boxes, sectors, shadows, symbols and text, given in an element's own units, into vertices,
 * indices and batches of an OverlayList. Shapes are cut into four-cornered pieces, which Add moves
 * into the list's space, tints and appends; text goes through TextLayout instead. The matrix,
 * pixel density and tint given at the start hold for all calls on one painter. Pieces land in the
 * list in the order of the calls.
 */
#include "engine/ui/UIPainter.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/ui/UIAtlas.h"

namespace Engine {

namespace {

Color Multiplied(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

Rect Grown(Rect area, float by) {
  return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

// Goes round the area, as Add needs for its triangles 0, 1, 2 and 0, 2, 3.
std::array<Vec2, 4> CornersOf(Rect area) {
  Vec2 min = area.Min(), max = area.Max();
  return {min, Vec2(min.x, max.y), max, Vec2(max.x, min.y)};
}

}  // namespace

UIPainter::UIPainter(OverlayList& list, const Matrix4& toList, float pixelsPerUnit, Color color)
    : list_(list),
      toList_(toList),
      pixelsPerUnit_(pixelsPerUnit),
      color_(color),
      scale_(glm::length(Vec3(toList[0])), glm::length(Vec3(toList[1]))),
      isStraight_(toList[0].y == 0 && toList[0].z == 0 && toList[1].x == 0 && toList[1].z == 0) {}

// Edges on whole pixels are sharp. Thin things keep at least one.
Rect UIPainter::OnPixels(Rect area) const {
  // A turned element has no edges along the pixels, and a scale of 0 can't be divided by.
  if (!list_.isOnScreen || !isStraight_ || scale_.x == 0 || scale_.y == 0) return area;
  Vec2 origin = Vec2(toList_[3]) * pixelsPerUnit_, scale = Vec2(toList_[0].x, toList_[1].y) * pixelsPerUnit_;
  // Rounds edges, not sizes, so boxes that share an edge at pixel 10.4 both put it at 10 and leave
  // no gap. A line from 10.3 to 10.4 would vanish and is widened to 10 to 11.
  Vec2 min = glm::round(origin + area.Min() * scale), max = glm::round(origin + area.Max() * scale);
  if (area.width > 0 && min.x == max.x) max.x = min.x + 1;
  if (area.height > 0 && min.y == max.y) max.y = min.y + 1;
  min = (min - origin) / scale;
  max = (max - origin) / scale;
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

UIPainter::Source UIPainter::SourceOf(const Surface& surface) {
  if (surface.texture) return {surface.texture, surface.part, false};
  auto solid = UIAtlas::Shared().Solid();
  return {solid.texture, solid.uv, true};
}

// The area must not be empty. A position outside it gives a share below 0 or above 1, so uv and
// boxPoint run on evenly.
UIPainter::Corner UIPainter::CornerAt(Vec2 position, Rect area, const Source& source) {
  Vec2 share = (position - area.Min()) / area.Size();
  return {position, source.part.Min() + share * source.part.Size(), position - area.Center()};
}

// A halfSize of 0 stands for a plain box. The radius stops at half the shorter side: 30 on a 100
// by 20 box becomes 10.
UIPainter::BoxShape UIPainter::ShapeOf(Rect area, const Surface& surface) {
  if (surface.radius <= 0 && surface.border <= 0) return {};
  Vec2 halfSize = area.Size() * 0.5f;
  return {halfSize, std::min({surface.radius, halfSize.x, halfSize.y}), surface.border};
}

void UIPainter::Box(Rect area, const Surface& surface) {
  if (area.width <= 0 || area.height <= 0) return;
  area = OnPixels(area);
  Source source = SourceOf(surface);
  BoxShape shape = ShapeOf(area, surface);
  // Round corners need room for their soft edge.
  Rect drawn = shape.halfSize.x > 0 ? Grown(area, 1 / (pixelsPerUnit_ * std::max(scale_.x, 1e-3f))) : area;
  Corners corners;
  auto positions = CornersOf(drawn);
  // Measured from area, not drawn, so the extra pixel lies outside the shape and doesn't enlarge
  // it.
  for (size_t i = 0; i < 4; ++i) corners[i] = CornerAt(positions[i], area, source);
  Add(corners, source, surface.color, shape);
}

void UIPainter::Sector(Rect area, float share, bool isClockwise, const Surface& surface) {
  if (share <= 0 || area.width <= 0 || area.height <= 0) return;
  if (share >= 1) return Box(area, surface);
  area = OnPixels(area);
  Source source = SourceOf(surface);
  BoxShape shape = ShapeOf(area, surface);
  Vec2 half = area.Size() * 0.5f;
  auto atEdge = [&](float turn) {  // where the hand leaves the box
    Vec2 hand(std::sin(turn * 2 * Pi) * (isClockwise ? 1 : -1), std::cos(turn * 2 * Pi));
    float reach =
        std::min(half.x / std::max(std::abs(hand.x), 1e-6f), half.y / std::max(std::abs(hand.y), 1e-6f));
    return CornerAt(area.Center() + hand * reach, area, source);
  };
  float corner = std::atan2(half.x, half.y) / (2 * Pi);
  // Between two stops the box's edge is straight, so one triangle is enough. On a square, corner
  // is 0.125, and a share of 0.25 draws two wedges: 0 to 0.125 and 0.125 to 0.25.
  const float stops[] = {0, corner, 0.5f - corner, 0.5f, 0.5f + corner, 1 - corner, 1};
  Corner center = CornerAt(area.Center(), area, source);
  for (int i = 0; i < 6 && stops[i] < share; ++i) {
    Corner from = atEdge(stops[i]), to = atEdge(std::min(stops[i + 1], share));
    // The last corner stands twice because Add wants four; the second triangle is empty.
    Add({center, from, to, to}, source, surface.color, shape);
  }
}

void UIPainter::Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uvs,
                     const TexturePtr& texture, Color color) {
  Source source = SourceOf({.texture = texture});
  Corners all;
  // Without a texture the uvs mean nothing, and all corners take the white point.
  for (size_t i = 0; i < 4; ++i) all[i] = {corners[i], texture ? uvs[i] : source.part.Min()};
  Add(all, source, color, {});
}

// Nine parts: a corner's picture four times, its last pixels along the edges and in the middle.
void UIPainter::Shadow(Rect box, float radius, float blur, Color color) {
  auto corner = UIAtlas::Shared().ShadowCorner(radius / std::max(blur, 0.01f));
  Rect area = Grown(box, blur);
  // Opposite corners must not overlap. For a 20 by 20 box with radius 10 and blur 18, the reach of
  // 46 stops at 28, and only 28/46 of the picture is used each way.
  Vec2 reach = glm::min(Vec2(radius + 2 * blur), area.Size() * 0.5f);
  const float xs[] = {area.x, area.x + reach.x, area.x + area.width - reach.x, area.x + area.width};
  const float ys[] = {area.y, area.y + reach.y, area.y + area.height - reach.y, area.y + area.height};
  Vec2 from = corner.uv.Min(), to = from + corner.uv.Size() * reach / (radius + 2 * blur);
  // The middle two are equal, so the edges and the centre stretch a single line or point of the
  // picture; the far side mirrors the near one.
  const float us[] = {from.x, to.x, to.x, from.x}, vs[] = {from.y, to.y, to.y, from.y};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      auto at = [&](int x, int y) {
        return Corner{{xs[column + x], ys[row + y]}, {us[column + x], vs[row + y]}};
      };
      Add({at(0, 0), at(0, 1), at(1, 1), at(1, 0)}, {corner.texture, {}, true}, color, {});
    }
  }
}

void UIPainter::Symbol(Icon icon, Rect area, Color color) {
  if (icon == Icon::None) return;
  float side = std::min(area.width, area.height), scale = std::max(scale_.x, scale_.y);
  // While an element grows or shrinks, a few sizes have to do.
  if (scale != 1 && scale > 0) scale = std::exp2(std::ceil(std::log2(scale) * 2) / 2);
  // A scale of 1.2 has become about 1.41 here, the next half power of two, so up to the atlas's
  // limit the picture is shrunk rather than enlarged.
  auto shape = UIAtlas::Shared().Symbol(icon, int(std::lround(side * scale * pixelsPerUnit_)));
  Vec2 min = area.Center() - Vec2(side / 2);
  Rect square = OnPixels({min.x, min.y, side, side});
  Source source{shape.texture, shape.uv, true};
  Corners corners;
  auto positions = CornersOf(square);
  for (size_t i = 0; i < 4; ++i) corners[i] = CornerAt(positions[i], square, source);
  Add(corners, source, color, {});
}

void UIPainter::Text(const TextLayout& text, Vec2 topLeft, Color color) {
  TextPlacement placement;
  placement.toList = toList_ * glm::translate(Matrix4(1), Vec3(topLeft, 0));
  placement.pixelsPerUnit = pixelsPerUnit_;
  placement.color = Multiplied(color_, color);
  placement.sight = sight_;
  // One false from AppendTo keeps isComplete_ false, whatever text follows.
  isComplete_ &= text.AppendTo(list_, placement);
}

void UIPainter::Add(const Corners& corners, const Source& source, Color color, const BoxShape& shape) {
  // Comes before the indices are added, since a new batch takes its firstIndex from their count.
  OverlayBatch& batch = BatchFor(source);
  uint32_t packed = OverlayVertex::Pack(Multiplied(color_, color)), first = uint32_t(list_.vertices.size());
  float lengthScale = std::min(scale_.x, scale_.y);
  for (const Corner& corner : corners) {
    OverlayVertex vertex;
    vertex.position = TransformPoint(toList_, Vec3(corner.position, 0));
    vertex.uv = corner.uv;
    vertex.color = packed;
    vertex.boxPoint = corner.boxPoint * scale_;
    vertex.boxHalfSize = shape.halfSize * scale_;
    // The smaller scale keeps the corners round and the radius within half of either side, even
    // when the element is stretched.
    vertex.radius = shape.radius * lengthScale;
    vertex.border = shape.border * lengthScale;
    list_.vertices.push_back(vertex);
  }
  for (uint32_t corner : {0, 1, 2, 0, 2, 3}) list_.indices.push_back(first + corner);
  batch.indexCount += 6;
}

OverlayBatch& UIPainter::BatchFor(const Source& source) {
  if (!list_.batches.empty()) {
    OverlayBatch& last = list_.batches.back();
    // Looks only at the last batch, because joining an earlier one would change what covers what:
    // textures A, B, A give three batches.
    if (last.texture == source.texture && last.isGlyphs == source.isShape) return last;
  }
  OverlayBatch& batch = list_.batches.emplace_back();
  batch.texture = source.texture;
  batch.isGlyphs = source.isShape;
  batch.firstIndex = uint32_t(list_.indices.size());
  return batch;
}

}  // namespace Engine
