#include "engine/images/Mosaic.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr int sampling = 3;  // points along a pixel's edge, for soft edges

uint32_t Mixed(uint32_t x, uint32_t y, uint32_t seed) {
  uint32_t value = x * 374761393u + y * 668265263u + seed * 2246822519u;
  value = (value ^ value >> 13) * 1274126177u;
  return value ^ value >> 16;
}

// The shapes of a tile, from (0, 0) to (1, 1). They come in all sizes and turns: the tracker would take equal
// ones of two prints for the same place.
bool IsInShape(uint32_t kind, Vec2 at, float size, float turn) {
  Vec2 middle = at - 0.5f, along(std::cos(turn), std::sin(turn));
  Vec2 turned(glm::dot(middle, along), glm::dot(middle, Vec2(-along.y, along.x)));
  switch (kind) {
    case 0:
      return turned.x > 0.25f * size - 0.12f;  // a part of it
    case 1:
      return glm::length(at) < 0.65f + 0.35f * size;  // a quarter of a disc
    case 2:
      return glm::length(middle + along * 0.1f) < 0.2f + 0.18f * size;  // a disc
    case 3:
      return std::abs(turned.x) + std::abs(turned.y) < 0.3f + 0.2f * size;  // a diamond
    case 4:
      return std::abs(glm::length(at) - 0.45f - 0.3f * size) < 0.08f + 0.1f * size;  // a bow
    case 5:
      return std::min(std::abs(turned.x), std::abs(turned.y)) < 0.06f + 0.1f * size;  // a cross
    default:
      return int((turned.x + 2) * (4 + 5 * size)) % 2 == 0;  // stripes
  }
}

class Mosaic {
 public:
  Mosaic(int edge, const MosaicColors& colors, uint32_t seed) : colors_(colors), seed_(seed) {
    for (int way : {0, 1}) {
      for (float at = 0; at < float(edge); at += Between(38, 76, way, cuts_[way].size()))
        cuts_[way].push_back(at);
      cuts_[way].push_back(float(edge));
    }
  }

  Color At(Vec2 place) const {  // in pixels
    uint32_t cell[2];
    Vec2 at;
    for (int way : {0, 1}) {
      auto next = std::upper_bound(cuts_[way].begin() + 1, cuts_[way].end() - 1, place[way]);
      cell[way] = uint32_t(next - cuts_[way].begin());
      at[way] = (place[way] - next[-1]) / (next[0] - next[-1]);
    }
    uint32_t chance = Mixed(cell[0], cell[1], seed_);
    if (chance & 1) at = {at.y, 1 - at.x};
    if (chance & 2) at = Vec2(1) - at;
    size_t below = (chance >> 8) % colors_.size();
    size_t above = (below + 1 + (chance >> 16) % (colors_.size() - 1)) % colors_.size();
    float size = Between(0, 1, cell[0], cell[1] + 100), turn = Between(0, 2 * Pi, cell[0] + 100, cell[1]);
    return colors_[IsInShape((chance >> 4) % 7, at, size, turn) ? above : below];
  }

 private:
  float Between(float low, float high, size_t x, size_t y) const {
    return low + (high - low) * float(Mixed(uint32_t(x), uint32_t(y), seed_ + 31) >> 8) / float(1 << 24);
  }

  MosaicColors colors_;
  uint32_t seed_;
  std::vector<float> cuts_[2];  // between columns and between rows
};

}  // namespace

Picture DrawMosaic(int edge, const MosaicColors& colors, uint32_t seed) {
  Mosaic mosaic(edge, colors, seed);
  Picture picture(edge, edge);
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      Vec3 sum(0);
      for (int i = 0; i < sampling * sampling; ++i) {
        Vec2 point(x + (i % sampling + 0.5f) / sampling, y + (i / sampling + 0.5f) / sampling);
        Color color = mosaic.At(point);
        sum += Vec3(color.r, color.g, color.b);
      }
      sum /= float(sampling * sampling);
      picture.Set(x, y, {sum.x, sum.y, sum.z});
    }
  }
  return picture;
}

}  // namespace Engine
