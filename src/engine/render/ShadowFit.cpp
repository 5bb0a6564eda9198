/*
 * Works out which squares of the world, seen along the sun, the shadow map has to cover. For turns
 * the bounds of the shadow casters into the light's space, takes depth and size from their union
 * and, if the scene is large for the camera's view, lays a smaller near part before the camera.
 * The other methods read that result: ToClip gives the matrix for drawing a part, IsIn picks its
 * casters, and AreaOn limits where in the picture shadows are looked for.
 */
#include "engine/render/ShadowFit.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// A square around the middle of the rectangle, grown to the next step.
ShadowFit::Part Fit(Vec2 center, float size, int texels) {
  constexpr float step = 1.2f;
  // Sizes are powers of 1.2, so small changes leave the texels as they are: 10 and 10.5 both
  // become about 10.7. The lower limit keeps the logarithm finite.
  size = std::pow(step, std::ceil(std::log(std::max(size, 0.01f)) / std::log(step)));
  float texel = size / texels;
  return {glm::round(center / texel) * texel, size, texel};
}

// Flat ground below everything throws no shadow that anyone sees: the map needn't reach as far.
bool IsGround(const Bounds& bounds, float lowestTop) {
  Vec3 size = bounds.Size();
  return size.y <= 0.01f * std::max(size.x, size.z) && bounds.max.y <= lowestTop + 0.01f;
}

}  // namespace

Matrix4 ShadowFit::ToClip(const Part& part) const {
  // Maps the part's square and the span from nearest to farthest to -1..1 on each axis. The margin
  // that For adds keeps the span above 0.
  Vec3 scale(2 / part.size, 2 / part.size, 2 / (farthest - nearest));
  Vec3 middle(part.center, (nearest + farthest) / 2);
  return Compose(-middle * scale, Identity, scale) * worldToLight;
}

bool ShadowFit::IsIn(const Part& part, const Bounds& caster) const {
  Bounds bounds = caster.Transformed(worldToLight);
  // Two boxes overlap when their middles are closer than their half sizes together. Depth isn't
  // compared.
  Vec2 away = glm::abs(Vec2(bounds.Center()) - part.center), reach = Vec2(bounds.Extents()) + part.size / 2;
  return away.x < reach.x && away.y < reach.y;
}

Rect ShadowFit::AreaOn(const Bounds& bounds, const View& view) const {
  if (!isNeeded) return {};
  Vec3 sun = view.sun.direction;
  if (sun.y > -0.05f) return view.area;  // they are nearly endless
  Matrix4 lightToWorld = glm::inverse(worldToLight);
  Vec3 blur(far.size * 0.02f, far.size * 0.02f, 0), low = casters.min - blur, high = casters.max + blur;
  Bounds seen;
  for (float x : {low.x, high.x}) {
    for (float y : {low.y, high.y}) {
      // The four edges of the casters' box that run along the light are followed to the lowest and
      // highest level of the bounds. Their crossings there frame the shadow.
      Vec3 start = TransformPoint(lightToWorld, {x, y, low.z});
      for (float height : {bounds.min.y, bounds.max.y}) {
        Vec4 place = view.from.worldToClip * Vec4(start + sun * ((height - start.y) / sun.y), 1);
        // A point beside or behind the camera has no usable place in the picture.
        if (place.w < 0.01f) return view.area;
        seen.Add(Vec3(place) / place.w);
      }
    }
  }
  Vec2 middle = view.area.Center(), half = view.area.Size() * 0.5f;
  Vec2 from = glm::max(glm::floor(middle + Vec2(seen.min) * half), view.area.Min());
  Vec2 to = glm::min(glm::ceil(middle + Vec2(seen.max) * half), view.area.Max());
  // If the shadow lies outside the picture, this makes the area empty instead of negative.
  to = glm::max(from, to);
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

ShadowFit ShadowFit::For(const View& view, int texels) {
  ShadowFit fit;
  if (view.sun.shadowStrength <= 0 || view.sun.color == Vec3(0)) return fit;

  // A sun straight overhead is parallel to Up, which then can't fix the turn about the light's
  // axis.
  Vec3 up = std::abs(view.sun.direction.y) > 0.999f ? Forward : Up;
  fit.worldToLight = glm::inverse(Compose(Zero, LookRotation(view.sun.direction, up), One));
  float lowestTop = INFINITY;
  for (const DrawItem& item : view.items) {
    if (item.castsShadows) lowestTop = std::min(lowestTop, item.bounds.max.y);
  }
  Bounds& casters = fit.casters;
  float closest = INFINITY;  // from the camera to what it sees
  for (const DrawItem& item : view.items) {
    if (!item.castsShadows || IsGround(item.bounds, lowestTop)) continue;
    casters.Add(item.bounds.Transformed(fit.worldToLight));
    // Casters out of sight stay in the bounds, as their shadows may fall into view, but don't
    // decide where the near part lies.
    if (!item.isInSight) continue;
    closest = std::min(closest, glm::distance(item.bounds.Center(), view.from.position));
  }
  if (casters.IsEmpty()) return fit;
  fit.isNeeded = true;

  float margin = casters.Size().z * 0.01f + 0.01f;
  fit.nearest = casters.min.z - margin;
  fit.farthest = casters.max.z + margin;
  float size = std::max(casters.Size().x, casters.Size().y) * 1.02f;
  fit.near = fit.far = Fit(Vec2(casters.Center()), size, texels);

  // In a scene much larger than what the camera looks at, that place gets a part of its own.
  float focus = std::clamp(closest, 1.0f, 60.0f);
  // With the closest caster 8 m away, a scene wider than 40 m gets a near part of at least 20 m,
  // centred 8 m before the camera. With none in sight the focus is 60 m.
  if (size > focus * 5) {
    fit.hasFarPart = true;
    Vec3 middle = TransformPoint(fit.worldToLight, view.from.position + view.from.forward * focus);
    fit.near = Fit(Vec2(middle), focus * 2.5f, texels);
  }
  return fit;
}

}  // namespace Engine
