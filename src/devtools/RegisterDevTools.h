#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura::DevTools {

// Makes the developers' screens and templates known, and their canvas for an app that was started for them.
// Once, before the first app scene and after all others are known.
void RegisterDevTools(Engine::App& app);

}  // namespace Mokura::DevTools
