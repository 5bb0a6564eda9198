// How the information panel looks.
#include "engine/ui/Widgets.h"
#include "ui/menus/MenuIds.h"
#include "ui/panels/FloatingControls.h"
#include "ui/popups/GrowingScroll.h"
#include "viewer/menus/ObjectInformationMenuController.h"

namespace Mokura::Viewer {

namespace {

constexpr float roomForStrip = 108, edge = 16;
constexpr float topMargin = 76, widest = 440;

Button& AddStep(SceneObject& row, Icon icon) {
  Button& button = AddIconButton(row, icon, ButtonLook::Quiet);
  button.Frame().Prefer({44, 40});
  return button;
}

void AddFullForm(ObjectInformationMenuController& menu) {
  VerticalLayout& sheet = AddPanel(*menu.mainContent, "Full");
  sheet.padding = {20, 14, 14, 14};
  sheet.spacing = 8;
  // The sheet grows with its content from the bottom edge, and StayInParent keeps it within the
  // room that the menu has on a narrow screen.
  sheet.Frame().Pin(Anchor::Bottom, {widest, 0}).FitContent(true, true).StayInParent(0).Prefer({widest, -1});
  menu.maximizeContent = sheet.Owner();

  ScrollView& scroll = AddScrollView(sheet, "Description");
  scroll.Owner().AddComponent<GrowingScroll>();
  scroll.content->GetComponent<VerticalLayout>()->padding.right = 12;  // for the bar
  // The text starts empty, which ShowForm takes as nothing to read: it shows the small form until
  // a step brings text.
  menu.informationText = AddLabel(*scroll.content, "");
  HorizontalLayout& row = AddRow(sheet);
  // The order of these calls is the order in the row; the space before the last button sets it
  // apart from the stepping buttons.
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
  // Only one of the two forms is to be seen at a time; from here on ShowForm switches both
  // together.
  row.Owner().SetActive(false);
}

// In the lower right corner. Both may be there at once.
Toggle& AddCornerToggle(SceneObject& parent, Icon icon, Icon iconWhileOn, float height) {
  Toggle& toggle = AddRoundToggle(parent, icon, iconWhileOn);
  // The height is where the toggle starts. With a SceneInfoPopup in the app, OnLateUpdate places
  // it anew.
  toggle.Frame().Pin(Anchor::BottomRight, toggle.Frame().Size(), {0, height});
  return toggle;
}

}  // namespace

ObjectInformationMenuController& AddObjectInformationMenu(SceneObject& parent) {
  // The bottom inset is 16 + 108 = 124. When no strip of scenes is shown, MakeRoom returns -108,
  // which brings the content down to 16 above the edge.
  SceneObject& object = AddElement(parent, "ObjectInformationMenu")
                            .Fill({edge, edge, topMargin, edge + roomForStrip})
                            .Owner();
  auto& menu = object.AddComponent<ObjectInformationMenuController>();
  menu.MenuId = MenuIds::ObjectInformationMenu;
  // MakeRoom lowers the parts by this value, so it must be the same as in the inset above.
  menu.roomForStrip = roomForStrip;
  menu.mainContent = AddElement(object, "Content").Fill().Owner();
  AddFullForm(menu);
  AddSmallForm(menu);
  menu.mainContent->SetActive(false);  // until there is something to explain
  menu.objectInfoToggle = AddCornerToggle(object, Icon::Info, Icon::None, 0);
  // OnClose brings it out, if there is an object to explain.
  menu.objectInfoToggle->Owner().SetActive(false);
  menu.playModeToggle = AddCornerToggle(object, Icon::Play, Icon::Stop, 0);
  return menu;
}

}  // namespace Mokura::Viewer
