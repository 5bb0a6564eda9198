#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Small movements for as long as something is seen.

// Turns its object, again and again if it loops.
class RotateAnimation final : public Component {
 public:
  Vec3 targetRotation{0, 0, 360};
  RotateMode rotateMode = RotateMode::AllTurns;
  LoopType loopType = LoopType::Restart;
  float duration = 1;
  Ease easeType = Ease::Linear;
  bool loop = true;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override { turn_->Kill(); }

 private:
  PerLife<Tween> turn_;
};

class RotatingRect final : public Component {
 public:
  Vec3 Speed{0, 0, 3};  // degrees a second
  void OnUpdate() override;
};

// Swells now and then, each time by another amount.
class PulsatingObject final : public Component {
 public:
  float delay = 0.75f, tweenTime = 0.5f;  // seconds

  void OnFirstFrame() override { initScale_ = Owner().LocalScale(); }
  void OnUpdate() override;

 private:
  void Pulsate();
  Vec3 initScale_{1};
  float time_ = 0;
};

}  // namespace Mokura
