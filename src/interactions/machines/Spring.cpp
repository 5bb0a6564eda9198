/*
 * Throws back a visitor that enters its trigger, with an impulse that grows with the visitor's
 * speed and follows the spring's own rotation.
 */
#include "interactions/machines/Spring.h"

#include "interactions/machines/BuildingBlocks.h"

namespace Mokura::Interactions {

void Spring::Initialize() {
  BaseMechanical::Initialize();
  animator = Owner().GetComponentInParent<Animator>();
}

void Spring::OnTriggerEnter(Collider& other) {
  if (!IsVisitor(Owner(), other)) return;
  Sound();
  if (animator) animator->SetTrigger("spring");
  auto* body = other.GetComponent<RigidBody>();
  if (!body) return;
  // In AR the project may be turned.
  Quaternion project = Owner().Parent() ? Owner().Parent()->Rotation() : Identity;
  Vec3 speed = glm::inverse(project) * body->Velocity();
  // The push goes up whether the body falls or rises: with Force 2 and nothing turned, (1, -4, 0)
  // becomes (2, 8, 0).
  speed.y = std::abs(speed.y);
  body->AddForce(Owner().Rotation() * speed * Force, ForceMode::Impulse);
}

}  // namespace Mokura::Interactions
