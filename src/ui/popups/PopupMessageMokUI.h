#pragma once
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "ui/popups/ButtonPopup.h"

// The styled message popup: a column of titles, texts and lines in the order in which they were added since
// it was hidden last, above a row of buttons.
class PopupMessageMokUI final : public Mokura::Widget::ButtonPopup {
 public:
  using PopupButtonMokUI = Mokura::Widget::PopupButtonMokUI;

  Ref<Label> titleText, messageText;  // templates, as is the line
  Ref<UIRect> lineSeperator;
  Ref<Button> buttonTemplateColor;  // in the popup's colours; `buttonTemplate` takes those of its record
  Ref<Button> closeButton;
  Ref<Image> topImage;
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
  void OnCheckWiring(WiringCheck& check) const override;

 protected:
  Button* WayOut() const override { return HasClose() ? closeButton.Get() : ButtonPopup::WayOut(); }

 private:
  bool HasClose() const { return closeButton->Owner().IsActiveSelf(); }
};
