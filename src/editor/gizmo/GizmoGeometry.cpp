#include "editor/gizmo/GizmoGeometry.h"

#include <algorithm>
#include <cmath>

namespace Mokura::Editor {

Axis FacedAxis(Vec3 toCamera) {
  Vec3 part = glm::abs(toCamera);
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
  return {axis == Axis::X || axis == Axis::Xreverse ? box.z : box.x, box.y};
}

GizmoSide TopSide(Vec3 fromCamera, Quaternion gizmoRotation) {
  Vec3 toCamera = gizmoRotation * Forward;
  Vec3 upwards = toCamera.y < 0 ? -fromCamera : fromCamera;  // from below, what is near is on top
  float up = glm::dot(gizmoRotation * Up, upwards);
  float right = glm::dot(glm::cross(toCamera, gizmoRotation * Up), upwards);
  float best = std::max(std::abs(up), std::abs(right)) - 0.02f * glm::length(fromCamera);
  if (up >= best) return GizmoSide::Up;
  if (-up >= best) return GizmoSide::Down;
  return -right >= best ? GizmoSide::Left : GizmoSide::Right;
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

Vec3 FlipFactors(Axis flipAxis, Axis facedAxis, GizmoSide topSide) {
  int mirrored = int(flipAxis);
  if (mirrored > 2) return Vec3(1);
  bool isOnItsSide = topSide == GizmoSide::Right || topSide == GizmoSide::Left;
  if (facedAxis == Axis::X || facedAxis == Axis::Xreverse) {
    mirrored = 2 - mirrored;
  } else if (LiesFlat(facedAxis)) {
    constexpr int upright[] = {0, 2, 1}, onItsSide[] = {2, 0, 1};
    mirrored = (isOnItsSide ? onItsSide : upright)[mirrored];
  }
  Vec3 factors(1);
  factors[mirrored] = -1;
  return factors;
}

}  // namespace Mokura::Editor
