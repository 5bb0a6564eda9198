/*
 * Moves the viewer by the pitch of the camera and lets a touch in the corner end the walk.
 * OnUpdate looks for that touch first, so the way out doesn't depend on a camera or a controller.
 */
#include "interactions/library_objects/LookToMove.h"

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

void LookToMove::OnUpdate() {
  LeaveByCorner();
  if (!VRCamera || !_cc) return;
  const SceneObject& eyes = VRCamera->Owner();
  float pitch = eyes.EulerAngles().x;
  _moveForward = pitch >= forwardMinimumAngle && pitch < forwardMaximumAngle;
  if (_moveForward) {
    _cc->MoveWithGravity(eyes.ForwardDirection() * SpeedAt(pitch));
  } else if (_moveBackward) {
    // Standing still needs a call as well while off the ground: it is what applies gravity then.
    _cc->MoveWithGravity(eyes.ForwardDirection() * -backwardSpeed);
  } else if (!_cc->IsGrounded()) {
    _cc->MoveWithGravity(Zero);
  }
}

// With the default speeds, a pitch of 20 gives 0, 25 gives 2 and 30 gives 4.
float LookToMove::SpeedAt(float pitch) const {
  constexpr float slow = 20.001f;  // 20, as far as angles can be told
  return pitch <= slow ? slowSpeed : pitch < 30 ? fastSpeed : sprintSpeed;
}

void LookToMove::LeaveByCorner() {
  float height = GetApp().Service<Screen>().Height();
  for (const Touch& touch : GetApp().Service<Input>().Touches()) {
    // Both axes are divided by the height, so the corner keeps its shape on any screen: at a
    // height of 1080 it is 216 wide and starts at 918.
    Vec2 at = touch.position / height;
    bool isInCorner = at.x >= 0 && at.x < 0.2f && at.y >= 0.85f && at.y < 1.05f;
    if (touch.phase == TouchPhase::Began && isInCorner && arm) return arm->Switch3DMode();
  }
}

}  // namespace Mokura::Interactions
