// How the information panel looks.
#include "engine/ui/Widgets.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/GrowingScroll.h"
#include "viewer/menus/FloatingControls.h"
#include "viewer/menus/ObjectInformationMenuController.h"

namespace Mokura::Viewer {

namespace {

constexpr float bottomMargin = 124;  // for the strip of scenes
constexpr float topMargin = 76, sideMargin = 16, widest = 440;

Button& AddStep(SceneObject& row, Icon icon) {
  Button& button = AddIconButton(row, icon, ButtonLook::Quiet);
  button.Frame().Prefer({44, 40});
  return button;
}

void AddFullForm(ObjectInformationMenuController& menu) {
  VerticalLayout& sheet = AddPanel(*menu.mainContent, "Full");
  sheet.padding = {20, 14, 14, 14};
  sheet.spacing = 8;
  sheet.Frame().Pin(Anchor::Bottom, {widest, 0}).FitContent(true, true).StayInParent(0).Prefer({widest, -1});
  menu.maximizeContent = sheet.Owner();

  ScrollView& scroll = AddScrollView(sheet, "Description");
  scroll.Owner().AddComponent<GrowingScroll>();
  scroll.content->GetComponent<VerticalLayout>()->padding.right = 12;  // for the bar
  menu.informationText = AddLabel(*scroll.content, "");
  HorizontalLayout& row = AddRow(sheet);
  menu.previousButton = AddStep(row.Owner(), Icon::ChevronLeft);
  menu.indexText = AddLabel(row, "", TextLook::Small);
  menu.indexText->alignment = TextAlignment::Center;
  menu.indexText->Frame().Prefer({44, -1});
  menu.nextButton = AddStep(row.Owner(), Icon::ChevronRight);
  AddSpace(row);
  menu.hideButton = AddStep(row.Owner(), Icon::ChevronDown);
}

void AddSmallForm(ObjectInformationMenuController& menu) {
  HorizontalLayout& row = AddRow(*menu.mainContent, "Minimised");
  row.spacing = 12;
  row.Frame().Pin(Anchor::Bottom, {0, 48}).FitContent(true, false);
  menu.minimizeContent = row.Owner();
  menu.minPrevButton = AddRoundButton(row.Owner(), Icon::ChevronLeft);
  menu.showButton = AddRoundButton(row.Owner(), Icon::ChevronUp);
  menu.minNextButton = AddRoundButton(row.Owner(), Icon::ChevronRight);
  row.Owner().SetActive(false);
}

// A round switch in the lower right corner. Both may be there at once.
Toggle& AddCornerToggle(SceneObject& parent, Icon icon, Icon iconWhileOn, float height) {
  constexpr float size = 48;
  SceneObject& object =
      AddElement(parent, "Toggle").Pin(Anchor::BottomRight, Vec2(size), {0, height}).Owner();
  auto& surface = object.AddComponent<RoundedRect>();
  surface.color = CurrentTheme().panel;
  surface.radius = size / 2;
  surface.shadow = CurrentTheme().shadowBlur * 0.6f;
  auto& toggle = object.AddComponent<Toggle>();
  AddIcon(object, icon);
  if (iconWhileOn == icon) return toggle;
  auto& cover = AddElement(object, "On").Fill().Owner().AddComponent<RoundedRect>();
  cover.color = CurrentTheme().accent;
  cover.radius = size / 2;
  cover.catchesTouches = false;
  AddIcon(cover, iconWhileOn).color = CurrentTheme().onAccent;
  toggle.mark = cover.Frame();
  return toggle;
}

}  // namespace

ObjectInformationMenuController& AddObjectInformationMenu(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "ObjectInformationMenu")
                            .Fill({sideMargin, sideMargin, topMargin, bottomMargin})
                            .Owner();
  auto& menu = object.AddComponent<ObjectInformationMenuController>();
  menu.MenuId = MenuIds::ObjectInformationMenu;
  menu.mainContent = AddElement(object, "Content").Fill().Owner();
  AddFullForm(menu);
  AddSmallForm(menu);
  menu.mainContent->SetActive(false);  // until there is something to explain
  menu.objectInfoToggle = AddCornerToggle(object, Icon::Info, Icon::Info, 0);
  menu.objectInfoToggle->Owner().SetActive(false);
  menu.playModeToggle = AddCornerToggle(object, Icon::Play, Icon::Stop, 0);
  return menu;
}

}  // namespace Mokura::Viewer
