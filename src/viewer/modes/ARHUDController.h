#pragma once
#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "ui/panels/UIPanel.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

// The controls that AR has more: look for another place, and learn what fingers do with the project.
class ARHUDController final : public UIComponent {
 public:
  Wired<Button> ResetPositionButton{"ResetPositionButton"}, closeButton{"closeButton"};
  Wired<Toggle> showTipsToggle{"showTipsToggle"};
  Wired<UIPanel> GestureTutorialObject{"GestureTutorialObject"};
  Wired<SceneObject> MoveTutorial{"MoveTutorial"}, LevitateTutorial{"LevitateTutorial"};

  void Constructor(ARManager& arManager) { arManager_ = arManager; }
  void ShowGestureTutorial();

  void OnFirstFrame() override;

 private:
  void ShowButtons();
  void HideTutorial();
  void ResetPositionButton_OnClick();
  void OnTipsWanted(bool isWanted);
  void OnPlaced(const AREvents::ARPlaceObjectEvent&);
  void OnFinishScan(const AREvents::ARFinishScanEvent&) { HideTutorial(); }
  void OnGestureSetting(const AREvents::ARGestureSettingEvent& event) {
    showTipsToggle->SetIsOn(event.ShowTutorialSetting);
  }

  Ref<ARManager> arManager_;
};

// Its buttons into the column at the edge; the gestures' panel below `screen`.
ARHUDController& AddARHud(SceneObject& column, SceneObject& screen);

}  // namespace Mokura::Viewer
