/*
 * Moves objects by themselves: by a tween from the moment of enabling, by a steady turn each
 * frame, or by a jump in size that shrinks back.
 */
#include "ui/motion/LivelyParts.h"

#include <random>

#include "engine/scene/App.h"

namespace Mokura {

void RotateAnimation::OnComponentEnabled() {
  turn_ = Tween::Rotation(Owner(), targetRotation, duration, rotateMode)
              .SetEase(easeType)
              .SetLoops(loop ? -1 : 1, loopType);
}

void RotatingRect::OnUpdate() { Owner().Rotate(Speed * GetApp().Time().Delta()); }

void PulsatingObject::OnUpdate() {
  time_ += GetApp().Time().Delta();
  if (time_ <= delay) return;
  time_ = 0;
  Pulsate();
}

void PulsatingObject::Pulsate() {
  static std::minstd_rand random(std::random_device{}());
  // Counts from initScale_, not the present scale, so pulses don't add up.
  Owner().SetLocalScale(initScale_ * std::uniform_real_distribution(1.2f, 2.0f)(random));
  Tween::LocalScale(Owner(), initScale_, tweenTime);
}

}  // namespace Mokura
