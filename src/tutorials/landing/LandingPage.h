#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::Tutorials {

// The app scene "LandingPage".
void BuildLandingPage(AppScene& scene);

}  // namespace Mokura::Tutorials
