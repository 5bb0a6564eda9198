#pragma once
#include "core/events/UIEvents.h"
#include "core/project/ScriptedViewer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/menus/MenuController.h"

namespace Mokura::Viewer {

// The viewer's lowest menu: the controls that are there while nothing else is open.
class ViewModeMenuController final : public MenuController, public IHideableControls {
 public:
  Wired<SceneObject> mainUIContent{"mainUIContent"};
  Ref<SceneObject> infoMenuButton;                    // may be missing
  Wired<CanvasGroup> contentObject{"contentObject"};  // around all of it

  void SetUIVisible(bool value) override;  // for projects that have controls of their own

  void OnOpen(bool) override { SetContentActive(true); }
  void OnResume() override { SetContentActive(true); }
  void OnClose(bool) override { SetContentActive(false); }
  void OnPause() override { SetContentActive(false); }

  void OnFirstFrame() override;

 private:
  void SetContentActive(bool isActive);
  void OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event);

  PerLife<Tween> move_, fade_;
};

}  // namespace Mokura::Viewer
