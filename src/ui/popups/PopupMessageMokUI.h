#pragma once
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/popups/ButtonPopup.h"

// The styled message popup: a column of titles, texts and lines in the order in which they were added since
// it was hidden last, above a row of buttons.
class PopupMessageMokUI final : public Mokura::Widget::ButtonPopup {
 public:
  using PopupButtonMokUI = Mokura::Widget::PopupButtonMokUI;

  Ref<Label> titleText, messageText;  // templates, as is the line
  Ref<SceneObject> lineSeperator;
  Ref<Button> buttonTemplateColor;  // besides `buttonTemplate` for the buttons in colours of their own
  Ref<Button> closeButton;
  Ref<Image> topImage;
  std::function<void()> onCloseClicked;

  void SetTitleText(const std::string& text);
  void SetMessageText(const std::string& text);
  void AddLine();
  void SetImage(SpritePtr sprite);
  void SetSize(float widthContainer, float heightContainer);
  void EnableCloseButton(bool enable);

  void Show() { Show({}); }
  void Show(const std::vector<PopupButtonMokUI>& popupButtons);
  void Hide() override;

  void OnFirstFrame() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  SceneObject& AddPart(const SceneObject& original);
  void Close_OnClick();

  std::vector<Ref<SceneObject>> instantiatedProps_;
};
