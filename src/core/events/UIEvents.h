#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"
#include "engine/math/Color.h"

namespace Engine {
class Canvas;
}

// Screen capture and recording notices, the notch strip, the safe area, the loader and menu panels.
namespace UIEvents {

struct ConfirmationWindowHideEvent : Qvx::Events::Event {};
struct ConfirmationWindowShowEvent : Qvx::Events::Event {
  std::string Message;

  explicit ConfirmationWindowShowEvent(std::string Message) : Message(std::move(Message)) {}
};

struct ForceUpdateCanvasEvent : Qvx::Events::Event {
  Engine::Canvas* canvas;

  explicit ForceUpdateCanvasEvent(Engine::Canvas* canvas) : canvas(canvas) {}
};

struct HideNotchEvent : Qvx::Events::Event {};
struct MaterialPanelHideEvent : Qvx::Events::Event {};
struct MaterialPanelRequestEvent : Qvx::Events::Event {
  bool IsOpen;

  explicit MaterialPanelRequestEvent(bool IsOpen) : IsOpen(IsOpen) {}
};

struct MaterialPanelShowEvent : Qvx::Events::Event {};
struct OnRectTransformDimensionsChangeEvent : Qvx::Events::Event {};
struct RecordCaptureSwitchEvent : Qvx::Events::Event {
  bool record;

  explicit RecordCaptureSwitchEvent(bool record) : record(record) {}
};

struct RedoCallEvent : Qvx::Events::Event {};
struct RenderOutsideSafeArea : Qvx::Events::Event {
  bool isRender;

  explicit RenderOutsideSafeArea(bool isRender) : isRender(isRender) {}
};

struct ScreenCaptureFinishEvent : Qvx::Events::Event {};
struct ScreenCaptureStartEvent : Qvx::Events::Event {};
struct ScreenRecordFinishEvent : Qvx::Events::Event {};
struct ScreenRecordStartEvent : Qvx::Events::Event {};
struct ShowHideLoaderPanel : Qvx::Events::Event {
  bool show;

  explicit ShowHideLoaderPanel(bool show) : show(show) {}
};

struct ShowHideMenuPanel : Qvx::Events::Event {
  bool show;
  std::string menuId;

  ShowHideMenuPanel(bool show, std::string menuId) : show(show), menuId(std::move(menuId)) {}
};

struct ShowNotchEvent : Qvx::Events::Event {
  Engine::Color NotchColor;

  explicit ShowNotchEvent(Engine::Color NotchColor = {1, 1, 1, 1}) : NotchColor(NotchColor) {}
};

struct UndoCallEvent : Qvx::Events::Event {};

}  // namespace UIEvents

// Notices of the legacy message popup.
namespace PopupEvents {

struct PopupHide : Qvx::Events::Event {};
struct PopupShow : Qvx::Events::Event {};

}  // namespace PopupEvents

// A timed notice to the inspector widget library.
namespace WidgetEvents {

struct NotifyWidgetEvent : Qvx::Events::Event {
  std::string ID;
  float Duration;

  NotifyWidgetEvent(std::string ID, float Duration) : ID(std::move(ID)), Duration(Duration) {}
};

}  // namespace WidgetEvents

// A refresh request of the studio menus.
namespace StudioEvents {

struct RefreshDataEvent : Qvx::Events::Event {};

}  // namespace StudioEvents
