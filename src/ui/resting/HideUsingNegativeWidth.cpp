/*
 * Just before each hide, sets the panel's hide position to minus its current width, so 300 wide
 * gives x = -300.
 */
#include "ui/resting/HideUsingNegativeWidth.h"

namespace Mokura {

void HideUsingNegativeWidth::OnComponentCreated() {
  auto* panel = GetComponent<UIPanel>();
  if (!panel) return;
  panel->OnPreHideDelegate.Subscribe(*this, [this, panel] {
    panel->SetHidePosition({-Frame().SizeDelta().x, panel->hideData.position.y});
  });
}

}  // namespace Mokura
