#pragma once
#include "engine/physics/Collider.h"

namespace Engine {

// Walks its object through the scene as a standing capsule: along walls, up steps and slopes, never through
// colliders. Moved only by its calls.
class CharacterController : public CapsuleCollider {
 public:
  float stepHeight = 0.3f;
  float steepestSlope = 45;  // degrees

  void Move(Vec3 movement);  // in metres, in the world
  // For one frame, in metres per second. Gravity pulls it down, whatever the velocity's own height.
  void MoveWithGravity(Vec3 velocity);
  bool IsGrounded() const { return isGrounded_; }

  bool IsMover() const override { return true; }

 private:
  Vec3 Middle() const;
  float Advance(Vec3 direction, float distance, Vec3* normal = nullptr);
  void Slide(Vec3 movement);

  bool isGrounded_ = false;
  float fallSpeed_ = 0;
};

}  // namespace Engine
