/*
 * Collects what gestures ask for in rest_ and pays it out frame by frame. Turn, Shift and Zoom add
 * to it; Update takes a share by Take, moves the camera within the limits and raises
 * CameraMovedEvent, with true for each moving frame and a single false after the last.
 */
#include "ui/motion/CameraGlide.h"

#include <algorithm>
#include <cmath>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

constexpr float speed = 22;    // of what is left, the share taken in a second; most of it within a tenth
constexpr float mostTilt = 2;  // degrees for what a gesture reports in a quick frame
constexpr float quickFrames = 60;  // a second

// Neither over the top nor under the ground's other side.
bool MayTilt(float pitch, float degrees) {
  // The gaps of five degrees stop a tilt short of the pole but let it turn back: at 274 a positive
  // tilt is refused, a negative one allowed.
  if (degrees > 0) return pitch > 275 || pitch < 90;
  return degrees < 0 && (pitch > 270 || pitch < 85);
}

}  // namespace

CameraGlide::Step operator*(const CameraGlide::Step& step, float share) {
  return {step.turn * share, step.shift * share, step.zoom * share};
}

void CameraGlide::Turn(const SceneObject& camera, Vec2 degrees) {
  Add({.turn = {degrees.x, 0}});
  // A slow frame counts as several quick ones: 0.055 seconds make 3, so 9 degrees become 3 each,
  // cut to 2, and 6 are added.
  int frames = std::max(1, int(camera.GetApp().Time().RealDelta() * quickFrames));
  float tilt = std::clamp(degrees.y / float(frames), -mostTilt, mostTilt);
  for (int i = 0; i < frames; ++i) {
    // Tests the pitch the camera will have once rest_ is used up, anew in each round.
    if (MayTilt(WrapAngle(camera.LocalEulerAngles().x - rest_.turn.y), tilt)) Add({.turn = {0, tilt}});
  }
}

void CameraGlide::Add(const Step& step) {
  rest_.turn += step.turn;
  rest_.shift += step.shift;
  rest_.zoom += step.zoom;
  isMoving_ = true;
}

CameraGlide::Step CameraGlide::Take(float seconds) {
  constexpr float degrees = 0.02f, metres = 0.0005f;
  bool isTiny =
      glm::length(rest_.turn) < degrees && glm::length(rest_.shift) < metres && std::abs(rest_.zoom) < metres;
  // The exponential makes frame rate irrelevant: 1/60 second leaves 69 %, two of them 48 %, just
  // as 1/30 does. It never reaches zero, so a tiny rest is taken whole.
  Step step = isTiny ? rest_ : rest_ * (1 - std::exp(-speed * seconds));
  rest_.turn -= step.turn;
  rest_.shift -= step.shift;
  rest_.zoom -= step.zoom;
  isMoving_ = !isTiny;
  return step;
}

void CameraGlide::Update(SceneObject& camera, Vec3 pivot, const Bounds& limits) {
  if (!isMoving_) return;
  Step step = Take(camera.GetApp().Time().Delta());
  if (step.turn != Vec2(0)) {
    camera.RotateAround(pivot, Up, step.turn.x);
    Vec3 axis = camera.RightDirection();
    float height = camera.LocalPosition().y;
    camera.RotateAround(pivot, axis, -step.turn.y);
    // A camera already below the limit may rise but not sink further.
    bool hasSunk = camera.LocalPosition().y < std::min(height, limits.min.y);
    if (hasSunk) camera.RotateAround(pivot, axis, step.turn.y);
  }
  if (step.shift != Vec2(0) || step.zoom != 0) {
    Vec3 from = camera.LocalPosition();
    camera.Translate({step.shift, step.zoom});
    // With a limit of 10 and the camera at 12, it may go to 11 but not to 13.
    camera.SetLocalPosition(
        glm::clamp(camera.LocalPosition(), glm::min(limits.min, from), glm::max(limits.max, from)));
  }
  Raise(CameraEvents::CameraMovedEvent{true});
  if (!isMoving_) Raise(CameraEvents::CameraMovedEvent{false});
}

Routine IEAnnounceCamera() {
  co_await EndOfFrame();
  co_await EndOfFrame();
  Raise(CameraEvents::CameraMovedEvent{true});
  co_await EndOfFrame();
  Raise(CameraEvents::CameraMovedEvent{false});
}

}  // namespace Mokura
