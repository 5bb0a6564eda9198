#pragma once
#include "engine/math/Math.h"

namespace Engine {

class Collider;
class SceneObject;

// One touch, as one of the two sees it.
struct Contact {
  Collider& own;
  Collider& other;
  Vec3 point{0};
  Vec3 normal{0};            // away from the other
  Vec3 relativeVelocity{0};  // of the other, just before the touch
};

// For components that want to know what touches their object. Told are the components on the collider's
// object and on its body's object, after each physics step. Triggers report whatever has a RigidBody or is
// entered by one.
class ContactListener {
 public:
  virtual ~ContactListener() = default;

  virtual void OnCollisionEnter(const Contact&) {}
  virtual void OnCollisionStay(const Contact&) {}
  virtual void OnCollisionExit(const Contact&) {}
  virtual void OnTriggerEnter(Collider& /*other*/) {}
  virtual void OnTriggerStay(Collider& /*other*/) {}
  // Also when the other was switched off, not when destroyed.
  virtual void OnTriggerExit(Collider& /*other*/) {}
};

}  // namespace Engine
