#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"

namespace Mokura::Viewer {

// Runs the next action of the object under the ray, and opens the annotation there.
void TapObjects(const Ray& ray, uint32_t objectLayers, uint32_t annotationLayers);

}  // namespace Mokura::Viewer
