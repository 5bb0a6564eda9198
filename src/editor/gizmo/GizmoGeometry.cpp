/*
 * Works out which side of the selection the gizmo faces, how the frame lies there, and which
 * corners carry the handles. The functions keep no state. They rely on Axis running X, Y, Z and
 * then the reverses in the same order, so % 3 gives the component.
 */
#include "editor/gizmo/GizmoGeometry.h"

#include <algorithm>
#include <cmath>

namespace Mokura::Editor {

Axis FacedAxis(Vec3 toCamera) {
  Vec3 part = glm::abs(toCamera);
  // A tie goes to X before Y before Z, and a zero vector gives X.
  if (part.x >= part.y && part.x >= part.z) return toCamera.x < 0 ? Axis::Xreverse : Axis::X;
  if (part.y >= part.z) return toCamera.y < 0 ? Axis::Yreverse : Axis::Y;
  return toCamera.z < 0 ? Axis::Zreverse : Axis::Z;
}

Axis FacedAxis(Vec3 toCamera, Vec3 size) {
  constexpr float leastView = 0.2f, leastGain = 2;
  Axis best = FacedAxis(toCamera);
  float farthest = std::abs(toCamera[int(best) % 3]);
  auto seen = [&](Axis axis) {
    Vec2 side = GizmoSize(size, axis);
    return side.x * side.y * std::abs(toCamera[int(axis) % 3]);
  };
  for (int i = 0; i < 3; ++i) {
    Axis axis = toCamera[i] < 0 ? Axis(i + 3) : Axis(i);
    // Prefers a broad side to a narrow one that is faced more directly. For size (0.1, 4, 4) and
    // direction (0.3, 0, 1), Z shows 0.4 and X shows 4.8, so X wins.
    if (std::abs(toCamera[i]) > leastView * farthest && seen(axis) > leastGain * seen(best)) best = axis;
  }
  return best;
}

Vec3 AxisNormal(Axis axis) {
  switch (axis) {
    case Axis::X:
      return {1, 0, 0};
    case Axis::Y:
      return {0, 1, 0};
    case Axis::Z:
      return {0, 0, 1};
    case Axis::Xreverse:
      return {-1, 0, 0};
    case Axis::Yreverse:
      return {0, -1, 0};
    case Axis::Zreverse:
      return {0, 0, -1};
  }
  return Vec3(0);
}

Vec3 GizmoAngles(Axis axis) {
  // Each turn brings the frame's local z to the AxisNormal of the same axis.
  switch (axis) {
    case Axis::X:
      return {0, 90, 0};
    case Axis::Y:
      return {270, 0, 0};
    case Axis::Z:
      return {0, 0, 0};
    case Axis::Xreverse:
      return {0, 270, 0};
    case Axis::Yreverse:
      return {90, 0, 0};
    case Axis::Zreverse:
      return {0, 180, 0};
  }
  return Vec3(0);
}

Vec2 GizmoSize(Vec3 box, Axis axis) {
  if (LiesFlat(axis)) return {box.x, box.z};
  // A box of (1, 2, 3) gives (3, 2) for X and (1, 2) for Z.
  return {axis == Axis::X || axis == Axis::Xreverse ? box.z : box.x, box.y};
}

GizmoCorners CornersOf(Vec2 size, GizmoSide topSide) {
  Vec3 rightTop(size * 0.5f, 0), rightBottom(size.x * 0.5f, size.y * -0.5f, 0);
  switch (topSide) {
    case GizmoSide::Up:
      return {rightBottom, -rightBottom, 0};
    case GizmoSide::Down:
      return {-rightBottom, rightBottom, 180};
    case GizmoSide::Right:
      return {rightTop, -rightTop, 90};
    case GizmoSide::Left:
      return {-rightTop, rightTop, 270};
  }
  return {};
}

GizmoSide TopSide(Vec3 fromCamera, Quaternion cameraRotation, Vec2 size, Quaternion gizmoRotation) {
  // Across the line of sight: at the edge of the picture one looks at things from another side.
  Vec3 toUpperRight = glm::cross(fromCamera, cameraRotation * (Right - Up));
  auto reach = [&](GizmoSide side) {
    return glm::dot(gizmoRotation * CornersOf(size, side).scale, toUpperRight);
  };
  // Up and Down use opposite corners, as do Right and Left, so two absolute values cover all four.
  const float farthest = std::max(std::abs(reach(GizmoSide::Up)), std::abs(reach(GizmoSide::Right)));
  for (GizmoSide side : {GizmoSide::Up, GizmoSide::Down, GizmoSide::Right}) {
    // Nearly equal sides go to the earlier one, so small camera movements don't swap them: 0.99
    // for Up beats 1 for Right.
    if (reach(side) >= 0.98f * farthest) return side;
  }
  return GizmoSide::Left;
}

Vec3 FlipFactors(Axis flipAxis, Axis facedAxis, GizmoSide topSide) {
  int mirrored = int(flipAxis);
  if (mirrored > 2) return Vec3(1);
  bool isOnItsSide = topSide == GizmoSide::Right || topSide == GizmoSide::Left;
  // Starts with the frame's own axes and then maps them to the world's. Flipping X on a frame that
  // faces Y with Right on top goes from 0 to 1 to 2, and mirrors Z.
  if (isOnItsSide && mirrored < 2) mirrored = 1 - mirrored;
  if (facedAxis == Axis::X || facedAxis == Axis::Xreverse) mirrored = 2 - mirrored;
  if (LiesFlat(facedAxis)) mirrored = (3 - mirrored) % 3;
  Vec3 factors(1);
  factors[mirrored] = -1;
  return factors;
}

}  // namespace Mokura::Editor
