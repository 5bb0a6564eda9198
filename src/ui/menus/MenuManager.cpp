/*
 * Keeps a list of the menus below it and a stack of the open ones, whose last entry is on top.
 * Creation registers the menus, then listens to events, then opens the initial menus. Requests by
 * event or id end in the Open and Close that take a menu; these change the stack, call the menus,
 * raise a signal and announce the top. Such calls may come back in here, so the top is asked for
 * anew after them, and announcing runs over a copy of the list.
 */
#include "ui/menus/MenuManager.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

void MenuManager::OnComponentCreated() {
  PopulateMenusInChildren();
  ListenToEvents();
  // The first one opened becomes the root.
  for (auto& menu : initialOpenedMenus) {
    if (menu) Open(*menu, true);
  }
}

void MenuManager::PopulateMenusInChildren() {
  for (MenuController* menu : Owner().GetComponentsInChildren<MenuController>(true)) {
    // Menus left with an empty id clash as well.
    if (Find(menu->MenuId)) {
      Logger::Error("two menus have the id \"" + menu->MenuId + "\"; the first one counts");
      continue;
    }
    menuList_.emplace_back(menu);
    menu->SetManager(*this);
    menu->OnInitialized();
  }
}

void MenuManager::ListenToEvents() {
  // The event type is deduced from the handler's second parameter. That needs a function pointer,
  // hence the plus before each lambda.
  auto listen = [this]<class Event>(void (*obey)(MenuManager&, const Event&)) {
    Own(Listen<Event>([this, obey](const Event& e) { obey(*this, e); }));
  };
  using namespace MenuEvents;
  listen(+[](MenuManager& self, const MenuOpenEvent& e) { self.Open(e.MenuId, e.IsImmediate); });
  listen(+[](MenuManager& self, const MenuBackEvent&) { self.Back(); });
  listen(+[](MenuManager& self, const MenuCloseEvent& e) { self.Close(e.MenuId, e.IsImmediate); });
  listen(+[](MenuManager& self, const HideMenu&) { self.SetVisible(false); });
  listen(+[](MenuManager& self, const UnhideMenu&) { self.SetVisible(true); });
}

// All menus at once; none is told.
void MenuManager::SetVisible(bool isVisible) {
  auto& group = Owner().GetOrAddComponent<CanvasGroup>();
  group.alpha = isVisible ? 1 : 0;
  group.blocksTouches = isVisible;
}

MenuController* MenuManager::Find(const std::string& menuId) const {
  for (auto& menu : menuList_) {
    if (menu && menu->MenuId == menuId) return menu.Get();
  }
  return nullptr;
}

bool MenuManager::IsOpen(const MenuController& menu) const {
  return std::find(openedMenus_.begin(), openedMenus_.end(), &menu) != openedMenus_.end();
}

void MenuManager::Remove(const MenuController& menu) { std::erase(openedMenus_, &menu); }

// Has to run before the stack is counted or its top is used: a destroyed top gives null although
// the stack isn't empty.
void MenuManager::ForgetDestroyed() { std::erase(openedMenus_, nullptr); }

MenuController* MenuManager::GetTopMenu() const {
  return openedMenus_.empty() ? nullptr : openedMenus_.back().Get();
}

void MenuManager::AnnounceTopMenu() {
  MenuController* top = GetTopMenu();
  if (!top) return;
  for (auto& menu : Menus(menuList_)) {
    if (menu) menu->OnTopMenuAnnounced(*top);
  }
}

void MenuManager::Open(MenuController& menu, bool isImmediate) {
  ForgetDestroyed();
  if (GetTopMenu() == &menu) return;
  // With A, B, C and D open, opening B closes D and then C. They get OnClose, but
  // OnTargetMenuClosed isn't raised for them.
  while (IsOpen(menu) && GetTopMenu() != &menu) {
    MenuController& above = *GetTopMenu();
    above.OnClose(false);
    Remove(above);
  }
  if (!IsOpen(menu)) {
    CloseMenusInTheWay(menu, isImmediate);
    openedMenus_.emplace_back(menu);
  }
  menu.OnOpen(isImmediate);
  menu.OnResume();
  OnTargetMenuOpened.Raise(menu);
  AnnounceTopMenu();
}

void MenuManager::CloseMenusInTheWay(MenuController& menu, bool isImmediate) {
  while (openedMenus_.size() > 1 && !GetTopMenu()->IsBlockOther) Close(*GetTopMenu(), isImmediate);
  // Only a menu that blocks pauses the one below, and only if that one blocks too.
  MenuController* top = GetTopMenu();
  if (top && top->IsBlockOther && menu.IsBlockOther) top->OnPause();
}

void MenuManager::Close(MenuController& menu, bool isImmediate) {
  ForgetDestroyed();
  // The last open menu can't be closed, whichever it is.
  if (openedMenus_.size() <= 1 || !IsOpen(menu)) return;
  bool isOnTop = GetTopMenu() == &menu;
  menu.OnClose(isImmediate);
  if (!menu.IsBlockOther) {
    // Counted again, since OnClose may have closed others. For a menu on top, this entry is the
    // one below it.
    if (openedMenus_.size() > 1) openedMenus_[openedMenus_.size() - 2]->OnResume();
    Remove(menu);
  } else {
    Remove(menu);
    // With blocking menus A, B and C open, closing C opens and resumes B; closing B from the
    // middle does neither, as C stays on top.
    if (MenuController* top = isOnTop ? GetTopMenu() : nullptr) {
      top->OnOpen(false);
      top->OnResume();
    }
  }
  OnTargetMenuClosed.Raise(menu);
  AnnounceTopMenu();
}

void MenuManager::Toggle(MenuController& menu, bool isImmediate) {
  // Read before OnToggle, which may itself open or close menus; the choice then stands.
  bool isOpen = IsOpen(menu);
  menu.OnToggle(!isOpen, isImmediate);
  if (isOpen) {
    Close(menu, isImmediate);
  } else {
    Open(menu, isImmediate);
  }
}

void MenuManager::Open(const std::string& menuId, bool isImmediate) {
  if (MenuController* menu = Find(menuId)) Open(*menu, isImmediate);
}
void MenuManager::Close(const std::string& menuId, bool isImmediate) {
  if (MenuController* menu = Find(menuId)) Close(*menu, isImmediate);
}
void MenuManager::Toggle(const std::string& menuId, bool isImmediate) {
  if (MenuController* menu = Find(menuId)) Toggle(*menu, isImmediate);
}

void MenuManager::Back() {
  ForgetDestroyed();
  // The menu decides what going back means. By default it calls Close, which announces the top as
  // well, so menus may hear of the same top twice.
  if (MenuController* top = GetTopMenu()) top->OnBackPressed();
  AnnounceTopMenu();
}

void MenuManager::OpenRootMenu() {
  ForgetDestroyed();
  if (openedMenus_.size() < 2) return;
  while (openedMenus_.size() > 1) {
    // For the log only: with three menus open it reads 2, then 1.
    size_t position = openedMenus_.size() - 1;
    MenuController& menu = *GetTopMenu();
    menu.OnClose(false);
    OnTargetMenuClosed.Raise(menu);
    Logger::Info("Close menu-" + std::to_string(position) + " :" + menu.MenuId);
    Remove(menu);
  }
  MenuController& root = *openedMenus_.front();
  root.OnOpen(false);
  OnTargetMenuOpened.Raise(root);
}

void MenuManager::TriggerAllOnClose(bool isImmediate) {
  // Goes by registration, not by the stack: if blocking menus A, B and C are registered and opened
  // in that order, A and B close and C stays.
  for (auto& menu : Menus(menuList_)) {
    if (menu) Close(*menu, isImmediate);
  }
  OnTriggerAllClose.Raise();
}

void MenuManager::TriggerAllOnOpen(bool isImmediate) {
  // Not all stay open: one that blocks nothing closes again when the next opens, unless it is the
  // root.
  for (auto& menu : Menus(menuList_)) {
    if (menu) Open(*menu, isImmediate);
  }
  OnTriggerAllOpen.Raise();
}

}  // namespace Mokura
