/*
 * Turns activation, view mode changes or a camera's passing into BloomEvent requests, depending on
 * activateMethod. Only for OnCameraEnter does detectionActive matter: AR switches it off, and
 * placing the object or leaving AR switches it on.
 */
#include "viewer/resting/ObjectBloom.h"

#include "core/events/EventManager.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

namespace Mokura::Viewer {

using CameraEvents::BloomEvent;

void ObjectBloom::OnFirstFrame() {
  if (activateMethod != Method::OnCameraEnter) return;
  Listen(*this, &ObjectBloom::OnChangeViewMode);
  Listen(*this, &ObjectBloom::OnPlaced);
}

void ObjectBloom::OnComponentEnabled() {
  if (activateMethod == Method::OnActivate) Raise(BloomEvent(true));
  if (activateMethod == Method::OnChangeViewMode) Listen(*this, &ObjectBloom::OnChangeViewMode);
}

void ObjectBloom::OnComponentDisabled() {
  if (activateMethod == Method::OnActivate) Raise(BloomEvent(false));
  StopListening(*this, &ObjectBloom::OnChangeViewMode);
  StopListening(*this, &ObjectBloom::OnPlaced);
}

void ObjectBloom::OnCameraPassed(const Collider& other, bool isInside) const {
  // Colliders without a camera on their own object are ignored.
  if (activateMethod != Method::OnCameraEnter || !detectionActive || !other.GetComponent<Camera>()) return;
  Raise(BloomEvent(isInside));
}

void ObjectBloom::OnChangeViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  constexpr int ar = 0;
  // With this method, a change to either mode asks for the glow.
  if (activateMethod == Method::OnChangeViewMode) return Raise(BloomEvent(true));
  detectionActive = event.ViewMode != ar;
  // Ends the glow here, since the camera's exit is ignored once detection is off.
  if (!detectionActive) Raise(BloomEvent(false));
}

void BloomEnabler::OnFirstFrame() { Listen(*this, &BloomEnabler::OnBloom); }

}  // namespace Mokura::Viewer
