#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Stands where a 3D object can't be had: a box of one metre with a warning sign on each side.
void BuildErrorBox(SceneObject& root);
void BuildUnsupportedBox(SceneObject& root);  // the same in yellow, for one that needs a newer app

}  // namespace Mokura
