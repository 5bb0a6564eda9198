#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura {

// Puts the app together: its services, its templates and its app scenes. Once, when the host is there.
void ComposeApp(Engine::App& app);

}  // namespace Mokura
