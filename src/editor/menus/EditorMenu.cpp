/*
 * Connects buttons to actions and shows or hides a menu's panels along with the menu. Bind notes
 * which menu a command needs; OnFirstFrame then hides the buttons whose menu doesn't exist. Menus
 * reach each other by raising events with an id, so none holds a pointer to another.
 */
#include "editor/menus/EditorMenu.h"

#include <algorithm>

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

Button& EditorMenu::Bind(Button& button, std::function<void()> action) {
  button.Clicked.Subscribe(*this, std::move(action));
  return button;
}

Button& EditorMenu::Bind(Button& button, const Command& command) {
  if (command.neededMenu) needs_.push_back({button, command.neededMenu});
  return Bind(button, command.action);
}

bool EditorMenu::HasMenu(const char* menuId) const {
  auto menus = GetApp().FindComponents<MenuController>(true);
  return std::any_of(menus.begin(), menus.end(), [&](auto* menu) { return menu->MenuId == menuId; });
}

// Checked only now, as a needed menu may be added after the button: the object menu is built
// before the text menu it asks for.
void EditorMenu::OnFirstFrame() {
  for (auto& [button, menuId] : needs_) {
    if (!HasMenu(menuId)) button->Owner().SetActive(false);
  }
}

void EditorMenu::OnShow() {
  for (auto& panel : panels) panel->Show(false);
}
void EditorMenu::OnHide() {
  for (auto& panel : panels) panel->Hide(false);
}

std::function<void()> Opens(const char* menuId) {
  return [menuId] { OpenMenu(menuId); };
}
std::function<void()> Closes(const char* menuId) {
  return [menuId] { Raise(MenuEvents::MenuCloseEvent{menuId}); };
}
void OpenMenu(const char* menuId) { Raise(MenuEvents::MenuOpenEvent{menuId}); }
void SetState(CreationState state) { Raise(BuildModeEvents::CreationStateEvent{state}); }

}  // namespace Mokura::Editor
