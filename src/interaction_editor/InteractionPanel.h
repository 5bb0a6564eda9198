#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::InteractionEditor {

// The interaction panel and what it works with, in the editor's app scene. To be called when the editor's own
// parts are there. Menus open it by the id MenuIds::InteractionMenu.
void AddInteractionPanel(AppScene& scene);

}  // namespace Mokura::InteractionEditor
