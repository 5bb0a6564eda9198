/*
 * Opens the popup around parts that were added before, and builds its buttons from records: those
 * of type Default use buttonTemplate, Color and Close both use buttonTemplateColor.
 */
#include "ui/popups/PopupMessageMokUI.h"

#include "engine/base/Logger.h"

namespace Mokura {

void PopupMessageMokUI::OnComponentCreated() {
  closeButton->Clicked.Subscribe(*this, [this] { RunAndHide(onCloseClicked); });
}

void PopupMessageMokUI::Show(const std::vector<PopupButtonMokUI>& popupButtons) {
  Open();
  RemoveButtons();
  for (auto& button : popupButtons) {
    bool isDefault = button.popupButtonType == PopupButtonMokUI::PopupButtonType::Default;
    AddButton(button, isDefault ? *buttonTemplate : *buttonTemplateColor, isDefault);
  }
  if (HasClose()) KeepTouches(true);
  // Parts are added to the box after the row, so the row has to move behind them to stay at the
  // bottom.
  buttonContainer->Owner().MoveToFront();
}

void PopupMessageMokUI::EnableCloseButton(bool enable) {
  Logger::Info(enable ? "Enable: True" : "Enable: False");
  closeButton->Owner().SetActive(enable);
}

}  // namespace Mokura
