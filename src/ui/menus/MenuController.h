#pragma once
#include <map>
#include <string>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

class MenuManager;

// A menu of the stack: a bar, a drawer, a panel. Registered by the MenuManager above it.
class MenuController : public Component {
 public:
  std::string MenuId;  // unique below one manager
  // Whether the menus below pause while it is on top. One that blocks nothing is closed as soon as another
  // one opens above it, unless it is the lowest.
  bool IsBlockOther = true;

  virtual void OnInitialized() {}  // it was registered
  virtual void OnOpen(bool /*isImmediate*/) {}
  virtual void OnClose(bool /*isImmediate*/) {}
  virtual void OnToggle(bool /*calledOnOpen*/, bool /*isImmediate*/) {}  // before it opens or closes so
  virtual void OnPause() {}
  virtual void OnResume() {}     // it is the active one, for the first time or again
  virtual void OnBackPressed();  // while it is on top; closes it
  virtual void OnTopMenuAnnounced(MenuController& /*top*/) {}  // for every menu, open or not

  MenuManager& Manager() const { return *menuManager_; }
  void SetManager(MenuManager& menuManager);
  void MenuBack();

  // The active objects of the menu by name; the first of equal names counts.
  std::map<std::string, Ref<SceneObject>> views;
  void PopulateTransforms();

 private:
  Ref<MenuManager> menuManager_;
};

}  // namespace Mokura
