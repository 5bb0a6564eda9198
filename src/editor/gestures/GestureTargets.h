#pragma once
#include <optional>

#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "editor/gizmo/TransformButton.h"
#include "engine/math/Geometry.h"

namespace Mokura::Editor {

// What the fingers work on. Decided when a gesture begins, and kept until its end.
enum class GestureTarget {
  Nothing,
  Camera,
  Rectangle,  // the one that selects
  Handle,     // one that only takes taps
  // From here on: the selection.
  Move,
  Lift,
  Scale,
  Rotate,
  Pinch,
  Twist,
};
inline bool IsOfSelection(GestureTarget target) { return target >= GestureTarget::Move; }

// What of the gizmo lies below a finger.
struct GizmoTouch {
  bool isOnGizmo = false;
  std::optional<TransformMode> handle{};  // none: inside the frame
};

// Of one finger.
GestureTarget TargetOfDrag(CreationState state, const GizmoTouch& touch);

// Something follows a finger over a plane, and stays where it was below the finger.
class PlaneDrag {
 public:
  PlaneDrag() = default;
  explicit PlaneDrag(Plane plane) : plane_(plane) {}
  // Where it belongs now; nothing when the finger points past the plane.
  std::optional<Vec3> Follow(const Ray& finger, Vec3 position);

 private:
  Plane plane_;
  std::optional<Vec3> offset_;  // from the finger; known from the first step on
};

}  // namespace Mokura::Editor
