#pragma once
#include "core/Engine.h"
#include "engine/math/Color.h"

namespace Mokura::Viewer {

// Projects and scenes without a background colour of their own have a clear one.
inline bool IsUnset(Color color) { return glm::dot(color.AsVec4(), color.AsVec4()) < 1e-10f; }

}  // namespace Mokura::Viewer
