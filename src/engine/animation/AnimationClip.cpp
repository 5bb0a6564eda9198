/*
 * Works out what a track's keys say at a given time, and turns a player's running time into a time
 * inside the clip.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// The constructor takes w first, while tracks store it last.
Quaternion AsRotation(Vec4 value) { return glm::normalize(Quaternion(value.w, value.x, value.y, value.z)); }

Vec4 Hermite(Vec4 start, Vec4 slopeOut, Vec4 slopeIn, Vec4 end, float t) {
  float t2 = t * t, t3 = t2 * t;
  return start * (2 * t3 - 3 * t2 + 1) + slopeOut * (t3 - 2 * t2 + t) + end * (3 * t2 - 2 * t3) +
         slopeIn * (t3 - t2);
}

}  // namespace

Vec4 ClipTrack::At(float time) const {
  const size_t stride = interpolation == Interpolation::Cubic ? 3 : 1;
  // Cubic keys take three slots with the value in the middle: key 2 is at 2 * 3 + 1 = 7, otherwise
  // at 2.
  auto value = [&](size_t key) { return values[key * stride + stride / 2]; };
  size_t next = std::upper_bound(times.begin(), times.end(), time) - times.begin();
  if (next == 0) return value(0);
  size_t last = next - 1;
  if (next == times.size() || interpolation == Interpolation::Step) return value(last);

  float span = times[next] - times[last];
  float t = (time - times[last]) / span;
  if (interpolation == Interpolation::Cubic) {
    // The slopes are per second, so they are scaled by the length of the span.
    return Hermite(value(last), values[last * 3 + 2] * span, values[next * 3] * span, value(next), t);
  }
  if (property != Property::Rotation) return value(last) + (value(next) - value(last)) * t;
  Quaternion turned = glm::slerp(AsRotation(value(last)), AsRotation(value(next)), t);
  return {turned.x, turned.y, turned.z, turned.w};
}

float AnimationClip::TimeInside(double time, WrapMode mode) const {
  if (length <= 0) return 0;
  auto wrapped = [time](float period) {
    auto rest = float(std::fmod(time, double(period)));
    return rest < 0 ? rest + period : rest;
  };
  if (mode == WrapMode::Loop) return wrapped(length);
  // With a length of 2, time 3 gives 2 - |3 - 2| = 1, on the way back.
  if (mode == WrapMode::PingPong) return length - std::abs(wrapped(2 * length) - length);
  return float(std::clamp(time, 0.0, double(length)));
}

}  // namespace Engine
