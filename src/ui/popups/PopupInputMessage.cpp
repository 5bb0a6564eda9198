#include "ui/popups/PopupInputMessage.h"

void PopupInputMessage::Show(const std::string& message,
                             const std::vector<Mokura::Widget::PopupButton>& popupButtons) {
  messageText->text = message;
  Open();
  RemoveButtons();
  for (auto& button : popupButtons) AddButton(button);
}

void PopupInputMessage::OnCheckWiring(WiringCheck& check) const {
  ButtonPopup::OnCheckWiring(check);
  check.Need("messageText", messageText);
  check.Need("inputField", inputField);
}
