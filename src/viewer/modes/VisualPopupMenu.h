#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "ui/menus/MenuController.h"
#include "ui/panels/UIPanel.h"
#include "viewer/environment/LandscapeManager.h"

namespace Mokura::Viewer {

// Changes the surroundings of the 3D view: time of day, landscape, shadows, grid.
class VisualPopupMenu final : public MenuController {
 public:
  Wired<UIPanel> panel{"panel"};
  Wired<Button> closeButton{"closeButton"};
  Wired<Slider> dayTime{"dayTime"};
  Wired<Dropdown> landscape{"landscape"}, shadows{"shadows"};
  Wired<Toggle> grid{"grid"};

  void Constructor(LandscapeManager& landscapes) { landscapes_ = landscapes; }

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override { panel->Hide(isImmediate); }
  void OnFirstFrame() override;

 private:
  Ref<LandscapeManager> landscapes_;
};

// Below the object with the MenuManager.
VisualPopupMenu& AddVisualPopupMenu(SceneObject& parent);

}  // namespace Mokura::Viewer
