#pragma once
#include "core/Engine.h"

namespace Engine {
class App;
}

namespace Mokura {

// The popups' looks: one builder for each template under "Widgets/".
void RegisterPopupTemplates(App& app);

}  // namespace Mokura
