#pragma once
#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Viewer {

// Controls that lie directly over the 3D picture: white, with a soft shadow.
Button& AddRoundButton(SceneObject& parent, Icon icon, float size = 48);
Button& AddPillButton(SceneObject& parent, Icon icon, const std::string& text);  // as wide as its text

}  // namespace Mokura::Viewer
