#include "viewer/modes/ViewModeMenuController.h"

#include "core/events/EventManager.h"

namespace Mokura::Viewer {

void ViewModeMenuController::OnFirstFrame() { Listen(*this, &ViewModeMenuController::OnShowHideMenuPanel); }

void ViewModeMenuController::SetContentActive(bool isActive) {
  mainUIContent->SetActive(isActive);
  if (infoMenuButton) infoMenuButton->SetActive(isActive);
}

void ViewModeMenuController::SetUIVisible(bool value) {
  contentObject->alpha = value ? 1 : 0;
  contentObject->interactable = value;
}

// It slides out over the upper edge of the screen.
void ViewModeMenuController::OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event) {
  if (event.menuId != MenuId) return;
  bool show = event.show;
  UIRect& frame = contentObject->Frame();
  move_->Kill();
  fade_->Kill();
  contentObject->Owner().SetActive(true);
  move_ = Tween::Between(frame, frame.AnchoredPosition().y, show ? 0.0f : 200.0f, 0.4f, [&frame](float y) {
    frame.SetAnchoredPosition({frame.AnchoredPosition().x, y});
  });
  CanvasGroup& group = *contentObject;
  fade_ = Tween::Between(group, group.alpha, show ? 1.0f : 0.0f, show ? 1.0f : 0.2f, [&group](float alpha) {
            group.alpha = alpha;
          }).OnComplete([&group, show] { group.Owner().SetActive(show); });
}

}  // namespace Mokura::Viewer
