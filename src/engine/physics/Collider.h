#pragma once
#include "engine/math/Geometry.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace Engine {

class RigidBody;

// A shape as the simulation needs it, in the space of the collider's object.
struct ColliderShape {
  enum class Kind { Box, Sphere, Capsule, Mesh };
  Kind kind = Kind::Box;
  Vec3 center{0};
  Vec3 size{1};  // Sphere: the radius is x. Capsule: radius x, height y
  int axis = 1;  // Capsule: along x, y or z
  MeshPtr mesh;
  uint32_t meshVersion = 0;
  bool isConvex = false;

  bool operator==(const ColliderShape&) const = default;
};

// The space that an object takes up: other bodies bump into it, rays hit it. With a RigidBody on the same
// object or above it, it is a part of that body; otherwise it stands still until its object is moved. The
// fields may be changed at any time.
class Collider : public Component {
 public:
  bool isTrigger = false;  // nothing bumps into it; it only reports what enters and leaves

  RigidBody* AttachedBody() const;  // on this object or above it; may be null
  Bounds WorldBounds() const;

  virtual ColliderShape Shape() const = 0;
  // Moves by itself, so that triggers notice it without a RigidBody.
  virtual bool IsMover() const { return false; }

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

class BoxCollider : public Collider {
 public:
  Vec3 center{0};
  Vec3 size{1};
  ColliderShape Shape() const override { return {.center = center, .size = size}; }
};

class SphereCollider : public Collider {
 public:
  Vec3 center{0};
  float radius = 0.5f;
  ColliderShape Shape() const override {
    return {.kind = ColliderShape::Kind::Sphere, .center = center, .size = Vec3(radius)};
  }
};

class CapsuleCollider : public Collider {
 public:
  Vec3 center{0};
  float radius = 0.5f;
  float height = 2;  // with its round ends
  int axis = 1;      // 0: along x, 1: y, 2: z
  ColliderShape Shape() const override {
    return {.kind = ColliderShape::Kind::Capsule,
            .center = center,
            .size = {radius, height, radius},
            .axis = axis};
  }
};

// Takes the shape of a mesh: its own, or that of the renderer on the same object. A body that is moved by
// forces can't be hollow: there the mesh counts as convex.
class MeshCollider : public Collider {
 public:
  MeshPtr mesh;
  bool isConvex = false;
  ColliderShape Shape() const override;
};

}  // namespace Engine
