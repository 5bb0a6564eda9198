/*
 * Connects a menu to the manager that registered it and collects its active objects by name.
 */
#include "ui/menus/MenuController.h"

#include "ui/menus/MenuManager.h"

namespace Mokura {

void MenuController::SetManager(MenuManager& menuManager) { menuManager_ = menuManager; }
// A menu whose id was taken belongs to no stack.
void MenuController::OnBackPressed() {
  if (menuManager_) menuManager_->Close(*this, false);
}
void MenuController::MenuBack() {
  if (menuManager_) menuManager_->Back();
}

void MenuController::PopulateTransforms() {
  auto add = [this](auto& self, SceneObject& object) -> void {
    // Ends the walk here, so active children of an inactive object are left out too.
    if (!object.IsActive()) return;
    views.try_emplace(object.Name(), object);
    for (SceneObject* child : object.Children()) self(self, *child);
  };
  add(add, Owner());
}

}  // namespace Mokura
