// How the strip of scenes looks in the editor.
#include "editor/scenes/SceneListEditing.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/FloatingControls.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura::Editor {

namespace {

Button& AddCornerButton(SceneObject& parent, Icon icon, Vec2 corner) {
  constexpr float size = 28;
  Button& button = AddRoundButton(parent, icon, size);
  // The offset points from the corner towards the middle: a corner of (1, 1) gives (-0.5, -0.5) *
  // 6 = (-3, -3), and (0, 0) gives (3, 3).
  button.Frame().Pin(corner, Vec2(size), (Vec2(0.5f) - corner) * 6.0f);
  // The last image found is taken for the icon, so this relies on the order in which
  // AddRoundButton builds its parts, and on there being at least one image.
  button.Owner().GetComponentsInChildren<Image>(true).back()->Frame().SetSize(Vec2(16));
  return button;
}

void AddControls(Viewer::SceneButton& button) {
  SceneObject& card = button.containerRT->Owner();
  button.contextButton = AddCornerButton(card, Icon::More, Anchor::TopRight);
  // This one hangs from the edit mark and not from the card, so it comes and goes with the mark.
  button.duplicateSceneButton =
      AddCornerButton(button.currentEditMark->Owner(), Icon::Copy, Anchor::BottomRight);
  button.duplicateObjectHereButton = AddCornerButton(card, Icon::Download, Anchor::BottomLeft);
}

// The last card of the row.
Button& AddNewSceneCard(SceneObject& row) {
  constexpr float size = 80;
  const Theme& theme = CurrentTheme();
  auto& card =
      AddElement(row, "NewScene").Pin(Anchor::Center, Vec2(size)).Owner().AddComponent<RoundedRect>();
  card.color = theme.panel;
  // Only the card's copy of the theme colour becomes translucent; the theme itself is const.
  card.color.a = 0.85f;
  card.radius = Viewer::thumbnailRadius;
  Image& icon = AddIcon(card, Icon::Plus);
  // Raised by 8 to make room for the label: in a card 80 high, the icon is centred at 48 and spans
  // 36 to 60.
  icon.Frame().Pin(Anchor::Center, Vec2(24), {0, 8});
  Label& label = AddLabel(card, "New scene", TextLook::Small);
  label.Frame().Dock(Edge::Bottom, 20, {0, 0, 0, 10});
  label.alignment = TextAlignment::Center;
  return card.Owner().AddComponent<Button>();
}

}  // namespace

Viewer::SceneScrollRect& AddSceneStrip(SceneObject& parent) {
  auto& strip = Viewer::AddSceneStrip(parent, Viewer::StripKind::Editor);
  // The controls are put on the template, so that buttons made from it have them too.
  AddControls(*strip.sceneButtonTemplate);
  auto& editing = strip.Owner().AddComponent<SceneListEditing>();
  editing.strip = strip;
  editing.addSceneButton = AddNewSceneCard(strip.content->Owner());
  editing.sceneContextMenu = AddSceneContextMenu(parent);  // above all that lies there
  return strip;
}

}  // namespace Mokura::Editor
