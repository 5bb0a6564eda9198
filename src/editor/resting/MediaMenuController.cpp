/*
 * Switches a sheet between photos and videos and animates its height to suit the tab. The toggles
 * and OnOpen all end in ShowTab, and each opening starts with the photos.
 */
#include "editor/resting/MediaMenuController.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"

namespace Mokura::Editor {

void MediaMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Bind(*hideButton, [this] { Raise(MenuEvents::MenuCloseEvent{MenuId}); });
  photoToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    // The toggle that goes off reports a change too; only the one that goes on may choose the tab.
    if (isOn) ShowPhotos();
  });
  videoToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (isOn) ShowTab(*videoPanel, *photoPanel, videoPanelHeight);
  });
}

void MediaMenuController::OnOpen(bool) {
  OnShow();
  photoToggle->SetIsOnQuietly(true);
  // Called directly, so that the photos appear even if their toggle was already on.
  ShowPhotos();
}

void MediaMenuController::ShowTab(UIPanel& shown, UIPanel& hidden, int height) {
  shown.Show(false);
  hidden.Hide(false);
  // The earlier tween writes the same height, so it must end before the next one starts from the
  // current value.
  growth_->Kill();
  UIRect& frame = bottomPanel->Frame();
  growth_ = Tween::To(
                *this, [&frame] { return frame.Size().y; }, [&frame](float now) { frame.SetHeight(now); },
                float(height), 0.5f)
                .SetEase(Ease::OutQuad);
}

}  // namespace Mokura::Editor
