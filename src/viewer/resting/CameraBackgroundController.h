#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "engine/render/Camera.h"

namespace Mokura::Viewer {

// On a camera: puts the current scene's background colour behind the project. Where the colour is clear, what
// was drawn before stays to be seen, such as the picture of the device's camera.
class CameraBackgroundController final : public Component {
 public:
  Ref<Camera> cam;  // the one on the same object unless set

  void SetCameraBackgroudColor(Color color);

  void OnComponentCreated() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;

 private:
  void OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent&);
  void OnSkyColor(const BuildModeEvents::SetSkyColorEvent& event) { SetCameraBackgroudColor(event.color); }
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
};

}  // namespace Mokura::Viewer
