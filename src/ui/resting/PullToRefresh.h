#pragma once
#include "core/Engine.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// On a list that is scrolled: calls once when the list is held below its place for long enough.
class PullToRefresh final : public UIComponent {
 public:
  float yThreshold = -80;        // of the list's anchored position
  float HoldTime = 1;            // seconds
  Wired<UIRect> Label{"Label"};  // moves with the list, above it
  CallbackList OnPullToRefreshEvent;

  void OnUpdate() override;

 private:
  float holdDuration_ = 0;
  bool refreshed_ = false;
};

}  // namespace Mokura
