#pragma once
#include "core/state/IPopupLayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/popups/Popup.h"

namespace Mokura {

// Work of which is known how much is done: a ring beside its message, or a bar below it.
class PopupProgress final : public Popup {
 public:
  using LoadingType = IPopupLayer::LoadingType;

  Wired<UIRect> spinnerContainerPopup{"spinnerContainerPopup"}, barContainerPopup{"barContainerPopup"};
  Wired<Label> spinnerMessageText{"spinnerMessageText"}, barMessageText{"barMessageText"};
  Wired<Image> spinnerProgressImage{"spinnerProgressImage"}, barProgressImage{"barProgressImage"};
  Wired<SceneObject> turningMark{"turningMark"};  // in the ring, until anything is done
  Wired<Button> cancelButton{"cancelButton"};     // there while there is something to call
  Wired<Image> veil{"veil"};

  void Show(const std::string& message, LoadingType type, std::function<void()> onCancel);
  void Hide();
  void SetLoadingType(LoadingType type);
  void SetProgress(float progress, const std::string& message);
  void CancelButton_OnClick();

  static void DescribeOperations(OperationTable& table) {
    table.Add("CancelButton_OnClick", &PopupProgress::CancelButton_OnClick);
  }

 protected:
  Button* WayOut() const override { return onCancel_ ? cancelButton.Get() : nullptr; }

 private:
  std::function<void()> onCancel_;
};

}  // namespace Mokura
