#pragma once
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "ui/popups/ButtonPopup.h"

namespace Mokura {

// The styled message popup: a column of titles, texts and lines in the order in which they were added since
// it was hidden last, above a row of buttons.
class PopupMessageMokUI final : public ButtonPopup {
 public:
  Wired<Label> titleText{"titleText"}, messageText{"messageText"};  // templates, as is the line
  Wired<UIRect> lineSeperator{"lineSeperator"};
  Wired<Button> buttonTemplateColor{
      "buttonTemplateColor"};  // in the popup's colours; `buttonTemplate` takes those of its record
  Wired<Button> closeButton{"closeButton"};
  Wired<Image> topImage{"topImage"};
  std::function<void()> onCloseClicked;

  void SetTitleText(const std::string& text) { AddPart(titleText).text = text; }
  void SetMessageText(const std::string& text) { AddPart(messageText).text = text; }
  void AddLine() { AddPart(lineSeperator); }
  void SetImage(SpritePtr sprite) { ShowImage(*topImage, std::move(sprite)); }
  void EnableCloseButton(bool enable);

  void Show() { Show({}); }
  void Show(const std::vector<PopupButtonMokUI>& popupButtons);
  void Hide() override { Close(); }

  void OnComponentCreated() override;

 protected:
  Button* WayOut() const override { return HasClose() ? closeButton.Get() : ButtonPopup::WayOut(); }

 private:
  bool HasClose() const { return closeButton->Owner().IsActiveSelf(); }
};

}  // namespace Mokura
