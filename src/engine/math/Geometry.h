#pragma once
#include <optional>

#include "engine/math/Math.h"

namespace Engine {

struct Ray {
  Vec3 origin{0};
  Vec3 direction{0, 0, 1};  // of length 1

  Vec3 At(float distance) const { return origin + direction * distance; }
};

// All points p with dot(normal, p) + distance = 0.
struct Plane {
  Vec3 normal{0, 1, 0};
  float distance = 0;

  Plane() = default;
  Plane(Vec3 normal, Vec3 pointOnPlane);
  float SignedDistance(Vec3 point) const { return glm::dot(normal, point) + distance; }
  Vec3 ClosestPoint(Vec3 point) const { return point - normal * SignedDistance(point); }
  // The distance along the ray; nothing when it runs away from the plane or along it.
  std::optional<float> Cast(const Ray& ray) const;
};

// An axis-aligned box. A new one is empty: it holds no point until something is added.
struct Bounds {
  Vec3 min{1e30f};
  Vec3 max{-1e30f};

  static Bounds FromCenter(Vec3 center, Vec3 size) { return {center - size * 0.5f, center + size * 0.5f}; }
  bool IsEmpty() const { return min.x > max.x; }
  Vec3 Center() const { return IsEmpty() ? Vec3(0) : (min + max) * 0.5f; }
  Vec3 Size() const { return IsEmpty() ? Vec3(0) : max - min; }
  Vec3 Extents() const { return Size() * 0.5f; }
  void Add(Vec3 point);
  void Add(const Bounds& other);
  bool Contains(Vec3 point) const;
  bool Intersects(const Bounds& other) const;
  Bounds Transformed(const Matrix4& matrix) const;  // the box around the eight moved corners
  std::optional<float> Cast(const Ray& ray) const;  // 0 from inside
};

// A rectangle with its origin at the bottom left.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
  Vec2 Size() const { return {width, height}; }
  bool Contains(Vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  bool Overlaps(const Rect& other) const;
  bool operator==(const Rect&) const = default;
};

}  // namespace Engine
