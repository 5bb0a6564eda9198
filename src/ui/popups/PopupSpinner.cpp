#include "ui/popups/PopupSpinner.h"

namespace Mokura {

void PopupSpinner::Show(float posX, float posY, const std::string& text, bool isBlocking) {
  labelText->text = text;
  labelText->Owner().SetActive(!text.empty());
  ContainerPopup->SetAnchoredPosition({posX, posY});
  // Once on, it stays so until the spinner is hidden.
  overlay->Owner().SetActive(isBlocking || (IsShown() && overlay->Owner().IsActiveSelf()));
  Open();
}

}  // namespace Mokura
