#pragma once
#include <string>
#include <utility>

namespace Mokura {

// Requests to the menu stack and to objects shown or hidden by id.
namespace MenuEvents {

struct HideMenu {};
struct MenuBackEvent {};
struct MenuCloseEvent {
  std::string MenuId;
  bool IsImmediate = false;
};

struct MenuOpenEvent {
  std::string MenuId;
  bool IsImmediate = false;
};

struct OpenShortcutPreview3DEvent {};
struct OpenShortcutPreviewAREvent {};
struct ShowOrHideEvent {
  std::string id;
  bool hide;
};

struct UnhideMenu {};

}  // namespace MenuEvents

}  // namespace Mokura
