#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

struct PhysicsActor;
class PhysicsWorld;

enum class ForceMode {
  Force,           // continuous: acts for one physics step
  Acceleration,    // the same without regard to the mass
  Impulse,         // at once
  VelocityChange,  // at once without regard to the mass
};

struct FrozenAxes {
  bool x = false, y = false, z = false;
  bool operator==(const FrozenAxes&) const = default;
};

// Lets physics move its object: gravity, forces and what it bumps into. The colliders on the object and below
// it are its shape. Moving the object from code takes the body along. The fields may be changed at any time.
class RigidBody : public Component {
 public:
  float mass = 1;
  float drag = 0;  // share of the speed lost in a second, roughly
  float angularDrag = 0.05f;
  bool useGravity = true;
  bool isKinematic = false;                   // moved only from code; pushes others and isn't pushed
  FrozenAxes freezePosition, freezeRotation;  // of the world

  // While the object is inactive, there is no movement and forces do nothing.
  Vec3 Velocity() const;
  void SetVelocity(Vec3 metresPerSecond);
  void SetAngularVelocity(Vec3 degreesPerSecond);
  Vec3 CenterOfMass() const;  // in the world

  void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
  void AddForceAt(Vec3 force, Vec3 point, ForceMode mode = ForceMode::Force);
  void AddTorque(Vec3 torque, ForceMode mode = ForceMode::Force);
  // Pushes away from the centre, less with distance and not at all beyond the radius. `lift` lowers the
  // centre for the direction, so that things fly up.
  void AddExplosionForce(float force, Vec3 center, float radius, float lift = 0,
                         ForceMode mode = ForceMode::Force);

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;

 private:
  friend class PhysicsSimulation;
  PhysicsActor* Actor() const;
  PerLife<PhysicsActor*> actor_;  // the simulation's record of this body
};

}  // namespace Engine
