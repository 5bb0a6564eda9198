#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::DevTools {

// The app scene "LocalEndpoint": which servers the app talks to.
void BuildAddressScene(AppScene& scene);

}  // namespace Mokura::DevTools
