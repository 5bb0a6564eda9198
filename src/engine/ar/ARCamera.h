#pragma once
#include <optional>

#include "engine/ar/ARSession.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace Engine {

// Makes the Camera on the same object the device's camera: it stands where the device is, sees with its lens,
// and has the device's picture behind all that it draws. The session runs while this is active.
//
// The object's parent is the origin of the session. Its scale says how many units of the scene are one metre.
class ARCamera : public Component {
 public:
  // What lies under a point of the screen, in the world; `distance` too.
  std::optional<ARHit> Cast(Vec2 screenPoint) const;
  ARPose ToWorld(const ARPose& inSession) const;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnUpdate() override;

 private:
  void FitLens();
  void ShowPicture();

  PerLife<Subscription> running_;
  PerLife<Ref<MeshRenderer>> backdrop_;
};

}  // namespace Engine
