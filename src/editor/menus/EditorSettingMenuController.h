#pragma once
#include "editor/menus/EditorMenu.h"

namespace Mokura::Editor {

class CreationManager;
class GesturesManager;

// How the editor behaves and looks on this device. Only the fixed axes are remembered.
class EditorSettingMenuController final : public EditorMenu {
 public:
  Wired<Toggle> snapToggle{"snapToggle"}, gridToggle{"gridToggle"};
  // These may be missing.
  Ref<Toggle> showAxisToggle, unlimitedCameraMovementToggle, skyToggle;
  Ref<SceneObject> skyDome;

  void Constructor(CreationManager& creationManager, GesturesManager& gesturesManager);

  void OnFirstFrame() override;

 protected:
  void OnShow() override;

 private:
  void ShowAxes(bool isShown);

  Ref<CreationManager> creationManager_;
  Ref<GesturesManager> gesturesManager_;
};

void AddSettingMenu(SceneObject& parent);

}  // namespace Mokura::Editor
