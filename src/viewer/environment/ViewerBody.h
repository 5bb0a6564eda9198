#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"

namespace Mokura::Viewer {

// Lets objects notice when the camera comes to them. Nothing bumps into it, and no ray is for its layer.
void AddViewerBody(Camera& camera, float radius);  // in the camera's own measure

}  // namespace Mokura::Viewer
