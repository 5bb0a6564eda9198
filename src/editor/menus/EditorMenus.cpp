/*
 * Puts all menus of the editor into the safe area, in the order in which they lie over each other.
 * Each call builds one menu or a group of them, and the menus find each other later by id. Thus
 * the order here decides what covers what, not which menu can open which.
 */
#include "editor/EditorScene.h"
#include "editor/contents/ContentMenus.h"
#include "editor/menus/CreationMenus.h"
#include "editor/menus/EditorSettingMenuController.h"
#include "editor/menus/NamingMenus.h"
#include "editor/menus/ProjectMenuController.h"
#include "editor/menus/SelectionMenuController.h"
#include "editor/menus/SimpleBuildMenuController.h"
#include "editor/numbers/NumericMenus.h"
#include "editor/preview/PreviewMenuController.h"
#include "editor/preview/UIController.h"
#include "editor/share/CaptureMenuController.h"
#include "editor/share/LearningResourceMenuController.h"
#include "editor/share/QRMarkerMenuController.h"
#include "editor/share/ShareMenuController.h"
#include "editor/share/SimpleWebShareMenuController.h"

namespace Mokura::Editor {

namespace {

// Menus for which there is only a place so far.
void AddPlaceholderMenus(SceneObject& parent) {
  // A menu with an empty sheet is enough for HasMenu to find it, so commands that need one of
  // these ids keep their buttons. The close button is bound by hand, as AddSheet only makes it.
  for (auto [menuId, title] : {std::pair{MenuIds::InteractiveObjectMenu, "Interactive object"},
                               std::pair{MenuIds::SimpleShapeDrawerMenu, "Shapes"}}) {
    auto& menu = AddMenu(parent, menuId);
    Sheet sheet = AddSheet(menu.Owner(), menuId, title);
    menu.panels = {sheet.panel};
    menu.Bind(*sheet.closeButton, Closes(menuId));
  }
}

}  // namespace

// Later ones lie above earlier ones.
void AddMenus(SceneObject& safeArea) {
  AddSimpleBuildMenu(safeArea);
  AddSelectionMenu(safeArea);
  AddTransformMenu(safeArea);
  AddMultiselectMenu(safeArea);
  AddCreationMenu(safeArea);
  AddObjectMenu(safeArea);
  AddTextMenu(safeArea);
  AddImageMenu(safeArea);
  AddVideoMenu(safeArea);
  AddAnnotationMenu(safeArea);
  AddProjectMenu(safeArea);
  AddSettingMenu(safeArea);
  AddNamingMenus(safeArea);
  AddPreviewMenu(safeArea);
  // Goes on the parent of the safe area, and is left out if there is none.
  if (SceneObject* canvas = safeArea.Parent()) AddUIController(*canvas, safeArea);
  AddPlaceholderMenus(safeArea);
  AddShareMenu(safeArea);
  AddShortcutCaptureMenu(safeArea);
  // The web share menu is built first, as the argument is evaluated before the call, so it lies
  // below the capture menu that uses its controller.
  AddCaptureMenu(safeArea, *AddWebShareMenu(safeArea).webShareController);
  AddQRMarkerMenu(safeArea);
  AddLearningResourceMenu(safeArea);
}

}  // namespace Mokura::Editor
