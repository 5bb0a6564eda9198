/*
 * Chooses what a one-finger drag works on, and keeps a dragged thing at a fixed distance from the
 * finger's point on a plane.
 */
#include "editor/gestures/GestureTargets.h"

namespace Mokura::Editor {

GestureTarget TargetOfDrag(CreationState state, const GizmoTouch& touch) {
  if (state == CreationState::RectangleSelect) return GestureTarget::Rectangle;
  if (state != CreationState::Transform || !touch.isOnGizmo) return GestureTarget::Camera;
  if (!touch.handle) return GestureTarget::Move;
  switch (*touch.handle) {
    case TransformMode::Move:
      return GestureTarget::Lift;
    case TransformMode::Scale:
      return GestureTarget::Scale;
    case TransformMode::Rotate:
      return GestureTarget::Rotate;
    case TransformMode::Flip:
      return GestureTarget::Handle;
  }
  return GestureTarget::Nothing;
}

std::optional<Vec3> PlaneDrag::Follow(const Ray& finger, Vec3 position) {
  auto distance = plane_.Cast(finger);
  if (!distance || *distance <= 0) return std::nullopt;
  Vec3 point = finger.At(*distance);
  // With the finger at x = 2 and the object at 5 the offset is 3; a finger at 4 then gives 7,
  // whatever position is passed.
  if (!offset_) offset_ = position - point;
  return point + *offset_;
}

}  // namespace Mokura::Editor
