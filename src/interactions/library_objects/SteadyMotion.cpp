/*
 * Keeps objects moving: SimpleRotation adds a small turn each frame, and ConstantMoving starts a
 * new tween whenever one completes.
 */
#include "interactions/library_objects/SteadyMotion.h"

#include "engine/math/Random.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

void SimpleRotation::OnUpdate() {
  float angle = angularVelocity * GetApp().Time().Delta();
  Owner().SetLocalRotation(FromEuler({0, angle, 0}) * Owner().LocalRotation());
}

void ConstantMoving::Move() {
  Vec3 target =
      targetPosition + randomOffset * Vec3(RandomBetween(0, 1), RandomBetween(0, 1), RandomBetween(0, 1));
  // The Ref lets the callback notice that the component has gone; the chain of tweens then ends.
  moveTween =
      Tween::LocalPosition(Owner(), target, duration).SetEase(tweenEase).OnComplete([self = Ref(*this)] {
        if (self) self->Move();
      });
}

}  // namespace Mokura::Interactions
