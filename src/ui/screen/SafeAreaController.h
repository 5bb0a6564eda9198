#pragma once
#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Keeps a panel that fills its canvas free of notches and system bars.
class SafeAreaController final : public UIComponent {
 public:
  bool ConformX = true, ConformY = true;
  // The panel that the web view follows: the web app may choose to draw over the whole screen instead, which
  // is remembered.
  bool isPanelWebview = false;

  void Refresh();

  void OnComponentCreated() override;

 private:
  void Choose(const UIEvents::RenderOutsideSafeArea& event);
};

}  // namespace Mokura
