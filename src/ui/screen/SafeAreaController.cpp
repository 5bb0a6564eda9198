/*
 * Turns the safe area of the screen into anchors for its frame, and does so again when the screen
 * changes. The panel of the web view also follows a stored choice, which Choose replaces when an
 * event brings a new one.
 */
#include "ui/screen/SafeAreaController.h"

#include "core/events/EventManager.h"
#include "engine/base/LowerCase.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

namespace {

constexpr char outsideKey[] = "isRenderOutsideSafeArea";

}  // namespace

void SafeAreaController::OnComponentCreated() {
  if (isPanelWebview) {
    // Compared in lower case, since Choose stores "True". Anything else keeps the panel within the
    // safe area.
    ConformX = ConformY = LowerCase(GetApp().Service<Preferences>().GetText(outsideKey)) != "true";
    Frame().Resized.Subscribe(*this, [] { Raise(UIEvents::OnRectTransformDimensionsChangeEvent()); });
    Listen(*this, &SafeAreaController::Choose);
  }
  Refresh();
  GetApp().Service<Screen>().Changed.Subscribe(*this, [this] { Refresh(); });
}

void SafeAreaController::Choose(const UIEvents::RenderOutsideSafeArea& event) {
  ConformX = ConformY = !event.isRender;
  GetApp().Service<Preferences>().SetText(outsideKey, event.isRender ? "True" : "False");
  Refresh();
  Raise(UIEvents::OnRectTransformDimensionsChangeEvent());
}

void SafeAreaController::Refresh() {
  auto& screen = GetApp().Service<Screen>();
  // A size of 0 would be divided by below.
  if (screen.Width() <= 0 || screen.Height() <= 0) return;
  // A safe area from 100 to 1900 on a screen 2000 high gives anchors of 0.05 and 0.95.
  Vec2 min = screen.SafeArea().Min() / screen.Size(), max = screen.SafeArea().Max() / screen.Size();
  if (!ConformX) min.x = 0, max.x = 1;
  if (!ConformY) min.y = 0, max.y = 1;
  if (min.x >= 0 && min.y >= 0) Frame().SetAnchors(min, max);
}

}  // namespace Mokura
