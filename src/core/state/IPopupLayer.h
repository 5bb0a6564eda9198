#pragma once
#include <functional>
#include <string>

namespace Mokura {

// What long work shows of itself, for modules that lie below the interface. Whoever needs it asks for
// `IPopupLayer*` in `Construct`, or `GetApp().Bindings().Find<IPopupLayer>()`; null where nothing is shown.
class IPopupLayer {
 public:
  enum class LoadingType { Spinner, ProgressBar };

  virtual ~IPopupLayer() = default;
  // A small box with a turning mark, moved from the middle of the screen. Blocking: nothing behind it can be
  // touched until it is hidden.
  virtual void ShowSpinner(float posX, float posY, const std::string& text, bool isBlocking) = 0;
  virtual void HideSpinner() = 0;

  // With `onCancel` it has a cancel button.
  virtual void ShowProgress(const std::string& message, LoadingType type,
                            std::function<void()> onCancel = {}) = 0;
  virtual void SetProgress(float progress, const std::string& message = "") = 0;  // 0 to 1; "" keeps the text
  virtual void HideProgress() = 0;
  virtual bool HasHiddenProgress() const = 0;  // it was shown before, and isn't now

  virtual void ShowNotice(const std::string& message) = 0;  // with an "OK" button
  virtual void HidePopup() = 0;
};

}  // namespace Mokura
