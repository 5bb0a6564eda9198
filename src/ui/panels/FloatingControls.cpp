/*
 * Builds the rounded, shadowed controls that float over the scene, taking their colours from the
 * current theme, and the sheets that slide in among them. A sheet consists of an area that fills
 * the parent and a panel inside it. A form on the area works out the panel's shown and hidden
 * places from the sizes of both, and UIPanel does the moving between them.
 */
#include "ui/panels/FloatingControls.h"

#include <algorithm>

#include "ui/screen/ScreenShape.h"

namespace Mokura {

namespace {

// The button must already carry a RoundedRect, as the result of GetComponent is used unchecked.
Button& MakeFloat(Button& button, float radius) {
  const Theme& theme = CurrentTheme();
  auto& surface = *button.GetComponent<RoundedRect>();
  surface.color = theme.panel;
  surface.radius = radius;
  surface.shadow = theme.shadowBlur * 0.6f;
  button.colors.disabledAlpha = 0.5f;
  return button;
}

}  // namespace

Button& AddRoundButton(SceneObject& parent, Icon icon, float size) {
  // A radius of half the size makes a square button a circle.
  Button& button = MakeFloat(AddIconButton(parent, icon), size / 2);
  button.Frame().SetSize(Vec2(size));
  // The minimum width keeps a crowded row from squeezing the circle into an oval.
  button.Frame().Prefer(Vec2(size)).GetComponent<LayoutElement>()->minWidth = size;
  return button;
}

// Blue while it is on, unless its icon says nothing then.
Toggle& AddRoundToggle(SceneObject& parent, Icon icon, Icon iconWhileOn, float size) {
  SceneObject& object = AddElement(parent, "Toggle").Owner();
  auto& surface = object.AddComponent<RoundedRect>();
  surface.color = CurrentTheme().panel;
  surface.radius = size / 2;
  surface.shadow = CurrentTheme().shadowBlur * 0.6f;
  auto& toggle = object.AddComponent<Toggle>();
  toggle.colors.disabledAlpha = 0.5f;
  toggle.Frame().SetSize(Vec2(size));
  toggle.Frame().Prefer(Vec2(size));
  AddIcon(object, icon);
  // Without a second icon the toggle gets no mark, so it looks the same on and off.
  if (iconWhileOn == Icon::None) return toggle;
  auto& cover = AddElement(object, "On").Fill().Owner().AddComponent<RoundedRect>();
  cover.color = CurrentTheme().accent;
  cover.radius = size / 2;
  // The cover lies over the toggle and must let touches through to it.
  cover.catchesTouches = false;
  AddIcon(cover, iconWhileOn).color = CurrentTheme().onAccent;
  toggle.mark = cover.Frame();
  // Hidden to begin with, to match a toggle that is off.
  toggle.mark->Owner().SetActive(false);
  return toggle;
}

Button& AddPillButton(SceneObject& parent, Icon icon, const std::string& text) {
  constexpr float height = 40;
  Button& button = MakeFloat(AddButton(parent, text, ButtonLook::Plain, icon), height / 2);
  button.Frame().SetSize({0, height});
  // The width comes from the content, so the 0 set above is only a starting value. The height
  // stays fixed at 40, which the radius of 20 relies on for round ends.
  button.Frame().Prefer({-1, height}).FitContent(true, false);
  button.GetComponent<HorizontalLayout>()->padding = {14, 18, 0, 0};
  return button;
}

FloatingNote AddFloatingNote(SceneObject& parent, const std::string& text, TextLook look) {
  HorizontalLayout& note = AddRow(parent, "Note");
  note.padding = look == TextLook::Small ? Insets{14, 6} : Insets{16, 8};

  auto& ground = note.Owner().AddComponent<RoundedRect>();
  ground.color = CurrentTheme().veil.WithAlpha(0.62f);
  ground.radius = look == TextLook::Small ? 14 : 18;
  ground.catchesTouches = false;
  Label& label = AddLabel(note, text, look);
  label.color = Color::White;
  label.alignment = TextAlignment::Center;
  return {note.Frame(), label};
}

namespace {

// Places a sheet anew whenever the area around it gets another size.
class FloatingSheetForm final : public UIComponent {
 public:
  Wired<UIPanel> panel{"panel"};
  bool isInMiddle = false;

  void OnComponentCreated() override {
    // Both sizes matter: the area decides which form the sheet takes, and the panel's own height,
    // which follows its content, decides how far down it may start.
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    panel->Frame().Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  static constexpr float width = 340, besideButtons = 76, edge = 12;

  // Below what stands at the middle of the upper edge if it reaches there, as far as there is room.
  float Top() const {
    constexpr float middle = 100, upperRow = 68;
    Vec2 screen = Frame().Size();
    // The height left when the sheet keeps its distance from the lower edge. In an area 600 high,
    // a sheet of 500 leaves 88 and starts at 68, one of 560 leaves 28 and starts there, and one of
    // 700 leaves less than nothing and starts at 12.
    float room = screen.y - panel->Frame().Size().y - edge;
    // Half the area, less the 100 kept for what stands in the middle, has to exceed 340 + 76 =
    // 416. That is so in areas wider than 1032.
    bool isBeside = screen.x / 2 - middle > width + besideButtons;
    return isBeside ? edge : std::clamp(room, edge, upperRow);
  }

  void Fit() {
    constexpr float outOfSight = 24;
    auto& sheet = *panel->GetComponent<VerticalLayout>();
    bool isFromBelow = IsNarrow(Frame().Size());
    // A sheet from below hangs 24 past the lower edge of the area. Its padding grows by the same
    // 24, so 16 remain visible under the content.
    sheet.padding = {20, 10, 10, isFromBelow ? outOfSight + 16 : 16};
    // Positions count upwards, so a negative y lies lower: below the edge on narrow screens, down
    // from the top right corner otherwise.
    Vec2 place = isFromBelow ? Vec2(0, -outOfSight) : isInMiddle ? Vec2(0) : Vec2(-besideButtons, -Top());
    if (isFromBelow) {
      panel->Frame().SetAnchors(Anchor::BottomLeft, Anchor::BottomRight);
      panel->Frame().SetPivot(Anchor::Bottom);
      // With the anchors at both lower corners, a width delta of 0 means exactly as wide as the
      // area. The height is passed back unchanged because it follows the content.
      panel->Frame().SetSizeDelta({0, panel->Frame().SizeDelta().y});
    } else {
      panel->Frame().Pin(isInMiddle ? Anchor::Center : Anchor::TopRight,
                         {isInMiddle ? 560 : width, panel->Frame().SizeDelta().y});
    }
    panel->SetShowPosition(place);
    // The hidden place is only a short way off, since the panel fades out as well. It has to
    // differ from the shown one, or UIPanel would not slide at all.
    panel->SetHidePosition(place + (isFromBelow ? Vec2(0, -160) : isInMiddle ? Vec2(0, -40) : Vec2(60, 0)));
    // The setters above only store the places, so the panel is put by hand where its present state
    // wants it.
    panel->Frame().SetAnchoredPosition(panel->IsShow() ? panel->showData.position : panel->hideData.position);
  }
};

}  // namespace

FloatingSheet AddFloatingSheet(SceneObject& parent, const char* name, const char* title, bool isInMiddle) {
  SceneObject& area = AddElement(parent, name).Fill().Owner();
  VerticalLayout& sheet = AddPanel(area, "Sheet");
  sheet.Frame().FitContent(false, true);
  auto& panel = sheet.Owner().AddComponent<UIPanel>();
  // The form sits on the area and not on the sheet, so that its own frame gives the room there is.
  auto& form = area.AddComponent<FloatingSheetForm>();
  form.panel = panel;
  form.isInMiddle = isInMiddle;

  HorizontalLayout& head = AddRow(sheet, "Head");
  AddLabel(head, title, TextLook::Heading).Frame().Grow();
  Button& close = AddIconButton(head, Icon::Close);
  // Lets the back key press the close button while the sheet is shown.
  panel.wayOut = close;
  VerticalLayout& content = AddColumn(sheet, "Content");
  content.padding.right = 8;
  content.spacing = CurrentTheme().spacing;
  return {panel, close, content};
}

}  // namespace Mokura
