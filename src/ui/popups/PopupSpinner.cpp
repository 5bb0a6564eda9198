#include "ui/popups/PopupSpinner.h"

namespace Mokura::Widget {

void PopupSpinner::Show(float posX, float posY, const std::string& text, bool isBlocking) {
  labelText->text = text;
  labelText->Owner().SetActive(!text.empty());
  ContainerPopup->SetAnchoredPosition({posX, posY});
  // Once on, it stays so until the spinner is hidden.
  overlay->Owner().SetActive(isBlocking || (IsShown() && overlay->Owner().IsActiveSelf()));
  Open();
}

void PopupSpinner::OnCheckWiring(WiringCheck& check) const {
  Popup::OnCheckWiring(check);
  check.Need("labelText", labelText);
  check.Need("overlay", overlay);
}

}  // namespace Mokura::Widget
