#pragma once
#include "engine/scene/SceneObject.h"

namespace Mokura::InteractionEditor {

// The menu of the editor in which the project's markers are made.
void AddMarkerSettingMenu(Engine::SceneObject& safeArea);

}  // namespace Mokura::InteractionEditor
