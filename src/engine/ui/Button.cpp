/*
 * Turns pointer clicks and key presses into the Clicked signal, then the OnClick list, while the
 * button is interactable.
 */
#include "engine/ui/Button.h"

namespace Engine {

void Button::Click() {
  if (!IsInteractable()) return;
  Ref<Button> self(this);  // a listener may destroy it
  Clicked.Raise();
  if (self) OnClick.Invoke();
}

bool Button::HandleKey(const KeyPress& press) {
  if (press.isRepeat || (press.key != "Return" && press.key != "space" && press.key != "KP_Enter"))
    return false;
  Click();
  return true;
}

}  // namespace Engine
