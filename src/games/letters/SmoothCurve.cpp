#include "games/letters/SmoothCurve.h"

#include <algorithm>
#include <cmath>
#include <numeric>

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

std::vector<Vec3> SmoothCurve::Through(const std::vector<Vec3>& points) {
  std::vector<Vec3> curve{points.front()};
  for (size_t i = 1; i < points.size(); ++i) {
    Vec3 from = points[i - 1], to = points[i];
    Vec3 before = points[i > 1 ? i - 2 : 0], after = points[std::min(i + 1, points.size() - 1)];
    auto bend = MakeSmoothCurve({from, from + (to - before) / 6.0f, to - (after - from) / 6.0f, to}, 3);
    curve.insert(curve.end(), bend.begin() + 1, bend.end());
  }
  return curve;
}

std::vector<Vec3> SmoothCurve::SmoothStroke(const std::vector<Vec3>& touched) {
  constexpr float apart = 0.5f;  // a wobble is shorter, the bends of a letter are longer
  const size_t last = touched.size() - 1;
  std::vector<Vec3> places{touched.front()};
  for (size_t i = 1, next = 1; i < last; i = next) {
    while (next < last && glm::distance(touched[next], touched[i]) < apart) ++next;
    Vec3 sum = std::accumulate(touched.begin() + long(i), touched.begin() + long(next), Vec3(0));
    Vec3 middle = sum / float(next - i);
    // Where the finger rests at an end of the line, it adds nothing to that.
    bool isFirst = i == 1 && glm::distance(middle, touched[0]) <= apart / 2;
    bool isLast = next == last && glm::distance(middle, touched[last]) <= apart / 2;
    if (!isFirst && !isLast) places.push_back(middle);
  }
  places.push_back(touched[last]);
  return Through(places);
}

}  // namespace Mokura::Games
