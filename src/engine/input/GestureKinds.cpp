/*
 * Decides for each kind of gesture when it begins, goes on, ends or fails. The base class calls
 * the hooks as touches come, stay and go, and they answer with Begin, Continue, End or Fail. Pan,
 * scale and rotate share the hooks of MovingGesture and supply their own measuring. Taps and
 * swipes are judged at release and end through EndWhenOthersFailed, so that they can wait for
 * others.
 */
#include "engine/input/GestureKinds.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Engine {

namespace {
constexpr float smallestDrag = 0.15f;  // centimetres
constexpr float wheelStep = 1.15f;     // what one step of the wheel counts as, in spread of the fingers
constexpr float wheelSpeed = 15;       // per second: how fast the picture follows the wheel
}  // namespace

void TapGesture::OnTouchesChanged() {
  // A tap more than 1 cm from the previous one starts a new count.
  if (taps_ > 0 && glm::distance(lastPlace_, StartFocus()) > Pixels(1)) taps_ = 0;
  if (reportsBegan && !IsRunning()) Begin();
}

void TapGesture::OnHeld() {
  if (HasMoved(tolerance)) Miss();
}

void TapGesture::Miss() {
  taps_ = 0;
  Fail();
}

void TapGesture::OnReleased() {
  releasedAt_ = Now();
  lastPlace_ = StartFocus();
  if (HasMoved(tolerance)) return Miss();
  // With two taps wanted, the first release leaves `taps_` at 1, which keeps the gesture undecided
  // and lets others wait for it. The second release ends it; without one, OnIdle gives up after
  // `longestPause`.
  if (++taps_ < numberOfTaps) return;
  taps_ = 0;
  EndWhenOthersFailed();
}

void TapGesture::OnIdle() {
  if (taps_ > 0 && Now() - releasedAt_ >= longestPause) Miss();
}

void LongPressGesture::OnTouchesChanged() { pressedAt_ = Now(); }

void LongPressGesture::OnHeld() {
  if (IsRunning()) {
    if (Delta() != Vec2(0)) Continue();
  } else if (HasMoved(tolerance)) {
    Fail();
  } else if (Now() - pressedAt_ >= duration) {
    Begin();
  }
}

void LongPressGesture::OnReleased() { IsRunning() ? End() : Fail(); }

void MovingGesture::OnHeld() {
  // Measured before the gesture begins too, since a rotation adds up its angle here and
  // HasMovedEnough reads the sum.
  bool hasChanged = Measure();
  if (IsRunning()) {
    if (hasChanged) Continue();
  } else if (HasMovedEnough()) {
    Begin();
  }
}

void MovingGesture::OnReleased() {
  // Cleared before End, or handlers would apply the last change a second time.
  ClearChange();
  IsRunning() ? End() : Fail();
}

bool PanGesture::HasMovedEnough() const { return HasMoved(std::max(threshold, smallestDrag)); }

float ScaleGesture::Distance() const { return glm::distance(Held()[0].position, Held()[1].position); }

// A ratio of 1.1 gives 1.1 at a zoomSpeed of 3 and 1.2 at 6. The lower bound keeps the multiplier
// above zero.
void ScaleGesture::SetChange(float ratio) { multiplier_ = std::max(0.01f, 1 + (ratio - 1) * zoomSpeed / 3); }

void ScaleGesture::OnTouchesChanged() {
  startDistance_ = lastDistance_ = Distance();
  wheelRest_ = 0;
}

bool ScaleGesture::HasMovedEnough() const {
  return std::abs(Distance() - startDistance_) > Pixels(threshold);
}

bool ScaleGesture::Measure() {
  float distance = Distance();
  SetChange(lastDistance_ > 0 ? distance / lastDistance_ : 1);
  lastDistance_ = distance;
  return multiplier_ != 1;
}

void ScaleGesture::OnIdle() {
  auto& input = GetApp().Service<Input>();
  if (takesWheel && !input.IsScrollUsed())
    wheelRest_ += input.Scroll().y + std::log(input.Pinch()) / std::log(wheelStep);
  if (wheelRest_ == 0) return;
  if (!IsRunning()) {
    SetFocus(input.MousePosition());
    Begin();
    // Begin can be refused. The steps are then dropped, so that they don't zoom later.
    if (!IsRunning()) return void(wheelRest_ = 0);
  }
  // Shows a share of the rest that depends on the time passed: about 22 % in a frame of 1/60 s.
  float steps = wheelRest_ * (1 - std::exp(-wheelSpeed * GetApp().Time().RealDelta()));
  // The share alone would never bring the rest to exactly zero, which the end below waits for.
  if (std::abs(wheelRest_) < 0.02f) steps = wheelRest_;
  wheelRest_ -= steps;
  SetChange(std::pow(wheelStep, steps));
  Continue();
  if (wheelRest_ != 0) return;
  ClearChange();
  End();
}

float RotateGesture::Angle() const {
  Vec2 line = Held()[1].position - Held()[0].position;
  return ToDegrees(std::atan2(line.y, line.x));
}

void RotateGesture::MeasureFromHere() {
  lastAngle_ = Angle();
  change_ = rotation_ = 0;
}

void RotateGesture::OnTouchesChanged() { MeasureFromHere(); }

bool RotateGesture::HasMovedEnough() const { return std::abs(rotation_) > ToDegrees(angleThreshold); }

bool RotateGesture::Measure() {
  float angle = Angle();
  change_ = DeltaAngle(lastAngle_, angle);
  rotation_ += change_;
  lastAngle_ = angle;
  return change_ != 0;
}

void OneTouchRotateGesture::SetCenter(Vec2 pixels) {
  center_ = pixels;
  // A new center changes the angle though the finger is still; measuring anew avoids a jump and
  // sets Rotation back to 0.
  MeasureFromHere();
}

void OneTouchRotateGesture::OnTouchesChanged() {
  // Must come before the base call, which already measures the angle about this center.
  center_ = FindCenter ? FindCenter(StartFocus()) : std::nullopt;
  RotateGesture::OnTouchesChanged();
}

float OneTouchRotateGesture::Angle() const {
  Vec2 arm = Focus() - center_.value_or(GetApp().Service<Screen>().Size() * 0.5f);
  return ToDegrees(std::atan2(arm.y, arm.x));
}

void SwipeGesture::OnTouchesChanged() { startedAt_ = Now(); }

void SwipeGesture::OnReleased() {
  if (!HasMoved(shortest) || Now() - startedAt_ > longestTime) return Fail();
  Vec2 way = Focus() - StartFocus();
  bool isLevel = std::abs(way.x) > std::abs(way.y);
  // The longer axis wins: (30, -80) gives (0, -1). A tie counts as upright.
  direction_ = isLevel ? Vec2(way.x > 0 ? 1 : -1, 0) : Vec2(0, way.y > 0 ? 1 : -1);
  EndWhenOthersFailed();
}

}  // namespace Engine
