#pragma once
#include <string>

#include "engine/ui/Widgets.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Editor {

// The forms that all menus of the editor have, in the theme's look. They fit the device: phones have sheets
// from below and bars over the whole width, larger screens have panels at the side and bars in the middle.
// Each begins hidden; its menu shows and hides it.

// What is edited beside the picture. On a phone it takes at most half of the height.
struct Sheet {
  Ref<UIPanel> panel;
  Ref<VerticalLayout> content;  // scrolls when it is long
  Ref<Button> closeButton;
};
Sheet AddSheet(SceneObject& menu, const std::string& name, const std::string& title);

// A row of commands at the lower edge; it scrolls sideways where it is too long.
struct Bar {
  Ref<UIPanel> panel;
  Ref<HorizontalLayout> row;
};
Bar AddBar(SceneObject& menu, const std::string& name);
Button& AddBarButton(const Bar& bar, Icon icon, const std::string& label);  // the label below the icon
Toggle& AddBarToggle(const Bar& bar, Icon icon, const std::string& label);

inline constexpr float sidePanelWidth = 340, widestBar = 560;

}  // namespace Mokura::Editor
