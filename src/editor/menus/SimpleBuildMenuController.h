#pragma once
#include "core/events/BuildModeEvents.h"
#include "core/events/MenuEvents.h"
#include "editor/menus/EditorMenu.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

class CreationManager;

// The root of the editor's menus: the buttons around the picture.
class SimpleBuildMenuController final : public EditorMenu {
 public:
  Wired<UIPanel> topPanel{"topPanel"};  // also seen beside most other menus
  std::vector<std::string> menusCloseTopMenu;
  Wired<Button> shareButton{"shareButton"}, markersButton{"markersButton"};  // only while there are objects

  void Constructor(CreationManager& creationManager, ProjectManager& projectManager);

  void OpenWhenSaved(const char* menuId);
  void OnBackPressed() override { OpenMenu(MenuIds::ProjectMenu); }

  void OnFirstFrame() override;

 protected:
  void OnShow() override;

 private:
  bool HidesTopPanel(const std::string& menuId) const;
  void ShowTopPanel(const MenuEvents::MenuOpenEvent& event);
  void ShowTopPanelAgain(const MenuController& closed);
  template <class Event>
  void CountObjects(const Event&) {
    StartRoutine(UpdateButtons());
  }
  Routine UpdateButtons();

  Ref<CreationManager> creationManager_;
  Ref<ProjectManager> projectManager_;
};

void AddSimpleBuildMenu(SceneObject& parent);

}  // namespace Mokura::Editor
