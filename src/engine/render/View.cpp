#include "engine/render/View.h"

namespace Engine {

bool ViewPoint::Sees(const Bounds& bounds) const {
  if (bounds.IsEmpty()) return false;
  Matrix4 rows = glm::transpose(worldToClip);
  Vec3 center = bounds.Center(), half = bounds.Extents();
  for (int axis = 0; axis < 3; ++axis) {
    for (float side : {1.0f, -1.0f}) {
      Vec4 plane = rows[3] + rows[axis] * side;
      if (glm::dot(Vec3(plane), center) + glm::dot(glm::abs(Vec3(plane)), half) + plane.w < 0) return false;
    }
  }
  return true;
}

}  // namespace Engine
