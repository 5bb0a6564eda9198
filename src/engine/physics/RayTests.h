#pragma once
#include <btBulletCollisionCommon.h>

#include <optional>

#include "engine/math/Geometry.h"

namespace Engine {

struct RayTouch {
  float distance;
  Vec3 normal;  // against the ray
};

// Where a ray in the shape's own space enters it, not farther than `distance`; nothing when it starts inside.
// Exact for boxes, spheres, capsules and triangles, where Bullet's own test is a centimetre off.
std::optional<RayTouch> CastAtShape(const btCollisionShape& shape, const Ray& ray, float distance);

}  // namespace Engine
