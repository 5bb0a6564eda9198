#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "engine/render/Camera.h"
#include "interactions/InteractionMachine.h"

namespace Mokura::Interactions {

// Tells the programs, and whoever picks objects in the editor, which object the user has tapped: pressed and
// released in place, with no control over it.
class IMRaycaster final : public Component {
 public:
  Ref<Camera> targetCamera;            // the one that shows the objects
  uint32_t objectLayers = Layer::All;  // what may be tapped
  Wired<InteractionMachine> interactionMachine{"interactionMachine"};

  void OnFirstFrame() override;

 private:
  SceneObject* FindObject(Vec2 point) const;
  void TapPressed();
  void OnViewCameraChanged(const CameraEvents::ChangeViewCameraEvent& event) { targetCamera = event.Camera; }

  Ref<SceneObject> pressed_;
};

}  // namespace Mokura::Interactions
