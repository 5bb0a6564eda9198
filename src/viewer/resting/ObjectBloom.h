#pragma once
#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/CameraEvents.h"
#include "core/resting/ViewerEvents.h"
#include "engine/physics/ContactListener.h"
#include "engine/scene/Component.h"

namespace Mokura::Viewer {

// Asks for a glow around bright things: while its object is there, when the view mode changes, or while the
// camera is inside the object.
class ObjectBloom final : public Component, public ContactListener {
 public:
  enum class Method { OnActivate, OnChangeViewMode, OnCameraEnter };
  Method activateMethod = Method::OnActivate;
  bool detectionActive = true;  // whether it matters that the camera enters

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnTriggerEnter(Collider& other) override { OnCameraPassed(other, true); }
  void OnTriggerExit(Collider& other) override { OnCameraPassed(other, false); }

 private:
  void OnCameraPassed(const Collider& other, bool isInside) const;
  void OnChangeViewMode(const CameraEvents::ChangeViewModeEvent& event);
  void OnPlaced(const AREvents::ARPlaceObjectEvent&) { detectionActive = true; }
};

// Hears those requests. There is no glow here: colours are drawn as the projects have them.
class BloomEnabler final : public Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnBloom(const CameraEvents::BloomEvent&) {}
};

}  // namespace Mokura::Viewer
