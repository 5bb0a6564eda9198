#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Folds its panels onto one point and spreads them again, one after another.
class FoldingPanel final : public UIComponent {
 public:
  Vec2 FoldPos{0};                  // anchored position
  std::vector<Ref<UIRect>> Panels;  // as they lie when unfolded
  bool FoldAtStart = false;

  void Fold(bool isImmediate);
  void Unfold(bool isImmediate);
  void ToggleFoldViewModeButton(bool toggle) { toggle ? Unfold(false) : Fold(false); }

  void OnComponentCreated() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("Fold", &FoldingPanel::Fold);
    table.Add("Unfold", &FoldingPanel::Unfold);
    table.Add("ToggleFoldViewModeButton", &FoldingPanel::ToggleFoldViewModeButton);
  }

 private:
  Tween Move(size_t index, Vec2 to, size_t rank);
  void KillTweens();

  std::vector<Vec2> unfolded_;
  PerLife<std::vector<Tween>> foldingTweens_;
};

}  // namespace Mokura
