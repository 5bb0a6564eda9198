#pragma once
#include "core/Engine.h"
#include "core/project/ScriptedViewer.h"
#include "engine/physics/CharacterController.h"
#include "engine/render/Camera.h"

namespace Mokura::Interactions {

// Walks through a project where the viewer looks: who looks down goes forward, the steeper the faster. A
// touch in the upper left corner leads back to the 3D view.
class LookToMove final : public Component {
 public:
  Ref<Camera> VRCamera;
  Ref<CharacterController> _cc;
  Ref<IViewModes> arm;

  // Degrees that the camera looks down, from 0 to 360.
  float forwardMinimumAngle = 20, forwardMaximumAngle = 90;
  float backwardMinimumAngle = 315, backwardMaximumAngle = 270;  // not used
  float slowSpeed = 0, fastSpeed = 2, sprintSpeed = 4, backwardSpeed = 6;
  bool _moveForward = false, _moveBackward = false;

  void OnUpdate() override;

 private:
  void LeaveByCorner();
  float SpeedAt(float pitch) const;
};

}  // namespace Mokura::Interactions
