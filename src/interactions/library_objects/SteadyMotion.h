#pragma once
#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/tween/Tween.h"

namespace Mokura::Interactions {

// Turns about the upright axis of its parent.
class SimpleRotation final : public Component {
 public:
  float angularVelocity = 10;  // degrees per second
  RECORD_FIELDS(angularVelocity)
  void OnUpdate() override;
};

// Drifts from place to place, each drawn between `targetPosition` and that plus `randomOffset`.
class ConstantMoving final : public Component {
 public:
  Vec3 targetPosition{0}, randomOffset{0};  // in its parent
  float duration = 1;                       // seconds for each way
  Ease tweenEase = Ease::Unset;
  Tween moveTween;
  RECORD_FIELDS(duration)

  void OnFirstFrame() override { Move(); }

 private:
  void Move();
};

}  // namespace Mokura::Interactions
