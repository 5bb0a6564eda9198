#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura {

// Tells the app how the placed objects look before a project says more; the managers load them by path. Once,
// when the app starts. The first child of each holds its looks: it is switched off while the object is
// hidden.
void RegisterSceneObjectTemplates(App& app);

}  // namespace Mokura
