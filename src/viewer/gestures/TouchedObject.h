#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// What a tap there is for: the object with a box around the mesh under the ray, else the first collider.
SceneObject* FindTouchedObject(const Ray& ray, uint32_t layers);

// Runs the next action of the object under the ray, and opens the annotation there.
void TapObjects(const Ray& ray, uint32_t objectLayers, uint32_t annotationLayers);

}  // namespace Mokura::Viewer
