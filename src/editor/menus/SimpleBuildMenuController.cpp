/*
 * Builds the editor's base menu, with rows of round buttons in the top corners and the select and
 * add buttons below, and keeps the top panel in step with other menus. Only the bottom panel
 * belongs to the menu's panels. The top one is handled apart, so it can stay while another menu is
 * open, unless that menu's id is in menusCloseTopMenu. Opening and closing of menus reach it as
 * events. Sharing and markers are enabled only while the project has an object.
 */
#include "editor/menus/SimpleBuildMenuController.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "editor/CreationManager.h"
#include "editor/menus/CreationMenus.h"
#include "project/ProjectManager.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Editor {

void SimpleBuildMenuController::Constructor(CreationManager& creationManager,
                                            ProjectManager& projectManager) {
  creationManager_ = creationManager;
  projectManager_ = projectManager;
}

void SimpleBuildMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  // Off until objects have been counted for the first time, since an empty project has nothing to
  // share.
  shareButton->interactable = markersButton->interactable = false;
  Listen(*this, &SimpleBuildMenuController::ShowTopPanel);
  Manager().OnTargetMenuClosed.Subscribe(*this, [this](MenuController& menu) { ShowTopPanelAgain(menu); });
  using namespace BuildModeEvents;
  // The events after which the number of objects may differ. Undo and redo belong here because
  // they can bring objects back or take them away.
  Listen(*this, &SimpleBuildMenuController::CountObjects<RecordActivityEvent>);
  Listen(*this, &SimpleBuildMenuController::CountObjects<UndoEvent>);
  Listen(*this, &SimpleBuildMenuController::CountObjects<RedoEvent>);
  Listen(*this, &SimpleBuildMenuController::CountObjects<CreateObjectEvent>);
  Listen(*this, &SimpleBuildMenuController::CountObjects<DeleteObjectEvent>);
  Listen(*this,
         &SimpleBuildMenuController::CountObjects<MenuEvents::UnhideMenu>);  // those of a tutorial went
}

// What an event announces is done by the end of its frame.
Routine SimpleBuildMenuController::UpdateButtons() {
  // When the first object is announced, the count may still be 0. At the end of the frame it is 1
  // and both buttons come on.
  co_await EndOfFrame();
  shareButton->interactable = markersButton->interactable = creationManager_->ObjectCount() > 0;
}

void SimpleBuildMenuController::OnShow() {
  // Shown by hand, because the base class knows only the panels in the list.
  topPanel->Show(false);
  EditorMenu::OnShow();
  Raise(UIEvents::HideNotchEvent());
}

bool SimpleBuildMenuController::HidesTopPanel(const std::string& menuId) const {
  return std::ranges::find(menusCloseTopMenu, menuId) != menusCloseTopMenu.end();
}

void SimpleBuildMenuController::ShowTopPanel(const MenuEvents::MenuOpenEvent& event) {
  // There are three cases: the ProjectMenu hides the panel, this menu shows it, and one that is
  // neither, such as the MultiselectMenu, leaves it as it is.
  if (HidesTopPanel(event.MenuId)) {
    topPanel->Hide(false);
  } else if (event.MenuId == MenuId) {
    topPanel->Show(false);
  }
}

// Below the closed one there may be another menu than this.
void SimpleBuildMenuController::ShowTopPanelAgain(const MenuController& closed) {
  MenuController* top = Manager().GetTopMenu();
  // The closed menu must be one that hid the panel, and the one now on top must not be. Closing
  // the LearningResourceMenu above the ProjectMenu keeps the panel hidden; above this menu it
  // brings the panel back.
  if (HidesTopPanel(closed.MenuId) && top && !HidesTopPanel(top->MenuId)) topPanel->Show(false);
}

void SimpleBuildMenuController::OpenWhenSaved(const char* menuId) {
  // The opening is handed over as a callback, so the menu does not appear before SaveGame calls
  // it.
  projectManager_->SaveGame(Opens(menuId), "Saving...");
}

namespace {

constexpr float buttonSize = 48;

// Both rows become smaller together where they would meet.
void FitCornerRows(const UIRect& panel, const UIRect& left, const UIRect& right) {
  constexpr float gap = 8;
  // Three buttons of 48 with gaps of 8 make a row of 160, so two rows need 328. A panel of 300
  // scales both to about 0.91. From 328 upwards the share stays 1, so that wide windows don't
  // enlarge them.
  float share = std::min(panel.Size().x / (left.Size().x + gap + right.Size().x), 1.0f);
  for (const UIRect* row : {&left, &right}) row->Owner().SetLocalScale(Vec3(share));
}

HorizontalLayout& AddCornerRow(SceneObject& panel, Vec2 corner) {
  HorizontalLayout& row = AddRow(panel);
  row.spacing = 8;
  // The width starts at 0 and follows the buttons; the height is fixed.
  row.Frame().Pin(corner, {0, buttonSize}).FitContent(true, false);
  return row;
}

}  // namespace

void AddSimpleBuildMenu(SceneObject& parent) {
  auto& menu = AddMenu<SimpleBuildMenuController>(parent, MenuIds::SimpleBuildMenu);
  menu.menusCloseTopMenu = {MenuIds::ProjectMenu, MenuIds::PreviewMenu, MenuIds::CaptureMenu,
                            MenuIds::SimpleWebShareMenu, MenuIds::LearningResourceMenu};
  SceneObject& top = AddElement(menu, "TopPanel").Dock(Edge::Top, buttonSize, {edge, edge, edge, 0}).Owner();
  SceneObject& bottom = AddElement(menu, "BottomPanel").Fill({edge, edge, 0, stripHeight}).Owner();
  menu.topPanel = top.AddComponent<UIPanel>();
  menu.panels = {bottom.AddComponent<UIPanel>()};

  auto add = [&](Parent place, const Command& command) -> Button& {
    Button& button = AddRoundButton(place.object, command.icon, buttonSize);
    // A round button shows only its icon, so the label serves as the name of its object.
    button.Owner().SetName(command.label);
    return menu.Bind(button, command);
  };
  HorizontalLayout& left = AddCornerRow(top, Anchor::TopLeft);
  add(left, {Icon::Menu, "Menu", Opens(MenuIds::ProjectMenu)});
  add(left, {Icon::Undo, "Undo", [] { Raise(BuildModeEvents::UndoEvent()); }});
  add(left, {Icon::Redo, "Redo", [] { Raise(BuildModeEvents::RedoEvent()); }});

  HorizontalLayout& right = AddCornerRow(top, Anchor::TopRight);
  auto addForSaved = [&](Icon icon, const char* label, const char* menuId) -> Button& {
    return add(right, {icon, label, [&menu, menuId] { menu.OpenWhenSaved(menuId); }, menuId});
  };
  menu.markersButton = addForSaved(Icon::QrCode, "Markers", MenuIds::MarkerSettingMenu);
  menu.shareButton = addForSaved(Icon::Share, "Share", MenuIds::SimpleWebShareMenu);
  add(right, {Icon::Play, "Play", Opens(MenuIds::PreviewMenu), MenuIds::PreviewMenu});

  UIRect& panel = *top.GetComponent<UIRect>();
  // The panel changes with the window and the rows with their buttons, so a new size of any of the
  // three has to start the fitting. The Refs are copied into the lambda, which outlives the local
  // references.
  for (UIRect* part : {&panel, &left.Frame(), &right.Frame()}) {
    part->Resized.Subscribe(menu, [panel = Ref(panel), left = Ref(left.Frame()), right = Ref(right.Frame())] {
      FitCornerRows(*panel, *left, *right);
    });
  }

  add(bottom, {Icon::Marquee, "Select", Opens(MenuIds::MultiselectMenu)})
      .Frame()
      .Pin(Anchor::BottomLeft, Vec2(buttonSize));
  // Opens its menu through OpenObjectMenu and not by a command, so its name is set separately
  // below.
  Button& plus = menu.Bind(AddLargeButton(bottom, Icon::Plus), [&menu] { OpenObjectMenu(menu); });
  plus.Owner().SetName("Add");
}

}  // namespace Mokura::Editor
