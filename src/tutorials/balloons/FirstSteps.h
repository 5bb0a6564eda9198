#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Tutorials {

// Four balloons for whoever opens the editor for the first time. They lie above its buttons and below all
// menus.
void AddFirstSteps(SceneObject& safeArea);

}  // namespace Mokura::Tutorials
