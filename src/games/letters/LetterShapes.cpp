/*
 * Keeps the letters as strokes of checkpoints and derives their smooth paths and pictures from
 * them. DrawLetter goes along each path piece by piece and sets the opacity of the pixels near it
 * by their distance to that piece. The picture's color stays white, so whoever shows it can tint
 * it.
 */
#include "games/letters/LetterShapes.h"

#include <algorithm>
#include <cmath>

#include "games/letters/SmoothCurve.h"

namespace Mokura::Games {

namespace {

// No checkpoint lies on the way of another stroke.
const std::vector<LetterShape> letters = {
    {"A",
     {{{{-2.5f, -3.3f}, {-1.3f, 0}, {0, 3.3f}, {1.3f, 0}, {2.5f, -3.3f}}, 1},
      {{{-0.8f, -1.2f}, {0.8f, -1.2f}}, 2}}},
    {"B",
     {{{{-1.85f, 3.2f}, {-1.85f, 0}, {-1.85f, -3.2f}}, 1},
      {{{-0.95f, 3.2f},
        {0.9f, 2.9f},
        {1.2f, 1.2f},
        {-0.3f, 0.2f},
        {1.6f, -0.8f},
        {1.2f, -2.8f},
        {-0.95f, -3.2f}},
       2}}},
    {"i", {{{{0, 1}, {0, -1.1f}, {0, -3.2f}}, 1}, {{{0, 2.9f}}, 2}}},
    {"ا", {{{{0, 3.3f}, {0, 0}, {0, -3.3f}}, 1}}},
    {"ب", {{{{3, 1.2f}, {2.5f, -0.2f}, {0, -0.7f}, {-2.5f, -0.2f}, {-3, 1.2f}}, 1}, {{{0, -2.5f}}, 2}}},
    {"ت",
     {{{{3, 0.4f}, {2.5f, -1}, {0, -1.5f}, {-2.5f, -1}, {-3, 0.4f}}, 1},
      {{{0.8f, 1.4f}}, 2},
      {{{-0.8f, 1.4f}}, 3}}},
};

}  // namespace

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to) {
  Vec2 way = to - from;
  // The square of the length, which is what the division below needs.
  float length = glm::dot(way, way);
  // Clamping ends the line at both points: for (0, 0) to (2, 0), the point (3, 1) gives 6 / 4, cut
  // to 1, and is measured from (2, 0). A line without length is measured from its start.
  float part = length > 0 ? Clamp01(glm::dot(point - from, way) / length) : 0;
  return glm::distance(point, from + way * part);
}

std::span<const LetterShape> LetterShapes() { return letters; }

std::vector<Vec2> LetterStroke::Path() const {
  std::vector<Vec3> places;
  for (Vec2 point : points) places.emplace_back(point, 0);
  std::vector<Vec3> path = SmoothCurve::Through(places);
  return {path.begin(), path.end()};
}

Picture DrawLetter(const LetterShape& letter, int pixels) {
  constexpr float height = 8.2f, reach = strokeWidth / 2;
  float pixel = height / float(pixels);
  Picture picture(pixels, pixels, Color::White.WithAlpha(0));
  auto draw = [&](Vec2 from, Vec2 to) {
    // Serves rows as well as columns. The clamp keeps a stroke near the border inside the picture:
    // -4.1 gives 0, and 4.1 gives the last pixel.
    auto column = [&](float place) { return std::clamp(int((place + height / 2) / pixel), 0, pixels - 1); };
    // Only the box around the piece is visited, one pixel wider than the stroke so that its soft
    // border isn't cut off.
    Vec2 low = glm::min(from, to) - reach - pixel, high = glm::max(from, to) + reach + pixel;
    for (int y = column(low.y); y <= column(high.y); ++y) {
      for (int x = column(low.x); x <= column(high.x); ++x) {
        Vec2 place = (Vec2(x, y) + 0.5f) * pixel - height / 2;
        // Half opaque exactly at the border, 0.4 from the line, and fading over one pixel.
        float alpha = Clamp01((reach - DistanceToLine(place, from, to)) / pixel + 0.5f);
        uint8_t& drawn = picture.Row(y)[x * 4 + 3];
        // Neighboring pieces overlap at their ends. The larger value keeps the joint even, where a
        // sum would harden the soft border and overflow the byte.
        drawn = std::max(drawn, uint8_t(std::lround(alpha * 255)));
      }
    }
  };
  for (const LetterStroke& stroke : letter.strokes) {
    std::vector<Vec2> path = stroke.Path();
    // The first point is paired with itself, which draws a round spot. For a path of one point,
    // that is all there is.
    for (size_t i = 0; i < path.size(); ++i) draw(path[i], path[i > 0 ? i - 1 : 0]);
  }
  return picture;
}

}  // namespace Mokura::Games
