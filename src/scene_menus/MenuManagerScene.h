#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::SceneMenus {

// The app scene "MenuManager": the bar below, and the fade behind which menus change.
void BuildMenuManagerScene(AppScene& scene);

}  // namespace Mokura::SceneMenus
