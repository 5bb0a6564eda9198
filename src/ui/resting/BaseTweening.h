/*
 * Declares components that animate one property of their object and share the same three calls to
 * start, stop and reverse. Those that override the start methods remember the state at creation
 * and build a new tween towards the target or back to that state. TweenLocalMove and
 * TweenShakeScale leave these methods to the base class, which replays the one tween made at
 * creation.
 */
#pragma once
#include "core/Engine.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Movements that a builder gives to an object. One at a time runs for each component.
class BaseTweening : public UIComponent {
 public:
  bool Loop = false;  // without end
  Engine::LoopType LoopType = Engine::LoopType::Restart;
  bool PlayOnStart = false;
  Ease EaseType = Ease::Linear;
  float duration = 0.5f, delay = 0;  // seconds

  // Works on a tween that already exists; a class that makes its tween at each start has to
  // override both start methods.
  virtual void StartTweening() { ObjectTween->Restart(); }
  // Kill(true) completes the tween first, unlike the plain Kill in Run.
  virtual void StopTweening() { ObjectTween->Kill(true); }  // at its end state
  virtual void StartBackwardTweening() { ObjectTween->PlayBackwards(); }

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 protected:
  void Run(Tween tween);  // in place of the one before

  PerLife<Tween> ObjectTween;
};

class TweenAnchorPos final : public BaseTweening {
 public:
  Vec2 targetPosition{0};
  void StartTweening() override { MoveTo(targetPosition); }
  // Starts from wherever the element is now, so it works even if the forward move has not run.
  void StartBackwardTweening() override { MoveTo(initPosition_); }
  void OnComponentCreated() override { initPosition_ = Frame().AnchoredPosition(); }

 private:
  void MoveTo(Vec2 position);
  Vec2 initPosition_{0};
};

class TweenMove final : public BaseTweening {  // in the world
 public:
  Vec3 targetPosition{0};
  void StartTweening() override { Run(Tween::Position(Owner(), targetPosition, duration)); }
  void StartBackwardTweening() override { Run(Tween::Position(Owner(), initPosition_, duration)); }
  void OnComponentCreated() override { initPosition_ = Owner().Position(); }

 private:
  Vec3 initPosition_{0};
};

class TweenRotation final : public BaseTweening {  // in the world
 public:
  Vec3 targetRotation{0};
  RotateMode rotateMode = RotateMode::ShortestWay;
  void StartTweening() override { TurnTo(targetRotation); }
  void StartBackwardTweening() override { TurnTo(initRotation_); }
  void OnComponentCreated() override { initRotation_ = Owner().EulerAngles(); }

 private:
  // Angles are in degrees, one for each axis; both directions use the same rotateMode.
  void TurnTo(Vec3 degrees) { Run(Tween::Rotation(Owner(), degrees, duration, rotateMode)); }
  Vec3 initRotation_{0};
};

// Of the element's picture or text, else of what draws the object in the world.
class TweenColor final : public BaseTweening {
 public:
  Color targetColor = Color::White;
  void StartTweening() override { ColorTo(targetColor); }
  void StartBackwardTweening() override { ColorTo(initColor_); }
  // Taken at creation, so a backward start returns to this colour and not to one from the middle
  // of a change.
  void OnComponentCreated() override { initColor_ = CurrentColor(); }

 private:
  Color CurrentColor() const;
  void SetColor(Color color);
  void ColorTo(Color color);
  Color initColor_ = Color::White;
};

// Moves relative to the parent, unlike TweenMove.
class TweenLocalMove final : public BaseTweening {
 public:
  Vec3 targetPosition{0};
  void OnComponentCreated() override;
};

// The shake is built from these values at creation, so they have to be set by then.
class TweenShakeScale final : public BaseTweening {
 public:
  Vec3 strength{1.2f};
  int vibrato = 15;
  float randomness = 50;
  bool fadeOut = true;
  void OnComponentCreated() override;
};

}  // namespace Mokura
