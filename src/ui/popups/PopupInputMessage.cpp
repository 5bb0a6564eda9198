/*
 * Sets the message, opens the popup and replaces its buttons; the input field isn't touched.
 */
#include "ui/popups/PopupInputMessage.h"

namespace Mokura {

void PopupInputMessage::Show(const std::string& message, const std::vector<PopupButton>& popupButtons) {
  messageText->text = message;
  Open();
  RemoveButtons();
  for (auto& button : popupButtons) AddButton(button);
}

}  // namespace Mokura
