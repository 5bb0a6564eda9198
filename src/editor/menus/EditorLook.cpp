/*
 * Builds the sheets, bars, buttons and dialogs of the editor's menus and keeps sheets and bars
 * fitted to the screen. AddSheet and AddBar put a form on the area around the panel; the form fits
 * it once when created and again whenever the menu's size changes. Sheets and bars know each other
 * only through SheetsChangedEvent: a sheet raises it when it is shown, hidden or resized, and each
 * bar then measures the sheets anew and glides to the room they leave. LetCoverPicture and
 * LetPullUp change the form of a sheet that AddSheet made.
 */
#include "editor/menus/EditorLook.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "editor/menus/ScrollEdges.h"
#include "engine/scene/App.h"
#include "ui/panels/FloatingControls.h"
#include "ui/popups/GrowingScroll.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Editor {

namespace {

constexpr float barPadding = 6;

// A panel's place on the screen, chosen anew whenever the menu around it gets another size.
class FittingForm : public UIComponent {
 public:
  // Must be set before OnComponentCreated runs, as that reads it at once; AddSheet and AddBar do
  // so in the function they pass to AddComponent.
  Ref<UIRect> menu;

  void OnComponentCreated() override {
    menu->Resized.Subscribe(*this, [this] { Fit(menu->Size()); });
    Fit(menu->Size());
  }

 protected:
  virtual void Fit(Vec2 screen) = 0;
  // Moves the panel at once, to the shown or the hidden place. Setting the hide position alone
  // would leave a hidden panel where the former layout had put it, perhaps in sight after a turn.
  void Place(UIPanel& panel, Vec2 hidden) const {
    panel.SetHidePosition(hidden);
    panel.Frame().SetAnchoredPosition(panel.IsShow() ? panel.showData.position : hidden);
  }
};

// Carries no data: bars ask all sheets anew, since one that closes may leave another open.
struct SheetsChangedEvent {};

// On the area in which a sheet may grow.
class SheetForm final : public FittingForm {
 public:
  Edge side = Edge::Right;
  Ref<UIPanel> panel;

  void CoverPicture() {
    coversPicture_ = true;
    Fit(menu->Size());
  }

  void OnComponentCreated() override {
    FittingForm::OnComponentCreated();
    auto tell = [] { Raise(SheetsChangedEvent{}); };
    panel->OnShowDelegate.Subscribe(*this, tell);
    panel->OnHideDelegate.Subscribe(*this, tell);
    panel->Frame().Resized.Subscribe(*this, tell);
  }

  // Of the screen, from the left, the right and below.
  Vec3 Taken() const {
    // A hidden sheet takes nothing. One that can be pulled up doesn't count either, so bars stay
    // where they are and it may cover them.
    if (!panel->IsShow() || pull_) return Vec3(0);
    Vec2 size = panel->Frame().Size();
    // The part below the screen doesn't count: a sheet 340 high takes 300 from below. At the side,
    // a sheet 340 wide takes 356, with the gap to the edge.
    if (IsNarrow(menu->Size())) return {0, 0, size.y - outOfSight};
    return side == Edge::Left ? Vec3(size.x + edge, 0, 0) : Vec3(0, size.x + edge, 0);
  }

  void LetPullUp(HierarchicalScroll& scroll, UIRect& room) {
    pull_ = scroll;
    room_ = room;
    // The form was already fitted once without these two, as a common sheet, so it must be fitted
    // again.
    Fit(menu->Size());
  }

 protected:
  void Fit(Vec2 screen) override {
    bool isFromBelow = IsNarrow(screen);
    // Also needed on a wide screen, where it takes back what the phone's layout had set.
    if (pull_) FitPulled(screen, isFromBelow);
    auto& column = *panel->GetComponent<VerticalLayout>();
    // The lower corners of a sheet from below lie out of sight, also below a safe area.
    column.padding = {20, 8, 10, isFromBelow ? outOfSight + 16 : 16};
    if (isFromBelow && pull_) {
      // The area reaches from below the top row to 40 below the screen; the panel's own frame was
      // set by FitPulled.
      Frame().Fill({0, 0, topRowHeight, -outOfSight});
      return Place(*panel, {0, -160});
    }
    if (isFromBelow) {
      // The area is the limit up to which the panel may grow: the lower half of the screen, or all
      // below the top row if the picture may be covered. The panel hangs at its lower end and
      // keeps its height, which follows the content.
      Frame().SetAnchors({0, 0}, {1, coversPicture_ ? 1 : 0.5f});
      Frame().SetOffsetMin({0, -outOfSight});
      Frame().SetOffsetMax({0, coversPicture_ ? -topRowHeight : 0});
      panel->Frame().SetAnchors(Anchor::BottomLeft, Anchor::BottomRight);
      panel->Frame().SetPivot(Anchor::Bottom);
      panel->Frame().SetSizeDelta({0, panel->Frame().SizeDelta().y});
      return Place(*panel, {0, -160});
    }
    bool isLow = IsLow(screen), isLeft = side == Edge::Left;
    // A low screen has no height to spare, so the sheet runs from edge to edge. Otherwise it ends
    // above the thumbnails, and one at the right also begins below the top row.
    Frame().Fill({edge, edge, isLow || isLeft ? edge : topRowHeight, isLow ? edge : stripHeight});
    panel->Frame().Pin(isLeft ? Anchor::TopLeft : Anchor::TopRight,
                       {sidePanelWidth, panel->Frame().SizeDelta().y});
    Place(*panel, {isLeft ? -80 : 80, 0});
  }

 private:
  static constexpr float outOfSight = 40;

  // On a phone the panel has one height and stands, half of it below the screen, in a room that scrolls.
  void FitPulled(Vec2 screen, bool isFromBelow) {
    // With a screen 800 high, whole is 724 and the panel 764 high, 40 of it for the hidden
    // corners. The room is 800 - 76 - 400 = 324 higher than the area, so the panel at its lower
    // end begins 400 from the top, at half of the screen. Scrolling by 324 brings it up to the top
    // row.
    float whole = screen.y - topRowHeight;
    UIRect& frame = panel->Frame();
    pull_->SetEnabled(isFromBelow);
    pull_->parentScrollRect->SetEnabled(isFromBelow);
    room_->SetSizeDelta({0, isFromBelow ? whole - screen.y / 2 : 0});
    // After each fitting the sheet stands at half height again, however far it was pulled.
    room_->SetAnchoredPosition({0, 0});
    // On a phone the height is set below, so fitting to the content must be off or it would
    // replace that height.
    frame.FitContent(false, !isFromBelow);
    // Elsewhere the anchors come from the rest of Fit.
    if (!isFromBelow) return;
    frame.SetAnchors(Anchor::BottomLeft, Anchor::BottomRight);
    frame.SetPivot(Anchor::Bottom);
    frame.SetSizeDelta({0, whole + outOfSight});
  }

  bool coversPicture_ = false;
  Ref<HierarchicalScroll> pull_;
  Ref<UIRect> room_;
};

// On the area around a bar: what sheets leave free. The bar is as wide as its row if there is room. On a
// phone that is held sideways it would cover what is selected: there it lies between the round buttons.
class BarForm final : public FittingForm {
 public:
  Ref<UIPanel> bar;
  Ref<UIRect> row;
  float distance = 0;  // from where bars lie, towards the middle

  void OnComponentCreated() override {
    // The bar's width depends on its row, which changes when buttons come or go.
    row->Resized.Subscribe(*this, [this] { Fit(menu->Size()); });
    Own(Listen<SheetsChangedEvent>([this](auto&) { MakeRoom(); }));
    FittingForm::OnComponentCreated();
  }

 protected:
  void Fit(Vec2 screen) override {
    bool isLow = IsLow(screen);
    // On a low screen the bar shares its height with the round buttons, so at least 176 stays free
    // at both sides, even without a sheet.
    float least = isLow ? buttonsWidth : 0, margin = isLow ? gap : edge;
    float left = std::max(taken_.x, least), right = std::max(taken_.y, least);
    // The bar stands stripHeight above the area's end, so that much is subtracted: a sheet that
    // takes 300 lifts the area by 300 - 118 + 8 = 190, and the bar begins at 308, a gap of 8 above
    // the sheet. Without a sheet the result would be negative, hence the 0.
    Frame().Fill({left, right, 0, std::max(taken_.z - stripHeight + gap, 0.0f)});
    // On a screen 800 wide with 356 taken at the right, 800 - 356 - 32 = 412 remain. A row of 300
    // gets a bar of 312; a row of 500 gets 412 and scrolls.
    float widest = std::min(widestBar, screen.x - left - right - 2 * margin);
    bar->Frame().SetWidth(std::min(row->Size().x + 2 * barPadding, widest));
    // Heights count from below, so a low screen 360 high puts the bar at 360 - 72 - 4 = 284. It
    // hides upwards there, and downwards elsewhere.
    isLow ? PlaceBar(screen.y - barHeight - lowBarTop - distance, 60) : PlaceBar(stripHeight + distance, -60);
  }

 private:
  static constexpr float gap = 8, buttonsWidth = 176;

  void PlaceBar(float height, float toHidden) {
    // Fit runs at each step of the gliding, mostly with the same height. Setting the position each
    // time would cut short a panel that is just being shown or hidden.
    if (bar->showData.position.y == height) return;
    bar->showData.position = {0, height};
    bar->hideData.position = {0, height + toHidden};
    bar->Frame().SetAnchoredPosition((bar->IsShow() ? bar->showData : bar->hideData).position);
  }

  void MakeRoom() {
    Vec3 taken(0);
    // The largest value for each side, not the sum: two sheets at the same side lie over each
    // other.
    for (auto* sheet : GetApp().FindComponents<SheetForm>()) taken = glm::max(taken, sheet->Taken());
    // Compared with the target, as taken_ is on its way while the tween runs, and a repeated event
    // would start the movement over.
    if (taken == target_) return;
    target_ = taken;
    move_->Kill();
    // Starts from where the bar is now, so a sheet that closes while the bar still makes room
    // causes no jump.
    move_ = Tween::Between(*this, taken_, taken, 0.25f, [this](Vec3 now) {
      taken_ = now;
      Fit(menu->Size());
    });
  }

  Vec3 taken_{0}, target_{0};
  PerLife<Tween> move_;
};

constexpr float narrowestButton = 56;  // so narrow that the longest bar still fits a wide screen

void AddBarFace(SceneObject& object, Icon icon, const std::string& text) {
  auto& column = object.AddComponent<VerticalLayout>();
  column.alignment = Anchor::Center;
  column.expandWidth = false;
  column.spacing = 3;
  AddIcon(object, icon, 24);
  Label& label = AddLabel(object, text, TextLook::Small);
  label.size = 12;
  label.wraps = false;
  label.alignment = TextAlignment::Center;
  // A label 70 wide gives a button of 76, one of 40 the least width of 56. The height is what the
  // padding leaves of the bar, 72 - 12 = 60.
  object.GetComponent<UIRect>()->Prefer(
      {std::max(label.PreferredSize().x + 6, narrowestButton), barHeight - 2 * barPadding});
}

}  // namespace

RoundedRect& AddSurface(SceneObject& object, Color color, float radius) {
  auto& surface = object.AddComponent<RoundedRect>();
  surface.color = color;
  surface.radius = radius;
  return surface;
}

Sheet AddSheet(SceneObject& menu, const std::string& name, const std::string& title, Edge side) {
  SceneObject& area = AddElement(menu, name + "Area").Owner();
  VerticalLayout& column = AddPanel(area, name);
  column.spacing = 6;
  // As high as the content, but no higher than the area, whose size SheetForm sets; beyond that
  // the list scrolls.
  column.Frame().FitContent(false, true).StayInParent(0);
  Sheet sheet;
  sheet.panel = column.Owner().AddComponent<UIPanel>();

  HorizontalLayout& head = AddRow(column, "Head");
  head.padding = {0, 4, 0, 0};
  head.Frame().Prefer({-1, -1});
  head.GetComponent<LayoutElement>()->minHeight = CurrentTheme().controlHeight;  // however long the list is
  sheet.title = AddLabel(head, title, TextLook::Heading);
  sheet.title->size = 18;
  sheet.title->overflow = TextOverflow::Ellipsis;
  sheet.title->wraps = false;
  sheet.title->Frame().Grow();
  sheet.closeButton = AddIconButton(head, Icon::Close);
  ScrollView& scroll = AddScrollView(column, "Content");
  scroll.Owner().AddComponent<GrowingScroll>();
  AddScrollEdges(scroll, CurrentTheme().panel);
  sheet.content = scroll.content->GetComponent<VerticalLayout>();
  sheet.content->padding = {0, 12, 4, 4};  // the bar's room lies at the right

  // Added last, as its first fitting needs the panel and the panel's layout. The fields are set in
  // the function because that fitting runs during creation.
  area.AddComponent<SheetForm>([&](SheetForm& form) {
    form.menu = menu.GetComponent<UIRect>();
    form.side = side;
    form.panel = sheet.panel;
  });
  return sheet;
}

// Finds the form on the panel's parent. LetPullUp puts a room in between, so this must be called
// before it if a sheet needs both.
void LetCoverPicture(const Sheet& sheet) {
  sheet.panel->Owner().Parent()->GetComponent<SheetForm>()->CoverPicture();
}

HierarchicalScroll& LetPullUp(const Sheet& sheet) {
  SceneObject& area = *sheet.panel->Owner().Parent();
  ScrollView& list = *sheet.content->Owner().GetComponentInParent<ScrollView>();
  // The panel gets a fixed height on a phone, so the list must fill what the head leaves.
  list.Frame().Grow(0, 1);
  UIRect& room = AddElement(area, "Room").Fill();
  room.SetPivot(Anchor::Top);
  // From here on the panel moves with the room that the outer view scrolls; the area was looked up
  // before, while it was still the parent.
  sheet.panel->Owner().SetParent(&room.Owner(), false);
  auto& outer = area.AddComponent<ScrollView>();
  outer.horizontal = false;
  outer.content = room;
  auto& scroll = area.AddComponent<HierarchicalScroll>([&](HierarchicalScroll& made) {
    made.parentScrollRect = outer;
    made.childScrollRect = list;
  });
  area.GetComponent<SheetForm>()->LetPullUp(scroll, room);
  return scroll;
}

HorizontalLayout& AddScrollingRow(SceneObject& view, float spacing) {
  view.AddComponent<ClipArea>();
  view.AddComponent<Image>().color = Color::Clear;  // a finger between two buttons scrolls, too
  auto& scroll = view.AddComponent<ScrollView>();
  scroll.vertical = false;
  HorizontalLayout& row = AddRow(view, "Row");
  row.spacing = spacing;
  // Stretched over the view's height and held at its left side, so the row grows to the right with
  // its content and begins with its first element in sight.
  row.Frame().SetAnchors(Anchor::BottomLeft, Anchor::TopLeft);
  row.Frame().SetPivot(Anchor::Left);
  row.Frame().SetSizeDelta({0, 0});
  row.Frame().SetAnchoredPosition({0, 0});
  row.Frame().FitContent(true, false);
  scroll.content = row.Frame();
  return row;
}

Bar AddBar(SceneObject& menu, const std::string& name, float distance) {
  const Theme& theme = CurrentTheme();
  SceneObject& area = AddElement(menu, name + "Area").Fill().Owner();
  // The width is only a start: BarForm sets the real one from the row and the screen.
  SceneObject& object = AddElement(area, name).Pin(Anchor::Bottom, {widestBar, barHeight}).Owner();
  AddSurface(object, theme.panel, theme.panelRadius).shadow = theme.shadowBlur;
  Bar bar;
  bar.panel = object.AddComponent<UIPanel>();

  SceneObject& view = AddElement(object, "View").Fill(barPadding).Owner();  // inside the round corners
  HorizontalLayout& row = AddScrollingRow(view, 0);
  AddScrollEdges(*view.GetComponent<ScrollView>(), theme.panel);
  bar.row = row;

  area.AddComponent<BarForm>([&](BarForm& form) {
    form.menu = menu.GetComponent<UIRect>();
    form.bar = bar.panel;
    form.row = row.Frame();
    form.distance = distance;
  });
  return bar;
}

Button& AddBarButton(const Bar& bar, Icon icon, const std::string& label) {
  SceneObject& object = AddElement(*bar.row, label).Owner();
  // The radius is smaller by the padding, so the button's corners run parallel to those of the
  // bar.
  AddSurface(object, CurrentTheme().panel, CurrentTheme().panelRadius - barPadding);
  auto& button = object.AddComponent<Button>();
  AddBarFace(object, icon, label);
  return button;
}

Toggle& AddBarToggle(const Bar& bar, Icon icon, const std::string& label) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(*bar.row, label).Owner();
  AddSurface(object, theme.panel, theme.panelRadius - barPadding);
  auto& toggle = object.AddComponent<Toggle>();
  SceneObject& mark = AddElement(object, "On").Fill().Owner();
  // The column would otherwise give the mark a place of its own above the icon. It is added before
  // the face, so that icon and label lie over it, and it lets touches through to the toggle.
  mark.AddComponent<LayoutElement>().ignoreLayout = true;
  AddSurface(mark, theme.accent.WithAlpha(0.14f), theme.panelRadius - barPadding).catchesTouches = false;
  mark.SetActive(false);
  toggle.mark = mark.GetComponent<UIRect>();
  AddBarFace(object, icon, label);
  return toggle;
}

Button& AddLargeButton(Parent parent, Icon icon) {
  constexpr float size = 64;
  Button& button = AddRoundButton(parent.object, icon, size);
  button.Frame().Pin(Anchor::BottomRight, Vec2(size));
  button.GetComponent<RoundedRect>()->color = CurrentTheme().accent;
  // Takes the last image in the button as its symbol, so this depends on the order in which
  // AddRoundButton builds its parts.
  Image& symbol = *button.Owner().GetComponentsInChildren<Image>(true).back();
  symbol.color = CurrentTheme().onAccent;
  symbol.Frame().SetSize(Vec2(30));
  return button;
}

Button& AddSheetButton(Parent parent, Icon icon, const std::string& label) {
  Button& button = AddButton(parent, label, ButtonLook::Plain, icon);
  auto& row = *button.GetComponent<HorizontalLayout>();
  row.alignment = Anchor::Left;
  row.padding = {8, 8, 0, 0};
  row.spacing = 14;
  for (Graphic* part : button.Owner().GetComponentsInChildren<Graphic>(true)) {
    // Colours icon and label alike, but not the button's own surface, which is among the parts
    // found.
    if (part != button.GetComponent<Graphic>()) part->color = CurrentTheme().text;
  }
  return button;
}

Dialog AddDialog(SceneObject& menu, const std::string& name, const std::string& title) {
  Dialog dialog;
  Image& veil = AddVeil(menu);
  veil.Owner().SetName(name + "Veil");
  dialog.veil = veil.Owner().AddComponent<UIPanel>();
  // Made after the veil, so that it lies above it.
  VerticalLayout& panel = AddPanel(menu, name);
  panel.Frame().Pin(Anchor::Center, {sidePanelWidth, 0}).FitContent(false, true);
  dialog.panel = panel.Owner().AddComponent<UIPanel>();
  dialog.panel->hideData.position = {0, -24};
  AddLabel(panel, title, TextLook::Title);
  dialog.content = panel;
  return dialog;
}

}  // namespace Mokura::Editor
