/*
 * Finds where a ray enters a collision shape and how the surface lies there, in the shape's own
 * space. CastAtShape chooses by Bullet's shape type: boxes, spheres and capsules are solved by
 * formula, the rest goes through Bullet's ray test. The formulas treat the ray as endless, so
 * CastAtShape drops hits beyond the distance afterwards, while Bullet gets a segment of that
 * length.
 */
#include "engine/physics/RayTests.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/BulletShapes.h"

namespace Engine {
namespace {

// The ray is inside between the last of its entries into the three pairs of planes and the first
// of its exits. With half size 1, a start at x = -3 and direction +x, entry is 2 and exit 4.
std::optional<RayTouch> CastAtBox(Vec3 halfSize, const Ray& ray) {
  float entry = -1e30f, exit = 1e30f;
  Vec3 normal(0);
  for (int i = 0; i < 3; ++i) {
    // Parallel to these planes there is nothing to divide by: the ray is between them all the way
    // or never.
    if (ray.direction[i] == 0) {
      if (std::abs(ray.origin[i]) > halfSize[i]) return std::nullopt;
      continue;
    }
    float side = ray.direction[i] > 0 ? 1 : -1;
    float near = (-halfSize[i] * side - ray.origin[i]) / ray.direction[i];
    exit = std::min(exit, (halfSize[i] * side - ray.origin[i]) / ray.direction[i]);
    if (near <= entry) continue;
    entry = near;
    normal = Vec3(0);
    normal[i] = -side;
  }
  // A negative entry means that the ray starts inside or has the box behind it.
  if (entry < 0 || entry > exit) return std::nullopt;
  return RayTouch{entry, normal};
}

// The entry into a round thing around the origin. With an axis, an endless cylinder along it.
std::optional<float> EntryIntoRound(float radius, Vec3 origin, Vec3 direction, int axis = -1) {
  if (axis >= 0) origin[axis] = direction[axis] = 0;
  float a = glm::dot(direction, direction), b = glm::dot(origin, direction);
  float c = glm::dot(origin, origin) - radius * radius;
  float root = b * b - a * c;
  // In turn: it starts inside, doesn't move across the axis, passes by, or heads away. For radius
  // 1, a start 3 before the middle and a unit direction, a = 1, b = -3, c = 8 and root = 1, so the
  // entry is at 2.
  if (c < 0 || a == 0 || root < 0 || b > 0) return std::nullopt;
  return (-b - std::sqrt(root)) / a;
}

std::optional<RayTouch> CastAtSphere(Vec3 center, float radius, const Ray& ray) {
  auto entry = EntryIntoRound(radius, ray.origin - center, ray.direction);
  if (!entry) return std::nullopt;
  return RayTouch{*entry, (ray.At(*entry) - center) / radius};
}

std::optional<RayTouch> CastAtCapsule(const btCapsuleShape& capsule, const Ray& ray) {
  int axis = capsule.getUpAxis();
  float radius = capsule.getRadius(), halfHeight = capsule.getHalfHeight();
  Vec3 core(0);
  core[axis] = std::clamp(ray.origin[axis], -halfHeight, halfHeight);
  if (glm::distance(ray.origin, core) < radius) return std::nullopt;  // it starts inside

  // The side counts only along the straight part; beyond it the two end spheres decide.
  if (auto entry = EntryIntoRound(radius, ray.origin, ray.direction, axis)) {
    Vec3 point = ray.At(*entry);
    if (std::abs(point[axis]) <= halfHeight) {
      point[axis] = 0;
      return RayTouch{*entry, point / radius};
    }
  }
  core = Vec3(0);
  core[axis] = halfHeight;
  auto first = CastAtSphere(core, radius, ray), second = CastAtSphere(-core, radius, ray);
  if (!first || (second && second->distance < first->distance)) return second;
  return first;
}

std::optional<RayTouch> CastAtOther(const btCollisionShape& shape, const Ray& ray, float distance) {
  btTransform from(btQuaternion::getIdentity(), ToBullet(ray.origin));
  btTransform to(btQuaternion::getIdentity(), ToBullet(ray.At(distance)));
  btCollisionObject object;
  btCollisionWorld::ClosestRayResultCallback result(from.getOrigin(), to.getOrigin());
  btCollisionWorld::rayTestSingle(from, to, &object, &shape, btTransform::getIdentity(), result);
  if (!result.hasHit()) return std::nullopt;
  // Bullet gives the hit as a share of the segment: 0.25 of 8 is a distance of 2.
  return RayTouch{distance * result.m_closestHitFraction, FromBullet(result.m_hitNormalWorld)};
}

}  // namespace

std::optional<RayTouch> CastAtShape(const btCollisionShape& shape, const Ray& ray, float distance) {
  std::optional<RayTouch> touch;
  switch (shape.getShapeType()) {
    case BOX_SHAPE_PROXYTYPE:
      touch = CastAtBox(FromBullet(static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin()), ray);
      break;
    case SPHERE_SHAPE_PROXYTYPE:
      touch = CastAtSphere(Vec3(0), static_cast<const btSphereShape&>(shape).getRadius(), ray);
      break;
    case CAPSULE_SHAPE_PROXYTYPE:
      touch = CastAtCapsule(static_cast<const btCapsuleShape&>(shape), ray);
      break;
    default:
      return CastAtOther(shape, ray, distance);
  }
  return touch && touch->distance <= distance ? touch : std::nullopt;
}

}  // namespace Engine
