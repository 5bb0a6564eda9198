#pragma once
#include "core/events/AREvents.h"
#include "core/events/UIEvents.h"
#include "core/project/ScriptedViewer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Toggle.h"
#include "ui/menus/MenuController.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

// The viewer's lowest menu: the controls that are there while nothing else is open.
class ViewModeMenuController final : public MenuController, public IHideableControls {
 public:
  Wired<SceneObject> mainUIContent{"mainUIContent"};
  Ref<SceneObject> captureContent, infoMenuButton, ARHud;  // may be missing, as the next one
  Ref<Toggle> VisualToggle;                                // opens the surroundings' menu; not in AR
  Ref<Toggle> PhysicsToggle;  // opens that of the machines; there while the scene has some
  Wired<CanvasGroup> contentObject{"contentObject"};  // around all of it

  void SetUIVisible(bool value) override;  // for projects that have controls of their own

  void OnOpen(bool) override { SetContentActive(true); }
  void OnResume() override { SetContentActive(true); }
  void OnClose(bool) override { SetContentActive(false); }
  void OnPause() override { SetContentActive(false); }

  void OnFirstFrame() override;

 private:
  void SetContentActive(bool isActive);
  void SetToolsActive(bool isActive);  // what isn't wanted while the user looks for a place in AR
  void ToggleARCanvas(bool enable);
  void VisualToggle_OnValueChanged(bool isOn) { OpenPopup(MenuIds::VisualPopupMenu, isOn); }
  void PhysicsToggle_OnValueChanged(bool isOn) { OpenPopup(MenuIds::PhysicsPopupMenu, isOn); }
  void OpenPopup(const char* menuId, bool isOn);
  void OnMenuChanged(const MenuController& menu, bool isOpen);
  void OnStartScan(const AREvents::ARStartScanEvent&);
  void OnFinishScan(const AREvents::ARFinishScanEvent&);
  void OnPlaced(const AREvents::ARPlaceObjectEvent&);
  void OnGestureTutorial(const AREvents::ARGestureTutorialEvent& event);
  void OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event);

  bool gestureTutorialShow_ = false;
  PerLife<Tween> move_, fade_;
};

}  // namespace Mokura::Viewer
