#pragma once
#include <string>
#include <vector>

namespace Engine {
class Canvas;
}

namespace Mokura {

// What an app with more screens than this one tells them.

namespace ProjectEvents {

struct AnyUpdateItemEvent {};
struct CloseProject {};

struct ObjectPlacedListed {
  std::vector<std::string> listObject;
};

struct PlacingObjectStarted {
  int totalObjectToPlace;
};

}  // namespace ProjectEvents

namespace MenuEvents {

struct MenuToggleEvent {
  std::string MenuId;
  bool IsImmediate = false;
};

}  // namespace MenuEvents

namespace GraphicSettingEvent {

struct ResetDeviceLevel {};

}  // namespace GraphicSettingEvent

namespace UIEvents {

struct ConfirmationWindowHideEvent {};

struct ConfirmationWindowShowEvent {
  std::string Message;
};

struct ForceUpdateCanvasEvent {
  Engine::Canvas* canvas;
};

struct MaterialPanelHideEvent {};

struct MaterialPanelRequestEvent {
  bool IsOpen;
};

struct MaterialPanelShowEvent {};
struct RedoCallEvent {};
struct UndoCallEvent {};

}  // namespace UIEvents

// A PopupMessage was shown or hidden.
namespace PopupEvents {

struct PopupHide {};
struct PopupShow {};

}  // namespace PopupEvents

// Menus with lists from the servers shall fetch them anew.
namespace StudioEvents {

struct RefreshDataEvent {};

}  // namespace StudioEvents

// Signing in, and what the home page's screen does.
namespace WebInterfaceEvents {

struct CloseCustomHeaderWebview {};
struct FBFinishLinkEvent {};
struct FBFinishLoginEvent {};
struct FBStartLinkEvent {};
struct FBStartLoginEvent {};
struct MainUrlLoadedEvent {};
struct StopLoadingEvent {};

}  // namespace WebInterfaceEvents

}  // namespace Mokura
