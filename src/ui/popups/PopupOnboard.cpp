/*
 * Adds to the message popup a close button, which notes the click and runs CloseAction but doesn't
 * hide the card, and a done mark that slides while it fades in.
 */
#include "ui/popups/PopupOnboard.h"

namespace Mokura {

void PopupOnboard::OnComponentCreated() {
  closeButton->Clicked.Subscribe(*this, [this] {
    closeClicked_ = true;
    // A copy is run, so an action may replace CloseAction without destroying itself midway.
    if (auto action = CloseAction) action();
  });
}

void PopupOnboard::Show(const std::string& message, const std::vector<PopupButton>& popupButtons) {
  HideDone();
  closeClicked_ = false;
  PopupMessage::Show(message, popupButtons);
}

void PopupOnboard::ShowDone(Vec2 startPos, Vec2 endPos) {
  HideDone();
  UIRect& place = doneMark->Frame();
  place.SetAnchoredPosition(startPos);
  auto show = [this, startPos, endPos](float share) {
    doneMark->alpha = share;
    doneMark->Frame().SetAnchoredPosition(glm::mix(startPos, endPos, share));
  };
  done_ = Tween::Between(*this, 0.0f, 1.0f, 0.5f, show).SetEase(Ease::OutQuart);
}

void PopupOnboard::HideDone() {
  done_->Kill();
  doneMark->alpha = 0;
}

}  // namespace Mokura
