/*
 * Sets off a one-time blast that pushes nearby bodies, throws copies of the model's pieces and
 * hides the object. A hard collision while it runs, a switch or the Explode operation all end in
 * Explode, which IsExploded lets through once. StopFunction clears that flag, destroys the copies
 * still around and shows the object again, so that the next run starts whole.
 */
#include "interactions/machines/Explosive.h"

#include "engine/math/Random.h"
#include "engine/physics/BodyJoint.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "interactions/machines/Spawner.h"

namespace Mokura::Interactions {

void Explosive::StartFunction() {
  BaseMechanical::StartFunction();
  rb = GetComponent<RigidBody>();
}

void Explosive::OnCollisionEnter(const Contact& contact) {
  if (IsFunctioning && glm::length(contact.relativeVelocity) > ImpactVelocity) Explode();
}

void Explosive::OnToggleSwitch() {
  if (!IsExploded) Explode();
}

void Explosive::Explode() {
  if (IsExploded) return;
  IsExploded = true;
  IsFunctioning = false;
  Vec3 center = Owner().Position();
  for (Collider* collider : GetApp().Service<PhysicsWorld>().OverlapSphere(center, Radius)) {
    auto* body = collider->GetComponent<RigidBody>();
    if (body) body->AddExplosionForce(Power, center, Radius, ExplosionLift);
  }
  Sound();
  ThrowPieces();
  Owner().SetActive(false);
}

void Explosive::ThrowPieces() {
  auto side = [] { return RandomBetween(-1, 1); };
  constexpr float speed = 7, lifeSeconds = 1.8f;
  for (const Ref<SceneObject>& piece : pieces) {
    if (!piece) continue;
    // The copy goes under the owner's parent: the owner is hidden right afterwards and would hide
    // its children with it.
    SceneObject& copy = Instantiate(*piece, Owner().Parent());
    copy.SetPosition(piece->Position());
    copy.SetRotation(piece->Rotation());
    copy.SetWorldScale(piece->WorldScale());
    copy.AddComponent<ObjectSpawnDestroyer>().lifeTime = lifeSeconds;
    auto& body = copy.AddComponent<RigidBody>();
    body.drag = 4;  // they flutter down
    // Gives -7 to 7 sideways and 5.6 to 11.2 upwards, as (1.2 - 0.4) * 7 = 5.6 and (1.2 + 0.4) * 7
    // = 11.2.
    body.SetVelocity(Vec3(side(), 1.2f + side() * 0.4f, side()) * speed);
    body.SetAngularVelocity(Vec3(side(), side(), side()) * 700.0f);
    flying_->emplace_back(copy);
  }
}

void Explosive::StopFunction() {
  IsFunctioning = false;
  for (auto* joint : Owner().GetComponents<FixedBodyJoint>()) Destroy(*joint);
  if (rb) Destroy(*rb);
  // A copy may have ended by its own lifetime already, hence the check; the exchange leaves an
  // empty list for the next run.
  for (const Ref<SceneObject>& piece : std::exchange(*flying_, {})) {
    if (piece) Destroy(*piece);
  }
  // An object that didn't explode keeps the active state it has.
  if (std::exchange(IsExploded, false)) Owner().SetActive(true);
}

void Explosive::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("Explode", &Explosive::Explode);
}

}  // namespace Mokura::Interactions
