/*
 * Follows a list's position in every frame and times how long it stays below the threshold.
 */
#include "ui/resting/PullToRefresh.h"

#include "engine/scene/App.h"

namespace Mokura {

void PullToRefresh::OnUpdate() {
  Vec2 position = Frame().AnchoredPosition();
  Label->SetAnchoredPosition(position + Vec2(0, 30));
  if (position.y >= yThreshold) {
    holdDuration_ = 0;
    refreshed_ = false;
    return;
  }
  holdDuration_ += GetApp().Time().Delta();
  // The flag is set once the time is up, so a long hold calls once. Rising back to the threshold
  // readies it again.
  if (holdDuration_ > HoldTime && !std::exchange(refreshed_, true)) OnPullToRefreshEvent.Invoke();
}

}  // namespace Mokura
