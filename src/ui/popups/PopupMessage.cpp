/*
 * Fills the general dialog with a text, buttons and a picture, which is either given or downloaded
 * by a routine. Both ways pass through SetImage, which stops a running download first, so a late
 * answer can't replace a newer picture. The last download is kept with its address and used again
 * when the same one is asked for.
 */
#include "ui/popups/PopupMessage.h"

#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "engine/base/Logger.h"
#include "engine/images/Picture.h"
#include "engine/net/Http.h"
#include "engine/text/Fonts.h"

namespace Mokura {

void PopupMessage::Show(const std::string& message, const std::vector<PopupButton>& popupButtons) {
  messageText->text = message;
  Open();
  RemoveButtons();
  for (auto& button : popupButtons) AddButton(button);
}

void PopupMessage::Hide() { Close(); }

void PopupMessage::SetImage(SpritePtr sprite) {
  downloadImageRoutine_.Stop();
  imageLoadingProgress->fillAmount = 0;
  ShowImage(*topImage, std::move(sprite));
}

void PopupMessage::SetAsyncImage(const std::string& imageUrl) {
  SetImage(nullptr);
  if (previousDownloadedImage_ && imageUrl == previousDownloadedImageUrl_) {
    SetImage(previousDownloadedImage_);
  } else {
    downloadImageRoutine_ = StartRoutine(DownloadImage(imageUrl));
  }
}

// The address is taken by value: the coroutine still needs it after its caller has returned.
Routine PopupMessage::DownloadImage(std::string address) {
  HttpCall call{HttpRequest(address)};
  // The progress ring is a child of the picture, so the picture's object must be active, though
  // clear, for the ring to be seen.
  topImage->Owner().SetActive(true);
  topImage->color = Color::Clear;
  while (!call.IsDone()) {
    imageLoadingProgress->fillAmount = call.Progress().received;
    co_await NextFrame();
  }
  const HttpResponse& response = call.Response();
  auto picture = response.Ok() ? DecodePicture(response.body) : Failure(response.error);
  if (!picture) {
    Logger::Warning("no picture for the popup: " + picture.Error());
    SetImage(nullptr);
    co_return;
  }
  // Sprite and address change together and only after a good decode, so an address that failed is
  // fetched again next time.
  previousDownloadedImage_ = MakeSprite(std::make_shared<Texture>(std::move(*picture), address));
  previousDownloadedImageUrl_ = address;
  imageLoadingProgress->fillAmount = 0;
  ShowImage(*topImage, previousDownloadedImage_);
}

void PopupMessage::SetFont(Label& label, const std::string& textAssetName) {
  if (Fonts::Has(textAssetName)) {
    label.font = textAssetName;
  } else {
    Logger::Warning("Text asset " + textAssetName + " not found");
  }
}

}  // namespace Mokura
