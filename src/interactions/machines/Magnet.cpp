/*
 * Pulls the bodies within outerRadius towards the magnet in each frame, with the same force at any
 * distance beyond innerRadius.
 */
#include "interactions/machines/Magnet.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

void Magnet::StartFunction() {
  BaseMechanical::StartFunction();
  auto* body = GetComponent<RigidBody>();
  if (!body) return;
  // A kinematic body isn't moved by forces, so the magnet keeps its place while it pulls.
  body->isKinematic = true;
  body->useGravity = false;
}

void Magnet::OnUpdate() {
  if (!IsFunctioning || !isAttracted) return;
  Vec3 place = Owner().Position();
  for (Collider* collider : GetApp().Service<PhysicsWorld>().OverlapSphere(place, outerRadius)) {
    auto* body = collider->GetComponent<RigidBody>();
    if (!body) continue;
    Vec3 way = place - collider->Owner().Position();
    float distance = glm::length(way);
    // With the default values, a body 10 away gets a force of 15, and one 2 away or nearer gets
    // none. The test also keeps a distance of 0 out of the division, as long as innerRadius isn't
    // negative.
    if (distance > innerRadius) body->AddForce(way / distance * magnetForce);
  }
}

}  // namespace Mokura::Interactions
