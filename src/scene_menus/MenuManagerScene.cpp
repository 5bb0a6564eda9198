/*
 * Builds the bar with its three buttons, two confirmation panels and a full-screen fader, then a
 * MenuManager that is handed references to them. Bar and panels sit on a canvas of order 10 and
 * the fader on one of order 20, so the fade covers the bar too. The manager comes after the
 * elements because its set-up needs them finished, and two buttons are connected last because they
 * need the manager as receiver.
 */
#include "scene_menus/MenuManagerScene.h"

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "scene_menus/MenuManager.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::SceneMenus {

namespace {

constexpr float barHeight = 64;

Button& AddBarButton(Parent row, Icon icon, const std::string& text) {
  Button& button = AddButton(row, "", ButtonLook::Plain);
  // Label and layout that come with a button go, because icon and text are placed by hand here,
  // one above the other.
  Destroy(button.Owner().GetComponentInChildren<Label>(true)->Owner());
  Destroy(*button.GetComponent<HorizontalLayout>());
  button.Owner().SetName(text);
  button.Frame().Prefer({0, barHeight}).Grow();
  // The middle of a bar 64 high is at 32, so an icon of 24 raised by 9 spans 29 to 53 and leaves
  // the bottom to the text.
  AddIcon(button, icon, 24).Frame().Pin(Anchor::Center, Vec2(24), {0, 9});
  Label& label = AddLabel(button, text, TextLook::Small);
  label.Frame().Dock(Edge::Bottom, 18, {0, 0, 0, 8});
  label.alignment = TextAlignment::Center;
  return button;
}

}  // namespace

void BuildMenuManagerScene(AppScene& scene) {
  const Theme& theme = CurrentTheme();
  // Above the menus, whose canvases are added to the scene later.
  Canvas& canvas = AddCanvas(scene.CreateObject("MenuCanvas"), 10);
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  auto& bar =
      AddElement(safeArea, "MainMenuBar").Dock(Edge::Bottom, barHeight).Owner().AddComponent<RoundedRect>();
  bar.color = theme.panel;
  bar.radius = 0;
  bar.shadow = theme.shadowBlur;
  auto& row = bar.Owner().AddComponent<HorizontalLayout>();
  Button& profile = AddBarButton(row, Icon::User, "Profile");
  Button& create = AddBarButton(row, Icon::Plus, "Create");
  Button& explore = AddBarButton(row, Icon::Search, "Explore");

  Confirmation& notice = AddConfirmation(safeArea, {"OK"});
  notice.Buttons[0]->OnClick.Add(notice, "HidePanel");
  Confirmation& question = AddConfirmation(safeArea, {"No", "Yes"});

  Canvas& cover = AddCanvas(scene.CreateObject("FadeCanvas"), 20);
  auto& fader = AddElement(cover, "ScreenFader").Fill().Owner().AddComponent<Image>();
  fader.color = theme.background;
  Image& mok = AddIcon(cover, Icon::Cube, 64);
  mok.color = theme.accent;

  auto& menus = scene.CreateObject("MenuManager").AddComponent<MenuManager>([&](MenuManager& manager) {
    // An index into Buttons follows this order: 0 is profile, 1 is explore.
    manager.Buttons = {profile, explore};
    manager.CreateButton = create;
    manager.SelectedColor = theme.accent;
    manager.NormalColor = theme.quietText;
    manager.NotifPanel = notice;
    manager.Popup = question;
    manager.ScreenFader = fader;
    manager.Mok = mok;
    manager.MainMenuBar = bar.Owner();
  });
  // The method is given as text, so renaming OpenAdditiveScene breaks both buttons without the
  // compiler noticing.
  profile.OnClick.Add(menus, "OpenAdditiveScene", std::string("MenuProfile"));
  explore.OnClick.Add(menus, "OpenAdditiveScene", std::string("ExplorePage"));
}

}  // namespace Mokura::SceneMenus
