#include "games/letters/SmoothCurve.h"

#include <algorithm>
#include <cmath>

namespace Mokura::Games {

namespace {

using Point = glm::dvec3;

// The points weigh as heads do in as many tosses of a coin that falls on heads with probability t: only those
// near the likeliest count.
Point PointAt(const std::vector<Vec3>& points, double t) {
  constexpr double negligible = 1e-9;
  int last = int(points.size()) - 1;
  int likeliest = std::clamp(int(t * (last + 1)), 0, last);
  Point sum(points[size_t(likeliest)]);
  double total = 1;
  auto add = [&](int i, double weight) {
    sum += Point(points[size_t(i)]) * weight;
    total += weight;
  };
  double odds = t / (1 - t);
  double weight = 1;
  for (int i = likeliest; i < last && weight > negligible; ++i) {
    weight *= odds * (last - i) / (i + 1);
    add(i + 1, weight);
  }
  weight = 1;
  for (int i = likeliest; i > 0 && weight > negligible; --i) {
    weight *= i / (odds * (last - i + 1));
    add(i - 1, weight);
  }
  return sum / total;
}

}  // namespace

std::vector<Vec3> SmoothCurve::MakeSmoothCurve(const std::vector<Vec3>& points, float smoothness) {
  if (points.empty()) return {};
  size_t count = points.size() * size_t(std::nearbyint(std::max(smoothness, 1.0f)));
  std::vector<Vec3> curve;
  curve.reserve(count);
  curve.push_back(points.front());
  for (size_t i = 1; i + 1 < count; ++i) {
    curve.emplace_back(PointAt(points, double(i) / double(count - 1)));
  }
  if (count > 1) curve.push_back(points.back());
  return curve;
}

}  // namespace Mokura::Games
