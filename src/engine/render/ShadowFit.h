#pragma once
#include "engine/render/View.h"

namespace Engine {

// Which part of the world the shadow map covers: a near part in full detail and, in large scenes, a far part.
// The parts lie side by side in the map. They move in whole texels and grow in steps, so that shadows stand
// still while things and cameras move.
struct ShadowFit {
  struct Part {
    Vec2 center;  // across the light, metres
    float size = 0, texel = 0;
  };

  bool isNeeded = false;
  bool hasFarPart = false;
  Part near, far;
  Matrix4 worldToLight{1};          // x and y across the light, z along it: metres
  float nearest = 0, farthest = 1;  // along the light
  Bounds casters;                   // in the light's space

  Matrix4 ToClip(const Part& part) const;
  bool IsIn(const Part& part, const Bounds& caster) const;

  // The part of the picture in which shadows may fall on what lies within these bounds.
  Rect AreaOn(const Bounds& bounds, const View& view) const;

  static ShadowFit For(const View& view, int texels);
};

}  // namespace Engine
