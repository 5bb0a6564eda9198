/*
 * Switches lists of other objects on and off when this component is enabled, and another pair of
 * lists when it is disabled.
 */
#include "ui/resting/OpenOrCloseOtherSceneObject.h"

namespace Mokura {

namespace {

void SetActive(const OpenOrCloseOtherSceneObject::Objects& objects, bool isActive) {
  for (auto& object : objects) {
    // Empty references are skipped.
    if (object) object->SetActive(isActive);
  }
}

}  // namespace

void OpenOrCloseOtherSceneObject::OnComponentEnabled() {
  SetActive(openSceneObjectOnEnable, true);
  // Closing comes second, so an object in both lists ends up inactive.
  SetActive(closeSceneObjectOnEnable, false);
}

void OpenOrCloseOtherSceneObject::OnComponentDisabled() {
  SetActive(OpenSceneObjectOnDisable, true);
  SetActive(closeSceneObjectOnDisable, false);
}

}  // namespace Mokura
