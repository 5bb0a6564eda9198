#include "interactions/library_objects/ProximityAnimation.h"

#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

namespace Mokura::Interactions {

// Not later: the view mode is set while scenes that don't show the object are open, too.
void ProximityAnimation::OnComponentCreated() {
  if (!animator) animator = GetComponent<Animator>();
  proximityActive_ = GameStatic::CurrentOpenMode != GameStatic::OpenProjectMode::AR;
  Listen(*this, &ProximityAnimation::OnViewMode);
  Listen(*this, &ProximityAnimation::OnPlaced);
}

void ProximityAnimation::Fire(bool isInside) {
  if (!animator) return;
  animator->ResetTrigger(isInside ? exitTrigger : enterTrigger);  // one that nobody had a use for
  animator->SetTrigger(isInside ? enterTrigger : exitTrigger);
}

void ProximityAnimation::OnPassed(const Collider& other, bool isInside) {
  if (proximityActive_ && other.GetComponent<Camera>()) Fire(isInside);
}

void ProximityAnimation::OnViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  constexpr int ar = 0;
  proximityActive_ = event.ViewMode != ar;
  if (!proximityActive_) Fire(false);
}

}  // namespace Mokura::Interactions
