#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura {

// Makes the app scene "LoadingScene" known: the screen on which a project is fetched before it opens.
void RegisterLoadingScene(Engine::App& app);

}  // namespace Mokura
