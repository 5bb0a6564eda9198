#pragma once
#include <cstdint>

namespace Engine {

// The app's time, in seconds. It moves only between frames.
class Clock {
 public:
  double Now() const { return now_; }          // since the start, slowed by the scale
  double RealNow() const { return realNow_; }  // since the start, not slowed
  float Delta() const { return delta_; }       // length of this frame, slowed by the scale
  float RealDelta() const { return realDelta_; }
  int64_t Frame() const { return frame_; }

  float Scale() const { return scale_; }
  void SetScale(float scale) { scale_ = scale; }
  float PhysicsStep() const { return 0.02f; }

  void Advance(float seconds) {
    ++frame_;
    realDelta_ = seconds;
    delta_ = seconds * scale_;
    realNow_ += realDelta_;
    now_ += delta_;
  }

 private:
  double now_ = 0, realNow_ = 0;
  float delta_ = 0, realDelta_ = 0, scale_ = 1;
  int64_t frame_ = 0;
};

}  // namespace Engine
