/*
 * Takes the interface away when a photo or a recording begins and brings it back afterwards,
 * driven by events. Each path ends in Show, which also tells the RecordManager through UIShow.
 */
#include "viewer/capture/ViewModeUIController.h"

#include "core/events/EventManager.h"

namespace Mokura::Viewer {

void ViewModeUIController::OnFirstFrame() {
  // No way back is offered here, as its button would be in the photo.
  Own(Listen<UIEvents::ScreenCaptureStartEvent>([this](auto&) { Show(false, false); }));
  Own(Listen<UIEvents::ScreenCaptureFinishEvent>([this](auto&) {
    // A photo taken during a recording must not bring the interface into that recording.
    if (!recordManager->recording) ShowInterface();
  }));
  Own(Listen<UIEvents::ScreenRecordStartEvent>([this](auto&) { HideInterface(); }));
  Own(Listen<UIEvents::ScreenRecordFinishEvent>([this](auto&) { ShowInterface(); }));
  if (HideInterfaceCloseButton)
    HideInterfaceCloseButton->Clicked.Subscribe(*this, [this] { ShowInterface(); });
}

// By its look only: what is under way in the menus goes on.
void ViewModeUIController::Show(bool isShown, bool isWayBackOffered) {
  MainUIHolder->alpha = isShown ? 1 : 0;
  MainUIHolder->interactable = MainUIHolder->blocksTouches = isShown;
  if (HideInterfaceCloseButton) HideInterfaceCloseButton->Owner().SetActive(isWayBackOffered);
  if (NoUIRecordMenu) NoUIRecordMenu->SetActive(isWayBackOffered);
  recordManager->UIShow = isShown;
}

}  // namespace Mokura::Viewer
