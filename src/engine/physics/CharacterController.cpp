#include "engine/physics/CharacterController.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

constexpr float Skin = 0.01f;  // kept free between the capsule and what it touches

}  // namespace

Vec3 CharacterController::Middle() const { return Owner().ToWorld(center); }

// Goes as far as nothing is in the way and returns how far that was.
float CharacterController::Advance(Vec3 direction, float distance, Vec3* normal) {
  Vec3 scale = glm::abs(Owner().WorldScale());
  float width = radius * std::max(scale.x, scale.z);
  auto hit = GetApp().Service<PhysicsWorld>().CastCapsule(
      {Middle(), direction}, width, std::max(height * scale.y, 2 * width), distance + Skin,
      {.includeTriggers = false, .except = this});
  float free = hit ? std::clamp(hit->distance - Skin, 0.0f, distance) : distance;
  if (hit && normal) *normal = hit->normal;
  Owner().SetPosition(Owner().Position() + direction * free);
  return free;
}

// Goes on along what is in the way.
void CharacterController::Slide(Vec3 movement) {
  for (int turn = 0; turn < 4; ++turn) {
    float distance = glm::length(movement);
    if (distance < 1e-5f) return;
    Vec3 normal(0), direction = movement / distance;
    float walked = Advance(direction, distance, &normal);
    if (normal == Vec3(0)) return;
    movement -= direction * walked;
    movement -= normal * std::min(0.0f, glm::dot(movement, normal));
  }
}

void CharacterController::Move(Vec3 movement) {
  Vec3 level(movement.x, 0, movement.z);
  float raised = 0;
  if (movement.y > 0) Advance(Up, movement.y);
  if (level != Vec3(0)) {
    if (isGrounded_) raised = Advance(Up, stepHeight);
    Slide(level);
  }
  // Down again, by the step too; a little further to feel the ground.
  float down = raised + std::max(0.0f, -movement.y);
  Vec3 normal(0);
  Advance(-Up, down, &normal);
  isGrounded_ = movement.y <= 0 && normal != Vec3(0) && AngleBetween(normal, Up) <= steepestSlope;
}

void CharacterController::MoveWithGravity(Vec3 velocity) {
  float seconds = GetApp().Time().Delta();
  float gravity = GetApp().Service<PhysicsWorld>().Gravity().y;
  fallSpeed_ = isGrounded_ ? 0 : fallSpeed_ + gravity * seconds;
  Move({velocity.x * seconds, std::min(fallSpeed_ * seconds, -Skin), velocity.z * seconds});
}

}  // namespace Engine
