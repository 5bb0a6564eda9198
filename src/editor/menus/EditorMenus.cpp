#include "editor/EditorScene.h"
#include "editor/menus/CreationMenus.h"
#include "editor/menus/EditorSettingMenuController.h"
#include "editor/menus/NamingMenus.h"
#include "editor/menus/ProjectMenuController.h"
#include "editor/menus/SelectionMenuController.h"
#include "editor/menus/SimpleBuildMenuController.h"

namespace Mokura::Editor {

// Later ones lie above earlier ones.
void AddMenus(SceneObject& safeArea) {
  AddSimpleBuildMenu(safeArea);
  AddSelectionMenu(safeArea);
  AddMultiselectMenu(safeArea);
  AddCreationMenu(safeArea);
  AddObjectMenu(safeArea);
  AddProjectMenu(safeArea);
  AddSettingMenu(safeArea);
  AddNamingMenus(safeArea);
}

}  // namespace Mokura::Editor
