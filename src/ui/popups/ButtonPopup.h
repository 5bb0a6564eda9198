#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupButton.h"

namespace Mokura {

// A popup with a row of buttons that are made anew for each show.
class ButtonPopup : public Popup {
 public:
  Wired<UIRect> buttonContainer{"buttonContainer"};  // inactive while there are no buttons
  Wired<Button> buttonTemplate{"buttonTemplate"};    // inactive
  Ref<Image> veil;  // keeps touches from what lies behind, as long as there is a button to press

  virtual void Hide() = 0;
  void AddButton(const PopupButton& popupButton) { AddButton(popupButton, *buttonTemplate, true); }
  void SetSize(float widthContainer, float heightContainer);  // higher when its content needs it
  void RefreshRectTransforms();  // sizes and places follow from the present content at once

  int ShowCount() const { return showCount_; }

 protected:
  void Open();
  void RemoveButtons();
  void AddButton(const PopupButton& popupButton, const Button& original, bool isInItsColors);
  // Hides the popup after the action, unless that has shown it again.
  void RunAndHide(PopupButton::Action action, bool doesHide = true);

  // The only button, else the one that does nothing but close.
  Button* WayOut() const override { return (buttons_.size() == 1 ? buttons_[0] : harmlessButton_).Get(); }
  void KeepTouches(bool doesKeep);  // and keys

  static void ShowImage(Image& image, SpritePtr sprite);

 private:
  std::vector<Ref<Button>> buttons_;
  Ref<Button> harmlessButton_;
  int showCount_ = 0;
};

}  // namespace Mokura
