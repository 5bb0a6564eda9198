/*
 * Keeps the viewer's lowest menu in step with its popups, the phases of AR and requests to slide
 * it in or out. Turning a toggle raises an open or close event through OpenPopup, and the
 * MenuManager's notices come back through OnMenuChanged, so a popup closed by other means doesn't
 * leave its toggle on. AR events decide which tools are there, and gestureTutorialShow_ carries
 * the tutorial's state over to later opens and resumes.
 */
#include "viewer/modes/ViewModeMenuController.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Viewer {

void ViewModeMenuController::OnFirstFrame() {
  Listen(*this, &ViewModeMenuController::OnShowHideMenuPanel);
  Listen(*this, &ViewModeMenuController::OnStartScan);
  Listen(*this, &ViewModeMenuController::OnFinishScan);
  Listen(*this, &ViewModeMenuController::OnPlaced);
  Listen(*this, &ViewModeMenuController::OnGestureTutorial);
  if (VisualToggle) {
    VisualToggle->ValueChanged.Subscribe(*this, [this](bool isOn) { VisualToggle_OnValueChanged(isOn); });
  }
  if (PhysicsToggle) {
    PhysicsToggle->ValueChanged.Subscribe(*this, [this](bool isOn) { PhysicsToggle_OnValueChanged(isOn); });
  }
  Manager().OnTargetMenuOpened.Subscribe(*this, [this](MenuController& menu) { OnMenuChanged(menu, true); });
  Manager().OnTargetMenuClosed.Subscribe(*this, [this](MenuController& menu) { OnMenuChanged(menu, false); });
}

void ViewModeMenuController::OnMenuChanged(const MenuController& menu, bool isOpen) {
  if (VisualToggle && menu.MenuId == MenuIds::VisualPopupMenu) VisualToggle->SetIsOn(isOpen);
  if (PhysicsToggle && menu.MenuId == MenuIds::PhysicsPopupMenu) PhysicsToggle->SetIsOn(isOpen);
}

void ViewModeMenuController::OpenPopup(const char* menuId, bool isOn) {
  // The HUD makes room while a popup is open and comes back when it closes.
  if (ARHud) ARHud->SetActive(!isOn);
  if (isOn) {
    Raise(MenuEvents::MenuOpenEvent(menuId));
  } else {
    Raise(MenuEvents::MenuCloseEvent(menuId));
  }
}

void ViewModeMenuController::SetContentActive(bool isActive) {
  mainUIContent->SetActive(isActive);
  if (infoMenuButton) infoMenuButton->SetActive(isActive);
  // A menu that opens or resumes during the gesture tutorial must not bring the capture controls
  // back.
  if (captureContent) captureContent->SetActive(isActive && !gestureTutorialShow_);
}

void ViewModeMenuController::SetToolsActive(bool isActive) {
  if (captureContent) captureContent->SetActive(isActive);
  if (infoMenuButton) infoMenuButton->SetActive(isActive);
}

void ViewModeMenuController::ToggleARCanvas(bool enable) {
  if (PhysicsToggle) {
    // Turned off before it is locked, so that its popup doesn't stay open. The physics toggle
    // stays visible but locked, whereas the visual one disappears.
    if (!enable) PhysicsToggle->SetIsOn(false);
    PhysicsToggle->interactable = enable;
  }
  if (!VisualToggle) return;
  if (!enable) VisualToggle->SetIsOn(false);
  VisualToggle->Owner().SetActive(enable);
}

void ViewModeMenuController::OnStartScan(const AREvents::ARStartScanEvent&) {
  ToggleARCanvas(false);
  SetToolsActive(false);
}

void ViewModeMenuController::OnFinishScan(const AREvents::ARFinishScanEvent&) {
  // Cleared first, or the next SetContentActive would still hold back the capture controls.
  gestureTutorialShow_ = false;
  ToggleARCanvas(true);
  SetToolsActive(true);
}

// Machines run in AR, too.
void ViewModeMenuController::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  if (PhysicsToggle) PhysicsToggle->interactable = true;
}

void ViewModeMenuController::OnGestureTutorial(const AREvents::ARGestureTutorialEvent& event) {
  gestureTutorialShow_ = event.ShowTutorial;
  SetToolsActive(!event.ShowTutorial);
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", !event.ShowTutorial));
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
  // Both old tweens must end here, as they write the same position and alpha as the new ones.
  move_->Kill();
  fade_->Kill();
  // Active for hiding as well, so that the way out can be seen.
  contentObject->Owner().SetActive(true);
  move_ = Tween::Between(frame, frame.AnchoredPosition().y, show ? 0.0f : 200.0f, 0.4f, [&frame](float y) {
    frame.SetAnchoredPosition({frame.AnchoredPosition().x, y});
  });
  CanvasGroup& group = *contentObject;
  // Starts from the present alpha, so an interrupted fade goes on without a jump. Hiding takes 0.2
  // s against 0.4 s for the slide, so the object goes inactive as soon as it can't be seen.
  fade_ = Tween::Between(group, group.alpha, show ? 1.0f : 0.0f, show ? 1.0f : 0.2f, [&group](float alpha) {
            group.alpha = alpha;
          }).OnComplete([&group, show] { group.Owner().SetActive(show); });
}

}  // namespace Mokura::Viewer
