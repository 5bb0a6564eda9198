#pragma once
#include "core/events/BuildModeEvents.h"
#include "core/events/TransformEvents.h"
#include "editor/menus/EditorMenu.h"

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// The commands for what is selected.
class SelectionMenuController final : public EditorMenu {
 public:
  // Opens the contents of a text, picture, video or annotation, while one of that kind is selected.
  struct ContentButton {
    CreationType type;
    Ref<Button> button;
    const char* menuId;
  };
  std::vector<ContentButton> contentButtons;
  Wired<Toggle> flipButton{"flipButton"};
  Wired<UIPanel> flipPanel{"flipPanel"};  // one button for each axis

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);
  CreationManager& Creation() const { return *creationManager_; }

  void ShowFlipButton(bool show);
  void Flip(Axis axis);
  void OnBackPressed() override;

  void OnFirstFrame() override;

 protected:
  void OnShow() override;
  void OnHide() override;

 private:
  void OnObjectSelected(const BuildModeEvents::ObjectSelectedEvent& event);
  template <class Event>
  void EndFlip(const Event&) {
    flipButton->SetIsOn(false);
  }

  Routine LeaveWithoutSelection();

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  Ref<MenuController> transformMenu_;  // the numbers of the selection
};

void AddSelectionMenu(SceneObject& parent);

}  // namespace Mokura::Editor
