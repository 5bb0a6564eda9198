#pragma once
#include <vector>

#include "viewer/environment/LandscapeManager.h"

// What a project can stand on, below `parent`, all switched off. Each landscape brings its own light while it
// is shown.
std::vector<LandscapeManager::Landscape> BuildLandscapes(AppScene& scene, SceneObject& parent, Light& sun);
