#pragma once
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "ui/popups/ButtonPopup.h"

// A message, a text to write, and buttons.
class PopupInputMessage final : public Mokura::Widget::ButtonPopup {
 public:
  Ref<Label> messageText;
  Ref<TextInput> inputField;

  void Show(const std::string& message, const std::vector<Mokura::Widget::PopupButton>& popupButtons);
  void Hide() override { Close(); }

  const std::string& GetInput() const { return inputField->Text(); }
  void SetInputValue(const std::string& text) { inputField->SetText(text); }
  void ResetInput() { inputField->SetText(""); }

  void OnCheckWiring(WiringCheck& check) const override;
};
