#pragma once
#include "editor/menus/EditorMenu.h"
#include "engine/tween/Tween.h"

namespace Mokura::Editor {

// A sheet from below with a tab for photos and one for videos. Whoever builds it brings what the tabs hold;
// `panels` are what comes and goes with the menu, the sheet itself included.
class MediaMenuController final : public EditorMenu {
 public:
  Wired<Button> hideButton{"hideButton"};
  Wired<UIPanel> bottomPanel{"bottomPanel"}, photoPanel{"photoPanel"}, videoPanel{"videoPanel"};
  Wired<Toggle> photoToggle{"photoToggle"}, videoToggle{"videoToggle"};  // of one group
  int photoPanelHeight = 238, videoPanelHeight = 140;

  void OnFirstFrame() override;
  void OnOpen(bool isImmediate) override;

 private:
  void ShowTab(UIPanel& shown, UIPanel& hidden, int height);
  void ShowPhotos() { ShowTab(*photoPanel, *videoPanel, photoPanelHeight); }

  PerLife<Tween> growth_;
};

}  // namespace Mokura::Editor
