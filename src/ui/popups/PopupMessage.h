#pragma once
#include "engine/ui/Label.h"
#include "ui/popups/ButtonPopup.h"
#include "ui/popups/IPopupMessage.h"

namespace Mokura {

// The app's general dialog: a text, an optional picture above it and a row of buttons.
class PopupMessage : public ButtonPopup, public IPopupMessage {
 public:
  Wired<Label> messageText{"messageText"};
  Wired<Image> topImage{"topImage"};
  Wired<Image> imageLoadingProgress{"imageLoadingProgress"};  // filled while the picture is on its way

  void Show(const std::string& message, const std::vector<PopupButton>& popupButtons) override;
  void Hide() override;
  void SetSize(float widthContainer, float heightContainer) override {
    ButtonPopup::SetSize(widthContainer, heightContainer);
  }
  void SetImage(SpritePtr sprite) override;
  void SetAsyncImage(const std::string& imageUrl) override;
  void RefreshRectTransforms() override { ButtonPopup::RefreshRectTransforms(); }
  void AddButton(const PopupButton& popupButton) override { ButtonPopup::AddButton(popupButton); }

  void SetMessageFont(const std::string& textAssetName) { SetFont(*messageText, textAssetName); }
  void SetMessageColor(Color color) { messageText->color = color; }

 protected:
  static void SetFont(Label& label, const std::string& textAssetName);

 private:
  Routine DownloadImage(std::string address);

  RoutineHandle downloadImageRoutine_;
  std::string previousDownloadedImageUrl_;
  SpritePtr previousDownloadedImage_;
};

}  // namespace Mokura
