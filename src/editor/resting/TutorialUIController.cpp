/*
 * Opens the build menu in the first frame; a MenuManager must be on the same object.
 */
#include "editor/resting/TutorialUIController.h"

#include "ui/menus/MenuIds.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

void TutorialUIController::OnFirstFrame() {
  auto& menus = *GetComponent<MenuManager>();
  menus.TriggerAllOnClose(true);
  menus.Open(MenuIds::BuildSceneMenu);
}

}  // namespace Mokura::Editor
