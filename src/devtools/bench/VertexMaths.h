#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::DevTools {

// The corner of the object's mesh that is nearest to a point of the world, as the way from the object's
// position. Zero without a mesh.
Vec3 ClosestVertex(const SceneObject& object, Vec3 worldPoint);

}  // namespace Mokura::DevTools
