/*
 * Answers three questions about a view: whether a box may be in sight, how coarse its things may
 * be, and what its picture depends on. The last goes value by value into a Fingerprint, so a new
 * field that changes the picture has to be added in AddTo as well.
 */
#include "engine/render/View.h"

#include <algorithm>

#include "engine/render/Fingerprint.h"
#include "engine/render/Material.h"

namespace Engine {

bool ViewPoint::Sees(const Bounds& bounds) const {
  if (bounds.IsEmpty()) return false;
  Matrix4 rows = glm::transpose(worldToClip);
  Vec3 center = bounds.Center(), half = bounds.Extents();
  for (int axis = 0; axis < 3; ++axis) {
    for (float side : {1.0f, -1.0f}) {
      // The matrix's last row plus or minus another gives a side of the visible space. A box is
      // out if even its corner farthest inwards lies behind one such plane.
      Vec4 plane = rows[3] + rows[axis] * side;
      if (glm::dot(Vec3(plane), center) + glm::dot(glm::abs(Vec3(plane)), half) + plane.w < 0) return false;
    }
  }
  return true;
}

float View::Coarseness() const {
  constexpr float crowd = 400;
  // Up to 400 items give 1, and 1000 give 2.5.
  return std::max(1.0f, items.size() / crowd);
}

void View::AddTo(Fingerprint& sum) const {
  sum.Add(from.worldToClip, from.position, from.forward, target, width, height, area, clearMode, background);
  for (const DrawItem& item : items) {
    if (item.bounds.Extents() == Zero) continue;  // shrunk to a point, as projects that AR hasn't placed yet
    sum.Add(item.mesh, item.mesh->Version(), item.subMesh, item.material->Version(), item.toWorld,
            item.order);
    // A red of -1 tells an item without its own colour from one that is black.
    sum.Add(item.color.value_or(Color{-1, 0, 0, 0}), item.castsShadows, item.receivesShadows, item.isInSight);
  }
  for (const OverlayList* list : overlays) {
    sum.Add(list, list->version, list->toWorld, list->order, list->testsDepth);
  }
  sum.Add(sun.direction, sun.color, sun.shadowStrength, sun.hasSoftShadows);
  for (const LocalLight& light : lights) {
    sum.Add(light.position, light.range, light.color, light.direction, light.innerCosine, light.outerCosine);
  }
  sum.Add(sky.kind, sky.top, sky.horizon, sky.ground, sky.picture.get(), sky.rotation);
  sum.Add(ambient.above, ambient.around, ambient.below, ambient.comesFromSky, ambient.intensity,
          textureHalvings);
}

}  // namespace Engine
