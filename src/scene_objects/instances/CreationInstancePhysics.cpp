/*
 * Switches a body's collider on or off and, when the body touches an object with
 * ComponentMetaData, raises an event naming the project and both aliases; other contacts are
 * ignored.
 */
#include "scene_objects/instances/CreationInstancePhysics.h"

#include "core/events/PhysicsEvents.h"

namespace Mokura {

void CreationInstancePhysics::EnableCollider(bool value) {
  if (!colliderComponent) colliderComponent = GetComponent<Collider>();
  if (colliderComponent) colliderComponent->SetEnabled(value);
}

void CreationInstancePhysics::OnCollisionEnter(const Contact& contact) {
  auto* other = contact.other.GetComponent<ComponentMetaData>();
  if (!other) return;
  Raise(PhysicsEvents::ObjectOnCollisionEnter(ProjectId, GetAliasName(), other->metaData.aliasName));
}

}  // namespace Mokura
