#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupButton.h"

namespace Mokura::Widget {

// A popup with a row of buttons that are made anew for each show.
class ButtonPopup : public Popup {
 public:
  Ref<SceneObject> buttonContainer;  // inactive while there are no buttons
  Ref<Button> buttonTemplate;        // inactive

  virtual void Hide() = 0;
  void AddButton(const PopupButton& popupButton) { AddButton(popupButton, buttonTemplate); }
  void RefreshRectTransforms();  // sizes and places follow from the present content at once

  void OnCheckWiring(WiringCheck& check) const override;

 protected:
  void Open();
  void RemoveButtons();
  void AddButton(const PopupButton& popupButton, const Ref<Button>& look);

 private:
  void Click(const PopupButton& popupButton);

  std::vector<Ref<Button>> buttons_;
  int showCount_ = 0;
};

}  // namespace Mokura::Widget
