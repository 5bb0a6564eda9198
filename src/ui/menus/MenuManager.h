#pragma once
#include <string>
#include <vector>

#include "core/events/MenuEvents.h"
#include "engine/events/Signal.h"
#include "ui/menus/MenuController.h"

namespace Mokura {

// The menus below one canvas and the stack of those that are open. The last one, the root, stays open. Others
// ask for menus by the events of MenuEvents; every manager that knows the id obeys. All calls to menus and
// listeners are made at once, and may open and close menus themselves.
class MenuManager final : public Component {
 public:
  std::vector<Ref<MenuController>> initialOpenedMenus;

  Signal<MenuController&> OnTargetMenuOpened, OnTargetMenuClosed;
  Signal<> OnTriggerAllOpen, OnTriggerAllClose;

  void Open(MenuController& menuController, bool isImmediate);
  void Close(MenuController& menuController, bool isImmediate);
  void Toggle(MenuController& menuController, bool isImmediate);
  // By id; nothing happens when it isn't known here.
  void Open(const std::string& menuId, bool isImmediate = false);
  void Close(const std::string& menuId, bool isImmediate = false);
  void Toggle(const std::string& menuId, bool isImmediate);

  void Back();
  void OpenRootMenu();  // closes all others
  void TriggerAllOnOpen(bool isImmediate);
  void TriggerAllOnClose(bool isImmediate);

  MenuController* GetTopMenu() const;  // null while none is open
  void AnnounceTopMenu();

  void OnComponentCreated() override;
  static void DescribeOperations(OperationTable& table) { table.Add("Back", &MenuManager::Back); }

 private:
  using Menus = std::vector<Ref<MenuController>>;

  void PopulateMenusInChildren();
  void ListenToEvents();
  void SetVisible(bool isVisible);
  MenuController* Find(const std::string& menuId) const;
  bool IsOpen(const MenuController& menu) const;
  void Remove(const MenuController& menu);
  void CloseMenusInTheWay(MenuController& menu, bool isImmediate);
  void ForgetDestroyed();

  Menus menuList_;
  Menus openedMenus_;  // from the root to the top
};

}  // namespace Mokura
