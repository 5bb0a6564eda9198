/*
 * Starts the object's ActionAssetData when it is enabled and calls RestartAnimation on it when it
 * is disabled. MarkerPlayEvent tells others of both, even where the object has no such action.
 */
#include "markers/content/AutoPlayMarker.h"

#include "core/events/EventManager.h"
#include "core/events/MarkerScanEvents.h"
#include "interactions/library_objects/ActionAssetData.h"

namespace Mokura::Markers {

void AutoPlayMarker::OnComponentEnabled() {
  if (auto* action = GetComponent<Interactions::ActionAssetData>()) {
    action->StartAnimation();
    action->SetEnabled(true);
  }
  Raise(MarkerScanEvents::MarkerPlayEvent{true});
}

void AutoPlayMarker::OnComponentDisabled() {
  Raise(MarkerScanEvents::MarkerPlayEvent{false});
  if (auto* action = GetComponent<Interactions::ActionAssetData>()) action->RestartAnimation();
}

}  // namespace Mokura::Markers
