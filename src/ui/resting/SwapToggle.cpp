/*
 * Keeps one object active and the other inactive, after the state of the toggle on the same
 * object.
 */
#include "ui/resting/SwapToggle.h"

namespace Mokura {

void SwapToggle::OnComponentCreated() {
  auto show = [this](bool isOn) {
    OnObject->SetActive(isOn);
    OffObject->SetActive(!isOn);
  };
  auto* toggle = GetComponent<Toggle>();
  toggle->ValueChanged.Subscribe(*this, show);
  show(toggle->IsOn());
}

}  // namespace Mokura
