/*
 * Animates objects in three ways: a tween started on enabling, a step in every frame, and a timer
 * that sets off a short tween.
 */
#include "ui/resting/LivelyParts.h"

#include "engine/math/Random.h"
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
  // The swelling is immediate and the way back is tweened. Reckoning from initScale_ keeps pulses
  // from building on each other.
  Owner().SetLocalScale(initScale_ * RandomBetween(1.2f, 2));
  Tween::LocalScale(Owner(), initScale_, tweenTime);
}

}  // namespace Mokura
