/*
 * Slides a popup between the place where it was built and ShowPosition while fading it. Both
 * directions go through Slide, and the button, touches and isShowing_ change only on arrival.
 * OnFirstFrame has to run before the first slide, since it records the hidden place.
 */
#include "ui/resting/UIPopupMessage.h"

namespace Mokura {

void UIPopupMessage::OnFirstFrame() {
  initPosition_ = PopupRT->AnchoredPosition();
  PopupCanvas->alpha = 0;
  OKButton->Owner().SetActive(false);
  SetTouchable(false);
  OKButton->Clicked.Subscribe(*this, [this] { HidePopup(); });
}

void UIPopupMessage::ShowPopup(PopupType type, const std::string& message) {
  Message->text = message;
  Slide(true, [this, type] {
    OKButton->Owner().SetActive(type == PopupType::MESSAGE_OK);
    SetTouchable(true);
    isShowing_ = true;
  });
}

void UIPopupMessage::HidePopup() {
  Slide(false, [this] {
    OKButton->Owner().SetActive(false);
    SetTouchable(false);
    isShowing_ = false;
    Message->text = "";
  });
}

void UIPopupMessage::Slide(bool isShown, std::function<void()> onArrival) {
  Vec2 from = isShown ? initPosition_ : ShowPosition, to = isShown ? ShowPosition : initPosition_;
  auto move = [this, isShown, from, to](float progress) {
    // At progress 0.25 the alpha is 0.25 when showing and 0.75 when hiding.
    PopupCanvas->alpha = isShown ? progress : 1 - progress;
    // Only y travels; x takes the value of the target from the first step.
    PopupRT->SetAnchoredPosition({to.x, glm::mix(from.y, to.y, progress)});
  };
  slide_->Kill();
  slide_ =
      Tween::Between(*this, 0.0f, 1.0f, 0.3f, move).SetEase(Ease::Linear).OnComplete(std::move(onArrival));
}

void UIPopupMessage::SetTouchable(bool isTouchable) {
  PopupCanvas->interactable = PopupCanvas->blocksTouches = isTouchable;
}

}  // namespace Mokura
