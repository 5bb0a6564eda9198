#pragma once
#include <string>

#include "engine/math/Color.h"

namespace Mokura {

// Screen capture and recording notices, the notch strip, the safe area, the loader and menu panels.
namespace UIEvents {

struct HideNotchEvent {};
struct OnRectTransformDimensionsChangeEvent {};
struct RecordCaptureSwitchEvent {
  bool record;
};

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

}  // namespace UIEvents

// Lets the widget with this ID in the interaction editor's panel stand out for some seconds.
namespace WidgetEvents {

struct NotifyWidgetEvent {
  std::string ID;
  float Duration;
};

}  // namespace WidgetEvents

}  // namespace Mokura
