#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

// How the app looks while a project is on its way, from the loading screen to the viewer's panel.

Label& AddCentredLabel(Parent parent, const std::string& text, TextLook look);

// Fills a canvas or a part of it and keeps touches from what lies behind. What is added to the column comes
// below the app's mark, or a project's own logo.
struct LoadingLook {
  UIRect& safeArea;
  VerticalLayout& column;
};
enum class LoadingMark { Project, App };
LoadingLook AddLoadingLook(Parent parent, LoadingMark mark = LoadingMark::App);

Button& AddWayBack(Parent safeArea);  // the arrow in the corner

void AddLoadingRing(Parent parent);  // turning

}  // namespace Mokura
