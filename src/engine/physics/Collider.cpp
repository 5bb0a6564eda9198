/*
 * Lists a collider with the simulation while it is enabled, and works out its shape and the room
 * it takes up in the world.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/PhysicsSimulation.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"

namespace Engine {

void Collider::OnComponentEnabled() { GetApp().Service<PhysicsWorld>().Simulation().Add(*this); }
void Collider::OnComponentDisabled() { GetApp().Service<PhysicsWorld>().Simulation().Remove(*this); }

RigidBody* Collider::AttachedBody() const { return Owner().GetComponentInParent<RigidBody>(); }

Bounds Collider::WorldBounds() const {
  ColliderShape shape = Shape();
  // Made anew for this call, so the answer follows the fields at once, but a convex mesh costs a
  // hull each time.
  BulletShape bullet = MakeBulletShape(shape, Owner().WorldScale(), true);
  if (!bullet.shape) return {};
  btVector3 low, high;
  bullet.shape->getAabb(Placement{Owner().ToWorld(shape.center), Owner().Rotation()}.ToTransform(), low,
                        high);
  return {FromBullet(low), FromBullet(high)};
}

ColliderShape MeshCollider::Shape() const {
  ColliderShape shape{.kind = ColliderShape::Kind::Mesh, .mesh = mesh, .isConvex = isConvex};
  if (!shape.mesh) {
    if (auto* renderer = GetComponent<MeshRenderer>()) {
      shape.mesh = renderer->mesh;
    } else if (auto* skinned = GetComponent<SkinnedMeshRenderer>()) {
      shape.mesh = skinned->mesh;
    }
  }
  // With the version in it, a description differs from an older one once the mesh itself has
  // changed.
  if (shape.mesh) shape.meshVersion = shape.mesh->Version();
  return shape;
}

}  // namespace Engine
