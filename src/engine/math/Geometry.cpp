/*
 * Answers how rays meet planes and boxes, and how boxes and rectangles grow, move and overlap. An
 * empty box has its min above its max: adding a point needs no special case, and the comparisons
 * in the containment and overlap tests fail by themselves.
 */
#include "engine/math/Geometry.h"

#include <algorithm>
#include <cmath>

namespace Engine {

// The members are set in the order of their declaration, so the distance is taken with the normal
// already at length 1.
Plane::Plane(Vec3 planeNormal, Vec3 pointOnPlane)
    : normal(glm::normalize(planeNormal)), distance(-glm::dot(normal, pointOnPlane)) {}

std::optional<float> Plane::Cast(const Ray& ray) const {
  float approach = glm::dot(ray.direction, normal);
  if (std::abs(approach) < 1e-7f) return std::nullopt;
  float along = -SignedDistance(ray.origin) / approach;
  return along >= 0 ? std::optional(along) : std::nullopt;
}

void Bounds::Add(Vec3 point) {
  min = glm::min(min, point);
  max = glm::max(max, point);
}

void Bounds::Add(const Bounds& other) {
  // The corners of an empty box are huge numbers and would stretch this one enormously.
  if (other.IsEmpty()) return;
  Add(other.min);
  Add(other.max);
}

bool Bounds::Contains(Vec3 point) const {
  return glm::all(glm::greaterThanEqual(point, min)) && glm::all(glm::lessThanEqual(point, max));
}

bool Bounds::Intersects(const Bounds& other) const {
  return glm::all(glm::lessThanEqual(min, other.max)) && glm::all(glm::greaterThanEqual(max, other.min));
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
  if (IsEmpty()) return {};
  Vec3 center = TransformPoint(matrix, Center());
  Vec3 half = Extents();
  // Absolute columns give the farthest reach of any corner: half sizes of 1, turned by 45° about
  // y, reach 1.414 along x.
  Vec3 reach = glm::abs(Vec3(matrix[0])) * half.x + glm::abs(Vec3(matrix[1])) * half.y +
               glm::abs(Vec3(matrix[2])) * half.z;
  return {center - reach, center + reach};
}

std::optional<float> Bounds::Cast(const Ray& ray) const {
  if (IsEmpty()) return std::nullopt;
  // Starting at 0 gives 0 from inside and drops boxes behind the ray, where leave is negative.
  float enter = 0, leave = INFINITY;
  for (int axis = 0; axis < 3; ++axis) {
    // Dividing by 0 would give 0/0 for an origin on a face.
    if (ray.direction[axis] == 0) {
      if (ray.origin[axis] < min[axis] || ray.origin[axis] > max[axis]) return std::nullopt;
      continue;
    }
    float a = (min[axis] - ray.origin[axis]) / ray.direction[axis];
    float b = (max[axis] - ray.origin[axis]) / ray.direction[axis];
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  }
  return enter <= leave ? std::optional(enter) : std::nullopt;
}

bool Rect::Overlaps(const Rect& other) const {
  return x < other.x + other.width && other.x < x + width && y < other.y + other.height &&
         other.y < y + height;
}

}  // namespace Engine
