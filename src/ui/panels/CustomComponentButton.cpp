/*
 * Fills a library button's root with an icon over its whole area, a small centred label along the
 * lower edge and a spinner, and wires them to the component.
 */
#include "ui/panels/CustomComponentButton.h"

#include "engine/ui/Widgets.h"
#include "ui/panels/Spinner.h"

namespace Mokura {

void BuildCustomComponentButton(SceneObject& root) {
  root.AddComponent<UIRect>().Fill();
  auto& button = root.AddComponent<CustomComponentButton>();
  button.IconImage = AddElement(root, "Icon").Fill().Owner().AddComponent<Image>();
  // The icon covers the whole root and would otherwise catch the touches meant for it.
  button.IconImage->catchesTouches = false;
  button.componentLabel = AddLabel(root, "", TextLook::Small);
  button.componentLabel->alignment = TextAlignment::Center;
  button.componentLabel->Frame().Dock(Edge::Bottom, 20);
  button.spinner = AddSpinner(root, 28);
}

}  // namespace Mokura
