/*
 * Passes reads and pushes on to the Bullet body that the simulation keeps for this component.
 * Enabling adds the component to the simulation and disabling removes it; in between, the methods
 * fetch the record through Actor(), which has an unfinished one built first. Without a record,
 * velocity reads as zero and pushes do nothing.
 */
#include "engine/physics/RigidBody.h"

#include "engine/physics/PhysicsSimulation.h"
#include "engine/scene/App.h"

namespace Engine {

void RigidBody::OnComponentEnabled() { GetApp().Service<PhysicsWorld>().Simulation().Add(*this); }
void RigidBody::OnComponentDisabled() { GetApp().Service<PhysicsWorld>().Simulation().Remove(*this); }

// Null while the body is inactive. One that was just added is built first.
PhysicsActor* RigidBody::Actor() const {
  PhysicsActor* actor = *actor_;
  if (actor && (!actor->bullet || actor->needsBuilding))
    GetApp().Service<PhysicsWorld>().Simulation().Synchronize();
  // Read again, since Synchronize may have changed the record.
  return *actor_;
}

Vec3 RigidBody::Velocity() const {
  PhysicsActor* actor = Actor();
  return actor ? FromBullet(actor->bullet->getLinearVelocity()) : Vec3(0);
}

void RigidBody::SetVelocity(Vec3 metresPerSecond) {
  if (PhysicsActor* actor = Actor(); actor && actor->IsDynamic()) {
    actor->bullet->setLinearVelocity(ToBullet(metresPerSecond));
    // Bullet lets resting bodies sleep and doesn't move them then, so a change has to wake the
    // body.
    actor->bullet->activate(true);
  }
}

void RigidBody::SetAngularVelocity(Vec3 degreesPerSecond) {
  if (PhysicsActor* actor = Actor(); actor && actor->IsDynamic()) {
    actor->bullet->setAngularVelocity(ToBullet(degreesPerSecond * (Pi / 180)));
    actor->bullet->activate(true);
  }
}

Vec3 RigidBody::CenterOfMass() const {
  PhysicsActor* actor = Actor();
  return Owner().Position() + (actor ? Owner().Rotation() * actor->massCenter : Vec3(0));
}

// Through the centre of mass the arm is zero, so the push doesn't make the body turn.
void RigidBody::AddForce(Vec3 force, ForceMode mode) { AddForceAt(force, CenterOfMass(), mode); }

void RigidBody::AddForceAt(Vec3 force, Vec3 point, ForceMode mode) {
  PhysicsActor* actor = Actor();
  if (!actor || !actor->IsDynamic()) return;
  // Bullet divides by the mass, so multiplying first cancels it: an acceleration of 3 for a mass
  // of 2 is a force of 6.
  if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) force *= actor->settings.mass;
  btVector3 arm = ToBullet(point - CenterOfMass());
  if (mode == ForceMode::Force || mode == ForceMode::Acceleration) {
    actor->bullet->applyForce(ToBullet(force), arm);
  } else {
    actor->bullet->applyImpulse(ToBullet(force), arm);
  }
  actor->bullet->activate(true);
}

void RigidBody::AddTorque(Vec3 torque, ForceMode mode) {
  PhysicsActor* actor = Actor();
  if (!actor || !actor->IsDynamic()) return;
  btVector3 applied = ToBullet(torque);
  if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) {
    // The inertia tensor takes the place of the mass here; Bullet keeps its inverse, so that is
    // inverted back.
    applied = actor->bullet->getInvInertiaTensorWorld().inverse() * applied;
  }
  if (mode == ForceMode::Force || mode == ForceMode::Acceleration) {
    actor->bullet->applyTorque(applied);
  } else {
    actor->bullet->applyTorqueImpulse(applied);
  }
  actor->bullet->activate(true);
}

void RigidBody::AddExplosionForce(float force, Vec3 center, float radius, float lift, ForceMode mode) {
  Vec3 target = CenterOfMass();
  float distance = glm::distance(target, center);
  // Also keeps a radius of zero away from the division below.
  if (distance >= radius) return;
  Vec3 away = target - (center - Up * lift);
  Vec3 direction = glm::length(away) > 1e-6f ? glm::normalize(away) : Up;
  // Fades evenly: at distance 4 of radius 10, 60% of the force is left.
  AddForce(direction * force * (1 - distance / radius), mode);
}

}  // namespace Engine
