#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura::Web {

// What web pages need of the app, and what they do for other modules. Once, before the first app scene.
void RegisterWeb(Engine::App& app);

}  // namespace Mokura::Web
