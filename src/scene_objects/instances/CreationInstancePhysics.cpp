#include "scene_objects/instances/CreationInstancePhysics.h"

#include "core/events/PhysicsEvents.h"

namespace _scripts::BuildMode {

using Mokura::SimpleBuildMode::ComponentMetaData;

void CreationInstancePhysics::EnableCollider(bool value) {
  if (!colliderComponent) colliderComponent = GetComponent<Collider>();
  if (colliderComponent) colliderComponent->SetEnabled(value);
}

void CreationInstancePhysics::OnCollisionEnter(const Contact& contact) {
  auto* other = contact.other.GetComponent<ComponentMetaData>();
  if (!other) return;
  Qvx::Events::EventManager::Instance().Raise(
      PhysicsEvents::ObjectOnCollisionEnter(ProjectId, GetAliasName(), other->metaData.aliasName));
}

}  // namespace _scripts::BuildMode
