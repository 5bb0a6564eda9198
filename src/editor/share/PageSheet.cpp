/*
 * Builds a titled sheet with a close button and an empty area; the caller fills the area and binds
 * the button.
 */
#include "editor/share/PageSheet.h"

namespace Mokura::Editor {

PageSheet AddPageSheet(EditorMenu& menu, const std::string& name, const std::string& title) {
  constexpr Vec2 largest{680, 620};
  Image& veil = AddVeil(menu);
  VerticalLayout& panel = AddPanel(menu, name);
  panel.padding = {0, 0, 8, 18};
  panel.spacing = 0;
  panel.Frame().Pin(Anchor::Center, largest);
  menu.panels = {veil.Owner().AddComponent<UIPanel>(), panel.Owner().AddComponent<UIPanel>()};
  UIRect& screen = *menu.GetComponent<UIRect>();
  auto fit = [largest, &panel, &screen] {
    // Each side is limited on its own, so a wide, low screen costs the panel height but no width.
    panel.Frame().SetSize(glm::min(largest, screen.Size() - Vec2(2 * edge)));
  };
  screen.Resized.Subscribe(panel, fit);
  // Sets the first size, as the subscription acts only on later changes.
  fit();

  HorizontalLayout& head = AddRow(panel, "Head");
  head.padding = {24, 8, 0, 0};
  AddLabel(head, title, TextLook::Title).Frame().Grow();
  Button& close = AddIconButton(head, Icon::Close);
  close.Owner().SetName("Close" + name);
  return {AddElement(panel, "Page").Grow(1, 1).Owner(), close};
}

}  // namespace Mokura::Editor
