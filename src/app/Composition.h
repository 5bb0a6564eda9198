#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura::Site {
class SiteProcess;
}

namespace Mokura {

// Puts the app together: its services, its templates and its app scenes. Once, when the host is there.
void ComposeApp(Engine::App& app);

// Has the app and its pages show the site on this computer who they are. It has been started, and outlives
// the app's pages.
void UseSite(Engine::App& app, Site::SiteProcess& site);

}  // namespace Mokura
