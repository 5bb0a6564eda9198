#pragma once
#include <string>
#include <vector>

#include "engine/ui/Sprite.h"
#include "ui/popups/PopupButton.h"

namespace Mokura {

// The message popup, as whoever showed it can change it.
class IPopupMessage {
 public:
  virtual ~IPopupMessage() = default;
  virtual void Show(const std::string& message, const std::vector<PopupButton>& popupButtons) = 0;
  virtual void SetSize(float widthContainer, float heightContainer) = 0;
  virtual void SetImage(SpritePtr sprite) = 0;  // above the message; null: none
  virtual void Hide() = 0;
  virtual void SetAsyncImage(const std::string& imageUrl) = 0;  // the same, from an address
  virtual void RefreshRectTransforms() = 0;
  virtual void AddButton(const PopupButton& popupButton) = 0;
};

}  // namespace Mokura
