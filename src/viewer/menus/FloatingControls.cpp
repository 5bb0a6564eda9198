/*
 * Builds buttons to lie over the 3D picture by taking the ordinary ones and giving them the
 * theme's panel colour, a shadow and rounded ends.
 */
#include "viewer/menus/FloatingControls.h"

namespace Mokura::Viewer {

namespace {

Button& MakeFloat(Button& button, float radius) {
  const Theme& theme = CurrentTheme();
  // The button must come with a RoundedRect, as it is used unchecked.
  auto& surface = *button.GetComponent<RoundedRect>();
  surface.color = theme.panel;
  surface.radius = radius;
  surface.shadow = theme.shadowBlur * 0.6f;
  button.colors.disabledAlpha = 0.5f;
  return button;
}

}  // namespace

Button& AddRoundButton(SceneObject& parent, Icon icon, float size) {
  // Half the size as radius makes a circle: 24 for a button of 48.
  Button& button = MakeFloat(AddIconButton(parent, icon), size / 2);
  button.Frame().SetSize(Vec2(size));
  button.Frame().Prefer(Vec2(size));
  return button;
}

Button& AddPillButton(SceneObject& parent, Icon icon, const std::string& text) {
  constexpr float height = 40;
  Button& button = MakeFloat(AddButton(parent, text, ButtonLook::Plain, icon), height / 2);
  // The width starts at 0 and comes from the content, through FitContent.
  button.Frame().SetSize({0, height});
  button.Frame().Prefer({-1, height}).FitContent(true, false);
  button.GetComponent<HorizontalLayout>()->padding = {14, 18, 0, 0};
  return button;
}

}  // namespace Mokura::Viewer
