#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "engine/render/Texture.h"

namespace Engine {

// Flat pictures, as the UI and labels make them: coloured, textured, with round corners. The renderer draws a
// list with one call for each batch.
struct OverlayVertex {
  Vec3 position;  // in the list's own space
  Vec2 uv;
  uint32_t color;  // as Pack makes it; not premultiplied
  // For rounded boxes: the place inside the box and the box's half size, in the list's units, the corner
  // radius and the width of the border (0: filled). A half size of 0 means a plain quad.
  Vec2 boxPoint{0};
  Vec2 boxHalfSize{0};
  float radius = 0;
  float border = 0;

  static uint32_t Pack(Color color) {  // 0xAABBGGRR
    auto part = [](float value) { return uint32_t(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
    return part(color.a) << 24 | part(color.b) << 16 | part(color.g) << 8 | part(color.r);
  }
};

struct OverlayBatch {
  TexturePtr texture;     // none: plain colour
  bool isGlyphs = false;  // the texture's alpha is the shape, its colours are ignored
  bool hasClip = false;
  Rect clip;  // in the list's own space
  uint32_t firstIndex = 0, indexCount = 0;
};

struct OverlayList {
  std::vector<OverlayVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<OverlayBatch> batches;  // drawn in order

  // Where the list lies. On the screen: `toWorld` leads to pixels, origin at the bottom left. In the world:
  // to world space; then it is drawn with the scene by each camera that sees `layer`.
  bool isOnScreen = true;
  Matrix4 toWorld{1};
  int layer = 0;
  int order = 0;           // lower ones are drawn first
  bool testsDepth = true;  // in the world only
  uint32_t version = 0;    // grows with each change: an unchanged list isn't sent to the card again
};

}  // namespace Engine
