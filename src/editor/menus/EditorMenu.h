#pragma once
#include <functional>
#include <vector>

#include "core/events/CreationTypes.h"
#include "editor/menus/EditorLook.h"
#include "ui/menus/MenuController.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

// What a button of a menu shows and does. Without the menu that it leads to there is no button.
struct Command {
  Icon icon;
  const char* label;
  std::function<void()> action;
  const char* neededMenu = nullptr;
};

// A menu of the editor: its panels are seen while it is the active one. Most of it are its commands.
class EditorMenu : public MenuController {
 public:
  std::vector<Ref<UIPanel>> panels;

  Button& Bind(Button& button, std::function<void()> action);
  Button& Bind(Button& button, const Command& command);
  bool HasMenu(const char* menuId) const;  // in this app scene

  void OnOpen(bool) override { OnShow(); }
  void OnResume() override { OnShow(); }
  void OnClose(bool) override { OnHide(); }
  void OnPause() override { OnHide(); }

  void OnFirstFrame() override;

 protected:
  virtual void OnShow();
  virtual void OnHide();

 private:
  struct Need {
    Ref<Button> button;
    const char* menuId;
  };
  std::vector<Need> needs_;
};

// The menu with this id, on an element that fills the parent.
template <class T = EditorMenu>
T& AddMenu(SceneObject& parent, const char* menuId) {
  auto& menu = AddElement(parent, menuId).Fill().Owner().template AddComponent<T>();
  menu.MenuId = menuId;
  return menu;
}

// Actions for commands.
std::function<void()> Opens(const char* menuId);
std::function<void()> Closes(const char* menuId);
void OpenMenu(const char* menuId);
void SetState(CreationState state);

}  // namespace Mokura::Editor
