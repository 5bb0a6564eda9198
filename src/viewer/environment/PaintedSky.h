#pragma once
#include "engine/scene/AppScene.h"
#include "viewer/environment/Skydome.h"

namespace Mokura::Viewer {

// Makes the dome of the sky that follows the time of day, with its sun, its moon and its clouds.
void BuildPaintedSky(AppScene& scene, Skydome& dome);

}  // namespace Mokura::Viewer
