#pragma once
#include <limits>
#include <string>

#include "core/Engine.h"
#include "engine/physics/BodyJoint.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

// Library objects that hold together while the project's machines run. They are told by the category in their
// names: tags and layers belong to whoever shows and hides them.

enum class BlockCategory { None, Basic, Flat, Architectural, Mechanical };
BlockCategory CategoryOf(const SceneObject& object);

// In the scene that is shown.
bool IsShown(const SceneObject& placedObject);

// The block that the collider belongs to; null when it is a part of something else.
SceneObject* FindBlock(const Collider& collider);

// The nearest block from the object's place on, at most its own measure away, without the object itself.
Collider* FindNeighbour(const SceneObject& object, Vec3 direction);

// Adds a joint that holds the object to its neighbour there; null, and no joint, without one.
template <class Joint>
Joint* JoinNeighbour(SceneObject& object, Vec3 direction,
                     float breakForce = std::numeric_limits<float>::infinity()) {
  Collider* neighbour = FindNeighbour(object, direction);
  if (!neighbour) return nullptr;
  return &object.AddComponent<Joint>([&](Joint& joint) {
    joint.connectedBody = neighbour->AttachedBody();
    joint.breakForce = breakForce;
  });
}

template <class Joint>
void RemoveJoint(Ref<Joint>& joint) {
  if (joint && !joint->IsDestroyed()) Destroy(*joint);
  joint = nullptr;
}

// Ends the joints between the object and the blocks around it, which hold all blocks together at first.
void LetGo(SceneObject& object);

// Something came to it that moves: no part of itself, and nothing that merely stands there.
bool IsVisitor(const SceneObject& object, const Collider& other);

}  // namespace Mokura::Interactions
