/*
 * Shows a menu above the canvas. Show lays a clear blocker over everything to take the clicks
 * beside the menu, puts a sheet on it, fills that with AddEntries and only then calls Place, which
 * needs the content to know the size. AddEntries calls itself for submenus, whose entries stand
 * indented below their own. The menu component sits on the blocker, so Hide removes all of it at
 * once, be it after a click or because OnUpdate finds the parent gone or inactive.
 */
#include "interaction_editor/widgets/ContextMenu.h"

#include <algorithm>

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::InteractionEditor {

namespace {

constexpr int menuOrder = 29000;  // above everything but open lists
constexpr float gap = 10, tipSize = 14, edge = 8;

CMButtonController& AddEntry(SceneObject& parent) {
  SceneObject& column = AddColumn(parent, "Entry").Owner();
  Button& button = AddButton(column, "", ButtonLook::Plain);
  auto& row = *button.GetComponent<HorizontalLayout>();
  row.alignment = Anchor::Left;
  return column.AddComponent<CMButtonController>([&](CMButtonController& entry) {
    entry.Text = *button.Owner().GetComponentInChildren<Label>(true);
    entry.Icon = AddIcon(button, Icon::None);
    // The icon is added after the text, so it is moved to the front of the row.
    entry.Icon->Owner().SetSiblingIndex(0);
    entry.ButtonGraphic = *button.GetComponent<RoundedRect>();
    VerticalLayout& further = AddColumn(column, "Submenu");
    further.padding = {18, 0, 0, 0};
    entry.SubMenuParent = further.Owner();
  });
}

}  // namespace

void CMButtonController::SetText(const std::string& text, Color color) {
  Text->text = text;
  Text->color = color;
}

void CMButtonController::SetIcon(SpritePtr sprite) {
  // Tested before the move, which leaves sprite empty.
  Icon->Owner().SetActive(sprite != nullptr);
  Icon->sprite = std::move(sprite);
}

ContextMenu& ContextMenu::Show(const std::vector<ContextMenuButton>& buttons,
                               const ContextMenuPreferences& preferences) {
  UIRect& blocker = AddElement(preferences.Parent->FindCanvas()->Root(), "Context Menu").Fill();
  blocker.Owner().AddComponent<LayoutElement>().ignoreLayout = true;
  blocker.Owner().AddComponent<Canvas>().order = menuOrder;
  blocker.Owner().AddComponent<Image>().color = Color::Clear;
  auto& menu = blocker.Owner().AddComponent<ContextMenu>();
  menu.preferences_ = preferences;
  blocker.Owner().AddComponent<Button>().Clicked.Subscribe(menu, [&menu] { menu.Hide(); });

  VerticalLayout& sheet = AddPanel(blocker, "Sheet");
  sheet.GetComponent<RoundedRect>()->color = preferences.BackgroundColor;
  sheet.padding = {6, 6, 6 + preferences.TopOffset, 6 + preferences.BottomOffset};
  sheet.spacing = 0;
  // Place relies on this pivot, as it positions the sheet by its top right corner.
  sheet.Frame().SetPivot(Anchor::TopRight);
  sheet.Frame().FitContent(true, true);
  if (preferences.TopImageSprite) AddPicture(sheet, preferences.TopImageSprite);
  menu.AddEntries(sheet.Owner(), buttons);
  menu.Place(sheet.Frame());
  return menu;
}

void ContextMenu::AddEntries(SceneObject& parent, const std::vector<ContextMenuButton>& buttons) {
  for (const ContextMenuButton& button : buttons) {
    CMButtonController& entry = AddEntry(parent);
    entry.SetText(button.Text, button.TextColor);
    entry.SetIcon(button.Icon);
    entry.SetIconColor(button.IconColor);
    entry.SetColor(button.Color);
    entry.ButtonGraphic->GetComponent<Button>()->Clicked.Subscribe(*this, [this, act = button.OnClick] {
      Hide();
      if (act) act();
    });
    AddEntries(*entry.SubMenuParent, button.submenuButtons);
    entry.SubMenuParent->SetActive(!button.submenuButtons.empty());
  }
}

// Its right edge is that of the parent, unless the boundary is in the way.
void ContextMenu::Place(UIRect& sheet) const {
  const SceneObject& around = Owner();
  auto within = [&](const UIRect& rect) {
    auto corners = rect.WorldCorners();
    return std::pair(Vec2(around.ToLocal(corners[0])), Vec2(around.ToLocal(corners[2])));
  };
  sheet.Rebuild();
  const Vec2 size = sheet.Size();
  auto [parentMin, parentMax] = within(*preferences_.Parent);
  auto [min, max] = within(preferences_.Boundary ? *preferences_.Boundary : Frame());
  // For a sheet larger than the boundary, most would fall below least. The maximum makes them
  // equal, so the clamp keeps a valid range and the sheet starts at the lower or left edge.
  Vec2 least = min + edge, most = glm::max(max - edge - size, least);
  // The lower left corner. For a parent from (300, 500) to (340, 540) and a sheet of 200 by 120 it
  // is (140, 370) before clamping: the right edges meet at 340 and the sheet's top is at 490.
  Vec2 corner = glm::clamp(Vec2(parentMax.x - size.x, parentMin.y - gap - size.y), least, most);
  sheet.SetAnchoredPosition(corner + size - Frame().Area().Center());
  // No triangle when the clamp has pushed the sheet up to the parent. With the boundary's bottom
  // at 0, the parent's at 100 and a height of 120, corner.y rises from -30 to 8, and 8 + 120 + 7
  // is more than 100.
  if (!preferences_.TriangleVisible || corner.y + size.y + tipSize / 2 > parentMin.y) return;

  const float inset = CurrentTheme().panelRadius + tipSize / 2;
  const float tipX = std::clamp((parentMin.x + parentMax.x) / 2, corner.x + inset, corner.x + size.x - inset);
  auto& tip = AddElement(Owner(), "Triangle").Owner().AddComponent<Image>();
  tip.color = preferences_.BackgroundColor;
  tip.catchesTouches = false;
  // Behind the sheet, so that only the upper half of the turned square shows. It reaches about 9.9
  // above the sheet, just within the gap of 10.
  tip.Owner().SetSiblingIndex(0);
  tip.Owner().SetLocalRotation(AngleAxis(45, Forward));
  tip.Frame().Pin(Anchor::Center, Vec2(tipSize), Vec2(tipX, corner.y + size.y) - Frame().Area().Center());
}

void ContextMenu::OnUpdate() {
  if (!preferences_.Parent || !preferences_.Parent->Owner().IsActive()) Hide();
}

void ContextMenu::Hide() { Destroy(Owner()); }

}  // namespace Mokura::InteractionEditor
