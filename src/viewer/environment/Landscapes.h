#pragma once
#include <vector>

#include "viewer/environment/LandscapeManager.h"

namespace Mokura::Viewer {

// What a project can stand on, below `parent`, all switched off. Each landscape brings its own light while it
// is shown.
std::vector<LandscapeManager::Landscape> BuildLandscapes(AppScene& scene, SceneObject& parent, Light& sun);

}  // namespace Mokura::Viewer
