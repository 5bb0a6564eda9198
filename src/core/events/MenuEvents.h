#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

// Requests to the menu stack and to objects shown or hidden by id.
namespace MenuEvents {

struct HideMenu : Qvx::Events::Event {};
struct MenuBackEvent : Qvx::Events::Event {};
struct MenuCloseEvent : Qvx::Events::Event {
  std::string MenuId;
  bool IsImmediate;

  explicit MenuCloseEvent(std::string MenuId, bool IsImmediate = false)
      : MenuId(std::move(MenuId)), IsImmediate(IsImmediate) {}
};

struct MenuOpenEvent : Qvx::Events::Event {
  std::string MenuId;
  bool IsImmediate;

  explicit MenuOpenEvent(std::string MenuId, bool IsImmediate = false)
      : MenuId(std::move(MenuId)), IsImmediate(IsImmediate) {}
};

struct MenuToggleEvent : Qvx::Events::Event {
  std::string MenuId;
  bool IsImmediate;

  explicit MenuToggleEvent(std::string MenuId, bool IsImmediate = false)
      : MenuId(std::move(MenuId)), IsImmediate(IsImmediate) {}
};

struct OpenShortcutPreview3DEvent : Qvx::Events::Event {};
struct OpenShortcutPreviewAREvent : Qvx::Events::Event {};
struct ShowOrHideEvent : Qvx::Events::Event {
  std::string id;
  bool hide;

  ShowOrHideEvent(std::string id, bool hide) : id(std::move(id)), hide(hide) {}
};

struct UnhideMenu : Qvx::Events::Event {};

}  // namespace MenuEvents
