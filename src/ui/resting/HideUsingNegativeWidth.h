#pragma once
#include "ui/panels/UIPanel.h"

namespace Mokura {

// On a panel that goes off to the left: however wide it is now, it leaves as a whole.
class HideUsingNegativeWidth final : public UIComponent {
 public:
  void OnComponentCreated() override;
};

}  // namespace Mokura
