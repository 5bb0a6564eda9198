#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "engine/render/Camera.h"
#include "interactions/InteractionMachine.h"

namespace Mokura::CustomInteraction {

// Tells the programs, and whoever picks objects in the editor, which object the user has tapped. Controls
// that lie over an object don't keep it from being tapped.
class IMRaycaster final : public Component {
 public:
  Ref<Camera> targetCamera;            // the one that shows the objects
  uint32_t objectLayers = Layer::All;  // what may be tapped
  Ref<InteractionMachine> interactionMachine;

  // The placed object that a drawn mesh belongs to; null when it is hidden or on another layer.
  static SceneObject* GetHitObject(SceneObject& hit, uint32_t layers);

  void OnCheckWiring(WiringCheck& check) const override {
    check.Need("interactionMachine", interactionMachine);
  }
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  void OnViewCameraChanged(const CameraEvents::ChangeViewCameraEvent& event) { targetCamera = event.Camera; }
};

}  // namespace Mokura::CustomInteraction
