#pragma once
#include <functional>
#include <optional>

#include "engine/input/GestureRecognizer.h"

namespace Engine {

// Lengths are centimetres on the screen's glass, times are seconds.

// Touches that go down and up without moving, however long they rest: children and careful people take their
// time. `StartFocus` is the place.
class TapGesture : public GestureRecognizer {
 public:
  int numberOfTaps = 1;
  bool reportsBegan = false;   // when the touches go down; a tap that comes to nothing then reports Failed
  float longestPause = 0.35f;  // between two taps
  float tolerance = 0.3f;

 protected:
  void OnTouchesChanged() override;
  void OnHeld() override;
  void OnReleased() override;
  void OnBrokenOff() override { Miss(); }
  void OnIdle() override;
  bool IsUndecided() const override { return taps_ > 0 || GestureRecognizer::IsUndecided(); }
  bool KeepsOthersOut() const override { return State() == GestureState::Ended; }

 private:
  void Miss();

  int taps_ = 0;
  double releasedAt_ = 0;
  Vec2 lastPlace_{0};
};

// Begins when the touches have stayed in their place for a while; runs until they are lifted.
class LongPressGesture : public GestureRecognizer {
 public:
  LongPressGesture() { maximumTouches = 10; }
  float duration = 0.5f;
  float tolerance = 0.3f;

 protected:
  void OnTouchesChanged() override;
  void OnHeld() override;
  void OnReleased() override;

 private:
  double pressedAt_ = 0;
};

// A gesture that begins when the touches have moved enough and reports each further movement.
class MovingGesture : public GestureRecognizer {
 protected:
  virtual bool HasMovedEnough() const = 0;
  virtual bool Measure() = 0;  // takes in this frame's change; true when there is one
  virtual void ClearChange() {}
  void OnHeld() override;
  void OnReleased() override;
};

// A drag. `Delta` is the movement.
class PanGesture : public MovingGesture {
 public:
  // A hand is never quite still: below 0.15 cm nothing is taken for a drag, however small the threshold.
  float threshold = 0.2f;

 protected:
  bool HasMovedEnough() const override;
  bool Measure() override { return Delta() != Vec2(0); }
};

// Two fingers that spread or close. Over what is no control also those on a touchpad, and the mouse wheel.
class ScaleGesture : public MovingGesture {
 public:
  ScaleGesture() { minimumTouches = maximumTouches = 2; }
  float threshold = 0.3f;
  float zoomSpeed = 3;  // 3: the multiplier follows the fingers; 6: it changes twice as much
  bool takesWheel = true;

  float ScaleMultiplier() const { return multiplier_; }  // since the last frame; above 1: fingers spread

 protected:
  void OnTouchesChanged() override;
  bool HasMovedEnough() const override;
  bool Measure() override;
  void ClearChange() override { multiplier_ = 1; }
  void OnIdle() override;

 private:
  float Distance() const;
  void SetChange(float ratio);
  float startDistance_ = 0, lastDistance_ = 0, multiplier_ = 1;
  float wheelRest_ = 0;  // steps that are still to be shown: a wheel turns in jerks, the picture should not
};

// Two fingers that turn about each other.
class RotateGesture : public MovingGesture {
 public:
  RotateGesture() { minimumTouches = maximumTouches = 2; }
  float angleThreshold = 0.1f;  // radians

  // In degrees, anticlockwise.
  float Rotation() const { return rotation_; }  // since the touches went down
  // Since the last report; the first one tells all that they have turned until then.
  float RotationDelta() const { return State() == GestureState::Began ? rotation_ : change_; }

 protected:
  virtual float Angle() const;
  void OnTouchesChanged() override;
  bool HasMovedEnough() const override;
  bool Measure() override;
  void ClearChange() override { change_ = 0; }
  void MeasureFromHere();

 private:
  float lastAngle_ = 0, change_ = 0, rotation_ = 0;
};

// One finger that turns about a point: the middle of the screen, unless `FindCenter` knows another one or a
// handler sets it while the gesture runs.
class OneTouchRotateGesture : public RotateGesture {
 public:
  OneTouchRotateGesture() { minimumTouches = maximumTouches = 1; }
  // Asked when the finger goes down there.
  std::function<std::optional<Vec2>(Vec2 finger)> FindCenter;
  void SetCenter(Vec2 pixels);

 protected:
  void OnTouchesChanged() override;
  float Angle() const override;

 private:
  std::optional<Vec2> center_;
};

// A quick straight movement; reported when the touches are lifted.
class SwipeGesture : public GestureRecognizer {
 public:
  float shortest = 1.5f;
  float longestTime = 0.5f;
  Vec2 Direction() const { return direction_; }  // (1, 0), (-1, 0), (0, 1) or (0, -1)

 protected:
  void OnTouchesChanged() override;
  void OnHeld() override {}
  void OnReleased() override;
  void OnBrokenOff() override { Fail(); }

 private:
  double startedAt_ = 0;
  Vec2 direction_{0};
};

}  // namespace Engine
