/*
 * Declares the menu that shows the last photo; its elements are wired in, and its recorder comes
 * through Constructor().
 */
#pragma once
#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "ui/menus/MenuController.h"
#include "ui/panels/UIPanel.h"
#include "viewer/capture/RecordManager.h"

namespace Mokura::Viewer {

// Shows the last photo, from where it can be handed on.
class CaptureResultMenuController final : public MenuController {
 public:
  Wired<Image> resultImage{"resultImage"};
  Wired<Button> shareButton{"shareButton"}, closeButton{"closeButton"};
  Wired<SceneObject> parentContainer{"parentContainer"};
  // May be empty: opening and closing check it, while the wired fields are used unchecked.
  Ref<UIPanel> panel;

  // Has to run before the menu opens or shares, as both use the recorder without a check.
  void Constructor(RecordManager& recordManager) { recordManager_ = recordManager; }

  void SetResultImage(SpritePtr sprite);

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;
  void OnComponentCreated() override;

 private:
  void ShareButton_OnClick();
  void FitImage();

  Ref<RecordManager> recordManager_;
};

CaptureResultMenuController& AddCaptureResultMenu(SceneObject& parent);

}  // namespace Mokura::Viewer
