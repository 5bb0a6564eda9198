#pragma once
#include "engine/ui/Canvas.h"
#include "ui/popups/PopupMessage.h"

namespace Mokura {

// The card that leads through a tutorial: a message popup with a title and a close button, placed anywhere on
// the screen. Whoever shows it hides it, also after a click on the close button.
class PopupOnboard final : public PopupMessage {
 public:
  Wired<Label> title{"title"};
  Wired<UIRect> content{"content"};  // the message and the buttons
  Wired<Button> closeButton{"closeButton"};
  Wired<CanvasGroup> doneMark{"doneMark"};
  std::function<void()> CloseAction;

  void Show(const std::string& message, const std::vector<PopupButton>& popupButtons) override;
  bool CloseClicked() const { return closeClicked_; }  // since it was shown last

  void SetTitle(const std::string& text) { title->text = text; }
  void SetTitleFont(const std::string& textAssetName) { SetFont(*title, textAssetName); }
  void SetTitleFontSize(float size) { title->size = size; }
  void SetTitleColor(Color color) { title->color = color; }
  void SetTitleSize(float sizeX, float sizeY) { title->Frame().SetSizeDelta({sizeX, sizeY}); }
  void SetPosition(float posX, float posY) { ContainerPopup->SetAnchoredPosition({posX, posY}); }
  void SetContentPosition(float posX, float posY) { content->SetAnchoredPosition({posX, posY}); }
  void SetCloseAction(std::function<void()> action) { CloseAction = std::move(action); }

  void ShowDone() { ShowDone({65.5f, -143.48f}, {65.5f, -140}); }
  void ShowDone(Vec2 startPos, Vec2 endPos);
  void HideDone();

  void OnComponentCreated() override;

 protected:
  Button* WayOut() const override { return closeButton.Get(); }

 private:
  bool closeClicked_ = false;
  PerLife<Tween> done_;
};

}  // namespace Mokura
