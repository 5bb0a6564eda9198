/*
 * Raises BloomEvent for one of three triggers, picked by activateMethod: the component being
 * enabled, a change of view mode, or a camera passing a collider. The listener for view modes goes
 * on at a different time for each of the last two, and disabling the component takes it off.
 * BloomEnabler is the receiving end.
 */
#include "viewer/environment/ObjectBloom.h"

#include "core/events/EventManager.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

namespace {

using CameraEvents::BloomEvent;

Qvx::Events::EventManager& Events() { return Qvx::Events::EventManager::Instance(); }

}  // namespace

void ObjectBloom::OnFirstFrame() {
  if (activateMethod != Method::OnCameraEnter) return;
  Events().AddListener(*this, &ObjectBloom::OnChangeViewMode);
  Events().AddListener(*this, &ObjectBloom::OnPlaced);
}

void ObjectBloom::OnComponentEnabled() {
  if (activateMethod == Method::OnActivate) Events().Raise(BloomEvent(true));
  if (activateMethod == Method::OnChangeViewMode) Events().AddListener(*this, &ObjectBloom::OnChangeViewMode);
}

void ObjectBloom::OnComponentDisabled() {
  if (activateMethod == Method::OnActivate) Events().Raise(BloomEvent(false));
  Events().RemoveListener(*this, &ObjectBloom::OnChangeViewMode);
  Events().RemoveListener(*this, &ObjectBloom::OnPlaced);
}

void ObjectBloom::OnCameraPassed(const Collider& other, bool isInside) const {
  if (activateMethod != Method::OnCameraEnter || !detectionActive || !other.GetComponent<Camera>()) return;
  Events().Raise(BloomEvent(isInside));
}

void ObjectBloom::OnChangeViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  constexpr int ar = 0;
  if (activateMethod == Method::OnChangeViewMode) return Events().Raise(BloomEvent(true));
  // Mode 0 stops the detection and takes the bloom back here, because OnCameraPassed returns early
  // from then on and would not report the camera leaving.
  detectionActive = event.ViewMode != ar;
  if (!detectionActive) Events().Raise(BloomEvent(false));
}

void BloomEnabler::OnFirstFrame() { Events().AddListener(*this, &BloomEnabler::OnBloom); }
