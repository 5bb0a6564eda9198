#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A message that slides and fades in, on an app scene's own canvas.
class UIPopupMessage final : public UIComponent {
 public:
  enum class PopupType { MESSAGE_ONLY, MESSAGE_OK };

  Wired<CanvasGroup> PopupCanvas{"PopupCanvas"};
  Wired<UIRect> PopupRT{"PopupRT"};
  Wired<Label> Message{"Message"};
  Wired<Button> OKButton{"OKButton"};
  Vec2 ShowPosition{0};  // anchored; hidden it stands where it was built

  void ShowPopup(PopupType type, const std::string& message);
  void HidePopup();
  bool IsShowing() const { return isShowing_; }

  void OnFirstFrame() override;

 private:
  void Slide(bool isShown, std::function<void()> onArrival);
  void SetTouchable(bool isTouchable);

  Vec2 initPosition_{0};
  bool isShowing_ = false;
  PerLife<Tween> slide_;
};

}  // namespace Mokura
