#pragma once
#include <string>

#include "engine/math/Color.h"

namespace Engine {
class Canvas;
}

namespace Mokura {

// Screen capture and recording notices, the notch strip, the safe area, the loader and menu panels.
namespace UIEvents {

struct ConfirmationWindowHideEvent {};
struct ConfirmationWindowShowEvent {
  std::string Message;
};

struct ForceUpdateCanvasEvent {
  Engine::Canvas* canvas;
};

struct HideNotchEvent {};
struct MaterialPanelHideEvent {};
struct MaterialPanelRequestEvent {
  bool IsOpen;
};

struct MaterialPanelShowEvent {};
struct OnRectTransformDimensionsChangeEvent {};
struct RecordCaptureSwitchEvent {
  bool record;
};

struct RedoCallEvent {};
struct RenderOutsideSafeArea {
  bool isRender;
};

struct ScreenCaptureFinishEvent {};
struct ScreenCaptureStartEvent {};
struct ScreenRecordFinishEvent {};
struct ScreenRecordStartEvent {};
struct ShowHideLoaderPanel {
  bool show;
};

struct ShowHideMenuPanel {
  bool show;
  std::string menuId;
};

struct ShowNotchEvent {
  Engine::Color NotchColor = {1, 1, 1, 1};
};

struct UndoCallEvent {};

}  // namespace UIEvents

// A PopupMessage was shown or hidden.
namespace PopupEvents {

struct PopupHide {};
struct PopupShow {};

}  // namespace PopupEvents

// Lets the widget with this ID in the interaction editor's panel stand out for some seconds.
namespace WidgetEvents {

struct NotifyWidgetEvent {
  std::string ID;
  float Duration;
};

}  // namespace WidgetEvents

// Menus with lists from the servers shall fetch them anew.
namespace StudioEvents {

struct RefreshDataEvent {};

}  // namespace StudioEvents

}  // namespace Mokura
