/*
 * Builds a pop-up menu and runs it. AddSceneContextMenu makes the panel and one inactive entry
 * that serves as a template; CreateButton copies that entry for each choice, and Show then opens
 * the panel at a point. Hide destroys the copies, so a caller adds its entries anew before each
 * Show. A click travels from the Button through ContextButton, which drops it while disabled, to
 * the action given to CreateButton.
 */
#include "editor/scenes/SceneContextMenu.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/menus/BackKey.h"

namespace Mokura::Editor {

void ContextButton::SetEnable(bool value) {
  enabled = value;
  // A disabled entry stays in its place and is merely drawn at a quarter of full opacity; the
  // clicks are held back in OnFirstFrame.
  LabelButton->color.a = value ? 1 : 0.25f;
}

void ContextButton::OnFirstFrame() {
  GetComponent<Button>()->Clicked.Subscribe(*this, [this] {
    // Tested at the click and not at the subscription, so SetEnable works at any time.
    if (enabled) OnClick.Raise();
  });
}

ContextButton& SceneContextMenu::CreateButton(const std::string& label, bool enabled,
                                              std::function<void()> onClick) {
  ContextButton& button = Instantiate(*templateButton, &Owner());
  // The template is inactive, so its copy has to be switched on.
  button.Owner().SetActive(true);
  button.LabelButton->text = label;
  if (onClick) button.OnClick.Subscribe(*this, std::move(onClick));
  button.SetEnable(enabled);
  contextButtons.emplace_back(button);
  return button;
}

void SceneContextMenu::Show(Vec3 position) {
  constexpr float margin = 8;
  Owner().SetActive(true);
  backKey_ = CloseByBackKey(GetApp(), [this] { Hide(); });
  Owner().MoveToFront();
  Owner().SetPosition({position.x, position.y, Owner().Position().z});
  // The layout must be computed now: the clamping below needs the size that the new entries give
  // the panel.
  Frame().Rebuild();
  // All of it on the screen.
  Rect area = Frame().ScreenArea(), screen = Frame().FindCanvas()->Root().Frame().ScreenArea();
  // With a screen from 0 to 1000, a margin of 8 and a menu 200 wide, the left edge may lie between
  // 8 and 792; opened at 900 it shifts by -108. For a menu larger than the screen, `most` falls
  // back to `least`, which keeps the lower left corner visible.
  Vec2 least = screen.Min() + margin, most = glm::max(screen.Max() - margin - area.Size(), least);
  Vec2 shift = glm::clamp(area.Min(), least, most) - area.Min();
  Owner().SetPosition(Owner().Position() + Vec3(shift, 0));
}

void SceneContextMenu::Hide() {
  for (auto& button : contextButtons) {
    if (button) Destroy(button->Owner());
  }
  contextButtons.clear();
  backKey_->End();
  Owner().SetActive(false);
}

void SceneContextMenu::OnUpdate() {
  auto& touches = GetApp().Service<Input>().Touches();
  bool isElsewhere = std::any_of(touches.begin(), touches.end(), [this](const Touch& touch) {
    // A touch on no element at all counts as elsewhere too. Touches on the menu itself must not
    // close it here, or the entry would be gone before its click.
    return touch.phase == TouchPhase::Began && !(touch.element && touch.element->IsChildOf(Owner()));
  });
  if (isElsewhere) Hide();
}

SceneContextMenu& AddSceneContextMenu(SceneObject& parent) {
  VerticalLayout& panel = AddPanel(parent, "SceneContextMenu");
  panel.padding = {6, 6};
  panel.spacing = 0;
  // Show sets the position of the pivot, so the menu extends up and to the right from the given
  // point.
  panel.Frame().SetPivot(Anchor::BottomLeft);
  panel.Frame().FitContent(true, true);
  panel.Owner().AddComponent<Canvas>().order = 5;  // above the panels of other menus
  auto& menu = panel.Owner().AddComponent<SceneContextMenu>();
  Button& button = AddButton(panel, "", ButtonLook::Plain);
  button.Owner().SetActive(false);
  auto& entry = button.Owner().AddComponent<ContextButton>();
  entry.LabelButton = button.Owner().GetComponentInChildren<Label>(true);
  entry.LabelButton->color = CurrentTheme().text;
  entry.LabelButton->alignment = TextAlignment::Left;
  button.GetComponent<HorizontalLayout>()->alignment = Anchor::Left;
  menu.templateButton = entry;
  menu.Owner().SetActive(false);
  return menu;
}

}  // namespace Mokura::Editor
