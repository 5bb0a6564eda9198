/*
 * Leads someone who left the tutorial early to the menu entry for it. The routine opens the
 * project menu, shows a card and a marker on that entry, and waits frame by frame for OK. Then it
 * takes both away, closes that menu and opens the building one. A guard object does the hiding, so
 * it also happens when the routine is destroyed while it waits.
 */
#include "tutorials/editor_story/SkipDialog.h"

#include <optional>

#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "editor/menus/ProjectMenuController.h"
#include "engine/scene/App.h"
#include "tutorials/editor_story/TutorialCard.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Tutorials {

namespace {

// A spotlight on the menu's entry, which may slide in and be scrolled.
void MarkScreenGuide() {
  auto* menu = App::Current().FindComponent<Editor::ProjectMenuController>(true);
  // Without the menu or its button nothing is marked; the waiting loop tries again in the next
  // frame.
  if (!menu || !menu->onScreenGuideButton) return;
  UIRect& entry = menu->onScreenGuideButton->Frame();
  if (auto* list = entry.Owner().GetComponentInParent<ScrollView>()) list->ScrollTo(entry);
  WidgetRoot& widgets = WidgetProxy::Root();
  UIRect& screen = *widgets.ShowPointMarker(0, 0, 0, 0).GetComponent<UIRect>();
  // The marker is placed from the screen's upper left corner, with y negative downwards. On a
  // screen from (-400, -300) to (400, 300), an entry from (100, 50) to (300, 100) gives x 500, y
  // -200, width 200 and height 50.
  Vec2 lowerLeft = screen.FromScreen(entry.ScreenArea().Min());
  Vec2 upperRight = screen.FromScreen(entry.ScreenArea().Max());
  Vec2 corner = {screen.Area().Min().x, screen.Area().Max().y};
  PointMarker& marker = widgets.ShowPointMarker(lowerLeft.x - corner.x, upperRight.y - corner.y,
                                                upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y);
  marker.SetBGClickable(false);
  marker.SetFocusClickable(false);
}

// Goes also when the editor is left without an answer.
struct Dialog {
  Ref<WidgetRoot> widgets = WidgetProxy::Root();
  ~Dialog() {
    if (!widgets) return;
    widgets->HidePopupOnboard();
    widgets->HidePointMarker();
  }
};

}  // namespace

Routine RejectSequences() {
  using namespace MenuEvents;
  co_await NextFrame();  // the story gives the editor back first
  Raise(UnhideMenu{});
  Raise(MenuOpenEvent{MenuIds::ProjectMenu});
  PopupButton ok("OK");
  std::optional<Dialog> dialog(std::in_place);
  MarkScreenGuide();  // below the card
  TutorialCard::Show({.title = "SKIP TUTORIAL",
                      .message = "No worries! If you want to try it another time, you can always find the "
                                 "tutorial here.",
                      .style = TutorialCard::Style::Announcement,
                      .height = 185,
                      .buttons = {ok}},
                     [ok] { ok.Click(); });
  while (!ok.Clicked()) {
    MarkScreenGuide();
    co_await NextFrame();
  }
  // Card and marker go before the menu they point at; left to the end of the routine, they would
  // outlast the events below.
  dialog.reset();
  Raise(MenuCloseEvent{MenuIds::ProjectMenu});
  Raise(MenuOpenEvent{MenuIds::SimpleBuildMenu});
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Select});
  Analytics::LogEvent("tutorial1", {{"step", "skip"}});
}

}  // namespace Mokura::Tutorials
