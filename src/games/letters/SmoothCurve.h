#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura::Games::SmoothCurve {

// The Bézier curve that all these points control, in `smoothness` times as many points.
std::vector<Vec3> MakeSmoothCurve(const std::vector<Vec3>& points, float smoothness);

// The softest way through all of these points.
std::vector<Vec3> Through(const std::vector<Vec3>& points);
// The line that a finger meant to draw, from the places where it was seen: without its wobble, and round also
// where a slow device has missed most of a bend.
std::vector<Vec3> SmoothStroke(const std::vector<Vec3>& touched);

}  // namespace Mokura::Games::SmoothCurve
