/*
 * Builds a sheet from two nested scroll views. The outer one scrolls a room that is taller than
 * the view, and the sheet is part of that room, so scrolling pulls it up; the inner one is the
 * list. PullUpRoom works out the sizes again whenever the view is resized. HierarchicalScroll is
 * given both scroll views and the handle's button.
 */
#include "ui/resting/PullUpSheet.h"

#include <algorithm>

#include "engine/ui/Widgets.h"

namespace Mokura {

namespace {

constexpr float outOfSight = 40;  // the sheet's lower corners

// Gives the sheet the room through which it moves.
class PullUpRoom final : public UIComponent {
 public:
  PullUpHeights heights;
  Ref<UIRect> room, sheet;

  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  void Fit() {
    // A view 1000 high with the default heights gives 656. The sheet's top then lies 680 down and
    // shows 320, and scrolling by 656 brings it to 24. The lower limit of 1 keeps the way positive
    // in a low view.
    float way = std::max(Frame().Size().y - heights.aboveWhenOpen - heights.atRest, 1.0f);
    // The room's anchors fill the view, so this is its height beyond the view's, which is the
    // distance it can scroll.
    room->SetSizeDelta({0, way});
    sheet->Fill({0, 0, way + heights.aboveWhenOpen, -outOfSight});
  }
};

}  // namespace

PullUpSheet AddPullUpSheet(SceneObject& parent, const std::string& title, PullUpHeights heights) {
  const Theme& theme = CurrentTheme();
  SceneObject& view = AddElement(parent, "PullUpSheet").Fill().Owner();
  auto& outer = view.AddComponent<ScrollView>();
  outer.horizontal = false;
  UIRect& room = AddElement(view, "Room").Fill();
  // With the pivot at the top, a change of height moves the room's lower edge and leaves the upper
  // one.
  room.SetPivot(Anchor::Top);
  outer.content = room;

  PullUpSheet made;
  made.panel = AddPanel(room, "Sheet");
  // The bottom padding equals the part below the room, so the content ends where the sheet goes
  // out of sight.
  made.panel->padding = {20, 8, 6, outOfSight};
  made.panel->spacing = 6;
  SceneObject& handle = AddElement(*made.panel, "Handle").Prefer({-1, 20}).Owner();
  handle.AddComponent<Image>().color = Color::Clear;
  auto& grip = AddElement(handle, "Grip").Pin(Anchor::Center, {44, 5}).Owner().AddComponent<RoundedRect>();
  grip.color = theme.line;
  // Half the grip's height of 5, which makes its ends round.
  grip.radius = 2.5f;
  auto& button = handle.AddComponent<Button>();
  button.target = grip;
  made.title = AddLabel(*made.panel, title, TextLook::Heading);
  ScrollView& list = AddScrollView(*made.panel, "List");
  // Asks for no height of its own and takes what the handle and title leave.
  list.Frame().Prefer({-1, 0}).Grow(0, 1);
  made.content = list.content->GetComponent<VerticalLayout>();
  made.content->padding = {0, 12, 4, 16};  // the bar's room lies at the right

  // Creation already runs Fit, which uses room and sheet, so they are set in this callback and not
  // after the call.
  view.AddComponent<PullUpRoom>([&](PullUpRoom& fitting) {
    fitting.heights = heights;
    fitting.room = room;
    fitting.sheet = made.panel->Frame();
  });
  made.scroll = view.AddComponent<HierarchicalScroll>([&](HierarchicalScroll& scroll) {
    scroll.parentScrollRect = outer;
    scroll.childScrollRect = list;
    scroll.hideButton = button;
  });
  return made;
}

}  // namespace Mokura
