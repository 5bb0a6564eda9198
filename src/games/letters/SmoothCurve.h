#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura::Games::SmoothCurve {

// The Bézier curve that all these points control, in `smoothness` times as many points.
std::vector<Vec3> MakeSmoothCurve(const std::vector<Vec3>& points, float smoothness);

}  // namespace Mokura::Games::SmoothCurve
