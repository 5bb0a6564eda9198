#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura {

// Makes the popups and their templates known to the app; once, before its first scene.
void RegisterWidgets(Engine::App& app);

}  // namespace Mokura
