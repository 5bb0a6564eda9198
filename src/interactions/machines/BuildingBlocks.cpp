/*
 * Answers questions about placed blocks: their category, their neighbours, and what touches them.
 * The category comes from the object's name, and FindBlock and FindNeighbour rest on it.
 */
#include "interactions/machines/BuildingBlocks.h"

#include <strings.h>

#include "core/project/NameUtility.h"
#include "engine/physics/PhysicsWorld.h"

namespace Mokura::Interactions {

BlockCategory CategoryOf(const SceneObject& object) {
  if (object.Name().find('_') == std::string::npos) return BlockCategory::None;
  std::string category = NameUtility::ExtractCategoryId(object.Name());
  // Only "basic" is matched as a prefix; the other categories must match in full.
  if (category.starts_with("basic")) return BlockCategory::Basic;
  if (category == "flat") return BlockCategory::Flat;
  if (category == "architectural") return BlockCategory::Architectural;
  return category == "mechanical" ? BlockCategory::Mechanical : BlockCategory::None;
}

bool IsShown(const SceneObject& placedObject) {
  return placedObject.IsActive() && placedObject.Tag() != "hidden";
}

SceneObject* FindBlock(const Collider& collider) {
  for (SceneObject* object = &collider.Owner(); object; object = object->Parent()) {
    // The nearest ancestor with a category decides: if that one is hidden, the search ends and
    // doesn't go on to a block further up.
    if (CategoryOf(*object) != BlockCategory::None) return IsShown(*object) ? object : nullptr;
  }
  return nullptr;
}

Collider* FindNeighbour(const SceneObject& object, Vec3 direction) {
  Vec3 scale = object.WorldScale();
  // The largest side sets the reach from the object's position: a scale of (1, 3, 2) gives 3. The
  // direction must not be zero, as it is normalized.
  float reach = std::max({scale.x, scale.y, scale.z});
  Ray ray{object.Position(), glm::normalize(direction)};
  auto hits = object.GetApp().Service<PhysicsWorld>().CastAll(ray, reach, {.includeTriggers = false});
  for (const PhysicsHit& hit : hits) {
    SceneObject* block = FindBlock(*hit.collider);
    // Passes over a block that the object itself is a child of.
    if (block && !object.IsChildOf(*block)) return hit.collider;
  }
  return nullptr;
}

// A joint sits on one of the two blocks and points to the other's body, so the object's own joints
// and those under its parent that point to it both have to go.
void LetGo(SceneObject& object) {
  for (auto* joint : object.GetComponents<FixedBodyJoint>()) Destroy(*joint);
  auto* body = object.GetComponent<RigidBody>();
  if (!body || !object.Parent()) return;
  for (auto* joint : object.Parent()->GetComponentsInChildren<FixedBodyJoint>()) {
    if (joint->connectedBody == body) Destroy(*joint);
  }
}

bool IsVisitor(const SceneObject& object, const Collider& other) {
  const RigidBody* body = other.AttachedBody();
  if (!body || other.Owner().IsChildOf(object)) return false;
  return strcasecmp(body->Owner().Tag().c_str(), "theWorld") != 0;
}

}  // namespace Mokura::Interactions
