#pragma once
#include "core/Engine.h"
#include "engine/render/Camera.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// What projects on markers need of the scanner: the overlay before its camera, the question's panel, and how
// markers act on each other.
void AddContentControls(SceneObject& controls, Camera& camera, AssetLoaderQueue& queue);

}  // namespace Mokura::Markers
