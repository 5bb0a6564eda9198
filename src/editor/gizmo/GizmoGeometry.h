#pragma once
#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "engine/math/Geometry.h"

namespace Mokura::Editor {

// How the gizmo lies, and where its handles stand, as seen from a camera.
enum class GizmoSide { Up, Down, Right, Left };  // the edge that is on top

// The axis with the largest part of that direction; X before Y before Z where parts are equal.
Axis FacedAxis(Vec3 toCamera);
// The same for something of that size. Another axis counts when much more is seen of the side there: a text
// or a picture has no room for handles on its edge.
Axis FacedAxis(Vec3 toCamera, Vec3 size);
Vec3 AxisNormal(Axis axis);
inline bool LiesFlat(Axis axis) { return axis == Axis::Y || axis == Axis::Yreverse; }
// In degrees: turns the gizmo's +z side to a camera on that axis.
Vec3 GizmoAngles(Axis axis);
Vec2 GizmoSize(Vec3 box, Axis axis);

struct GizmoCorners {
  Vec3 rotate, scale;  // lower left and upper right, as seen by the camera
  float angle;         // of the handles, in degrees
};
GizmoCorners CornersOf(Vec2 size, GizmoSide topSide);
// With which the handle for the size is farthest to the upper right of the screen: gestures grow to there. Of
// two that are as good the first in the enum's order is taken, so that a camera that stands right there
// doesn't make the handles jump.
GizmoSide TopSide(Vec3 fromCamera, Quaternion cameraRotation, Vec2 size, Quaternion gizmoRotation);

// The factors that mirror the selection at the gizmo's own axis X, Y or Z.
Vec3 FlipFactors(Axis flipAxis, Axis facedAxis, GizmoSide topSide);

}  // namespace Mokura::Editor
