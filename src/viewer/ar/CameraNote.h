#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// Says so, in the middle of what lies over the camera's picture, while the device's camera is on and gives
// none.
void AddCameraNote(SceneObject& parent);

}  // namespace Mokura::Viewer
