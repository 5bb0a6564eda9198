/*
 * Adds a message and an input field to the button popup. The written text lives in the field alone
 * and Show leaves it there, so a caller who wants an empty field calls ResetInput.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "ui/popups/ButtonPopup.h"

namespace Mokura {

// A message, a text to write, and buttons.
class PopupInputMessage final : public ButtonPopup {
 public:
  Wired<Label> messageText{"messageText"};
  Wired<TextInput> inputField{"inputField"};

  void Show(const std::string& message, const std::vector<PopupButton>& popupButtons);
  void Hide() override { Close(); }

  const std::string& GetInput() const { return inputField->Text(); }
  void SetInputValue(const std::string& text) { inputField->SetText(text); }
  void ResetInput() { inputField->SetText(""); }
};

}  // namespace Mokura
