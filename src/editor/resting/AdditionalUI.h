#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura::Editor {

// For a screen with handles for transforming: slides panels out of the way while something is being
// transformed.
class AdditionalUI final : public UIComponent {
 public:
  struct SlidingPanel {
    Ref<UIRect> panel;
    Vec2 hidden{0}, shown{0};  // anchored positions
  };
  std::vector<SlidingPanel> HideShowPanels;

  void TransformModeToggle(bool on) { on ? HidePanel() : ShowPanel(); }
  void HidePanel() { Slide(&SlidingPanel::hidden, Ease::InQuart, 0); }
  void ShowPanel() { Slide(&SlidingPanel::shown, Ease::OutQuart, 0.15f); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("TransformModeToggle", &AdditionalUI::TransformModeToggle);
  }

 private:
  void Slide(Vec2 SlidingPanel::*target, Ease ease, float delay);

  PerLife<std::vector<Tween>> slides_;
};

}  // namespace Mokura::Editor
