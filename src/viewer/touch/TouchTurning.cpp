/*
 * Turns touches into rotation and scale, once a frame. OnUpdate decides by the number of fingers:
 * one turns the object in the way the subclass names in GetWay, two change its size. The pose of
 * the first frame is kept for resets when the object is enabled again.
 */
#include "viewer/touch/TouchTurning.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Mokura::Viewer {

void TouchTurning::OnFirstFrame() {
  position_ = Owner().LocalPosition();
  rotation_ = Owner().LocalEulerAngles();
  scale_ = Owner().LocalScale();
  // Pinching knows one number only, taken from x, and sets it for all three axes.
  size_ = scale_.x;
  isKnown_ = true;
}

void TouchTurning::OnComponentEnabled() {
  // The first enabling comes before the first frame, when there is no pose to go back to.
  if (!isKnown_) return;
  if (resetPositionWhenEnabled) Owner().SetLocalPosition(position_);
  if (resetRotationWhenEnabled) Owner().SetLocalEulerAngles(rotation_);
  if (resetScaleWhenEnabled) Owner().SetLocalScale(scale_);
}

void TouchTurning::OnUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  // Only when all fingers are gone may one finger turn again; else the one left after a pinch
  // would turn the object.
  if (touches.empty()) wereTwo_ = false;
  bool isOnUI = std::any_of(touches.begin(), touches.end(), [](auto& touch) { return bool(touch.element); });
  if (isOnUI && !touchOverUI) return;
  if (touches.size() == 1 && !wereTwo_ && touches[0].phase == TouchPhase::Moved) Turn(touches[0].delta);
  if (touches.size() == 2) Scale(touches[0], touches[1]);
}

void TouchTurning::Turn(Vec2 pixels) {
  // Points make a swipe count alike on dense screens: 60 pixels at 3 per point are 20 points, so
  // 20 degrees about an axis.
  const Vec2 points = pixels / GetApp().Service<Screen>().pixelsPerPoint;
  switch (GetWay()) {
    case Way::AboutX:
      return Owner().Rotate({points.x, 0, 0});
    case Way::AboutY:
      return Owner().Rotate({0, -points.x, 0});
    case Way::AboutZ:
      return Owner().Rotate({0, 0, points.x});
    case Way::Orbit:
      return Orbit(points);
    case Way::None:
      return;
  }
}

void TouchTurning::Scale(const Touch& first, const Touch& second) {
  constexpr double pinchStart = 0.3;  // seconds in which the second finger lands
  // The exchange lets this be true only in the first frame with two fingers.
  bool hasTurned = !std::exchange(wereTwo_, true) && GetApp().Time().RealNow() - first.startTime < pinchStart;
  // Takes back what the first finger did before this frame: from 100 to 130 with a delta of 5 it
  // had turned by 25, and this gives -25.
  if (hasTurned) Turn(first.startPosition + first.delta - first.position);  // that wasn't meant
  float before = glm::distance(first.position - first.delta, second.position - second.delta);
  float change = glm::distance(first.position, second.position) - before;
  float width = GetApp().Service<Screen>().Size().x;
  // On a width of 1000 and at speed 2, fingers moving 100 apart add 0.1.
  size_ = std::clamp(size_ + scallingSpeed * change / (2 * width), minsize, maxsize);
  if (DoesScale()) Owner().SetLocalScale(Vec3(size_));
}

TouchTurning::Way RotateScaleObject::GetWay() const {
  constexpr Way ways[] = {Way::AboutY, Way::AboutX, Way::AboutZ, Way::Orbit};
  return rotateObject && baseRotation >= 0 && baseRotation < 4 ? ways[baseRotation] : Way::None;
}

void RotateScaleObject::Orbit(Vec2 points) {
  if (!Orbiter || !OrbitTarget) return;
  float seconds = GetApp().Time().Delta();
  auto turn = [&](Vec3 axis, float angle, float& sum, float most) {
    // Limits the sum, not the step: at 40 of 45 degrees, a step of 10 becomes 5.
    if (most > 0) angle = std::clamp(sum + angle, -most, most) - sum;
    sum += angle;
    Orbiter->RotateAround(OrbitTarget->Position(), axis, angle);
  };
  turn(Orbiter->RightDirection(), OrbitXSpeed * points.y * seconds, xDegrees, OrbitXMaxDegrees);
  turn(Up, OrbitYSpeed * points.x * seconds, yDegrees, OrbitYMaxDegrees);
}

}  // namespace Mokura::Viewer
