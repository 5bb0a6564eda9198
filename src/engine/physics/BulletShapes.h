#pragma once
#include <btBulletCollisionCommon.h>

#include <memory>

#include "engine/physics/Collider.h"

namespace Engine {

inline btVector3 ToBullet(Vec3 vector) { return {vector.x, vector.y, vector.z}; }
inline btQuaternion ToBullet(Quaternion turn) { return {turn.x, turn.y, turn.z, turn.w}; }
inline Vec3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }
inline Quaternion FromBullet(const btQuaternion& turn) { return {turn.w(), turn.x(), turn.y(), turn.z()}; }

// A place without a scale: Bullet's bodies have none.
struct Placement {
  Vec3 position{0};
  Quaternion rotation = Identity;

  btTransform ToTransform() const { return btTransform(ToBullet(rotation), ToBullet(position)); }
  bool operator==(const Placement&) const = default;
};

struct BulletShape {
  std::unique_ptr<btCollisionShape> shape;
  std::shared_ptr<const void> mesh;  // what the shape points to
};

// The collider's shape in its object's scale, centred on the shape's own centre. A mesh becomes hollow or
// convex.
BulletShape MakeBulletShape(const ColliderShape& shape, Vec3 scale, bool mayBeHollow);

}  // namespace Engine
