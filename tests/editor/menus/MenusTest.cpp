/*
 * Plays through the editor's menus as a user would, by pressing buttons by name, and checks which
 * menu is on top and which state the selection manager is in. The two have to move together:
 * selecting, adding and leaving each change both. Projects are set up through the backend's
 * current room and then initialized, after which the project, rename and name menus read from
 * them. The files live in a temporary home that exists before the app.
 */
#include "backend/Backend.h"
#include "backend/IGameDataModule.h"
#include "core/events/ProjectEvents.h"
#include "editor/EditorScreen.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/menus/CreationMenus.h"
#include "editor/menus/EditorSettingMenuController.h"
#include "editor/menus/NamingMenus.h"
#include "editor/menus/ProjectMenuController.h"
#include "editor/menus/SelectionMenuController.h"
#include "editor/menus/SimpleBuildMenuController.h"
#include "support/TemporaryHome.h"
#include "ui/RegisterWidgets.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

namespace {

struct Home {
  TemporaryHome home;  // before the app
};

class EditorMenus : protected Home, public EditorScreen {
 protected:
  // Build is handed to the base class and runs while that is being constructed, before this class
  // has its own members; it is static for that reason. The menu manager can be looked up only
  // afterwards.
  EditorMenus() : EditorScreen(Build) {
    menus = app.FindComponent<MenuManager>();
    app.Run(0.5, 0.1f);
  }
  static void Build(SceneObject& canvas) {
    // The widgets are registered first, because the menus are made of them.
    RegisterWidgets(canvas.GetApp());
    SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
    AddMenus(safeArea);
    canvas.AddComponent<MenuManager>().initialOpenedMenus = {
        *safeArea.GetComponentInChildren<SimpleBuildMenuController>(true)};
  }

  std::string Top() { return menus->GetTopMenu()->MenuId; }
  // As soon as all has come to rest.
  void Press(const std::string& name) {
    app.Run(0.6, 0.1f);
    for (auto* button : app.FindComponents<Control>()) {
      // Several menus may have a button of the same name, and hidden ones stay in the scene. The
      // enclosing panel decides: the first match in a shown panel, or in none, is tapped.
      auto* group = button->Owner().GetComponentInParent<UIPanel>();
      if (button->Owner().Name() == name && (!group || group->IsShow())) return Tap(*button);
    }
    // FAIL leaves only this function, so the test goes on and its next expectations may fail as
    // well.
    FAIL() << "there is no button " << name;
  }
  template <class T>
  T& Menu() {
    return *app.FindComponent<T>(true);
  }
  ProjectManager& Project() { return app.ActiveScene().Bindings().Get<ProjectManager>(); }
  void OpenProject(RoomDB record) {
    // The same ID is passed to InitializeProject and used to look up the stored record later, so
    // all three must agree.
    record.ID = "room";
    Backend::Instance().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>(record));
    Project().InitializeProject("room", "me", record.UpdatedTime);
  }

  MenuManager* menus = nullptr;
};

}  // namespace

TEST_F(EditorMenus, TheSelectionsCommandsAreThereAsLongAsThereIsASelection) {
  SceneObject& cube = Place({0, 0, 0});
  auto& bar = Menu<SelectionMenuController>();
  auto select = [&] {
    manager->TapExecuted(PointOf(cube));
    Frame();
  };
  // "Delete" has to come last, since each round selects the same cube again.
  for (const char* wayOut : {"Deselect", "Escape", "Delete"}) {
    select();
    ASSERT_EQ(Top(), MenuIds::SelectionMenu);
    EXPECT_EQ(manager->CurrentState(), CreationState::Transform);
    EXPECT_TRUE(bar.panels[0]->IsShow());
    // Escape has no button in the bar, so it goes through the menu manager.
    wayOut == std::string("Escape") ? menus->Back() : Press(wayOut);
    Frame();
    EXPECT_FALSE(manager->AnchorObject()) << wayOut;
    EXPECT_EQ(Top(), MenuIds::SimpleBuildMenu) << wayOut;
    EXPECT_FALSE(bar.panels[0]->IsShow()) << wayOut;
  }
}

TEST_F(EditorMenus, OnANarrowScreenASignLeadsToTheOtherCommands) {
  app.Service<Screen>().Set(390, 844, 96);
  app.Run(0.5, 0.1f);
  manager->TapExecuted(PointOf(Place({0, 0, 0})));
  app.Run(0.6, 0.1f);
  auto& row = *Menu<SelectionMenuController>().panels[0]->Owner().GetComponentInChildren<ScrollView>();
  Rect area = row.Frame().ScreenArea();
  // Nine pixels inside the right edge the sign lies over a button that is cut off there. The tap
  // must scroll the row to its end and not reach the button, which would drop the selection.
  Tap(Vec2(area.Max().x - 9, area.Center().y));
  app.Run(2, 0.1f);
  EXPECT_GT(row.HorizontalPosition(), 0.9f);
  EXPECT_TRUE(manager->AnchorObject()) << "\"Deselect\" is half hidden there";
}

TEST_F(EditorMenus, AnObjectIsFlippedAlongTheChosenAxis) {
  SceneObject& cube = Place({0, 0, 0});
  manager->TapExecuted(PointOf(cube));
  Press("Flip");
  Vec3 scale = cube.LocalScale();
  Press("Front-back");
  // Front-back follows the line of sight. The camera looks down here, so it is y that is mirrored.
  EXPECT_EQ(cube.LocalScale(), scale * Vec3(1, -1, 1)) << "seen from above";
  Raise(TransformEvents::TransformMoveStartEvent());
  // A gesture closes the flip choices, whose meaning depends on the view.
  EXPECT_FALSE(Menu<SelectionMenuController>().flipPanel->IsShow());
}

TEST_F(EditorMenus, TheRowAtTheTopFitsTheNarrowestPhone) {
  for (auto* button : app.FindComponents<Button>(true)) {
    const std::string& name = button->Owner().Name();
    // These two are inactive in this scene, and without them the row would be narrower than it can
    // get.
    if (name == "Markers" || name == "Share") button->Owner().SetActive(true);  // as in the whole app
  }
  app.Service<Screen>().Set(320, 568, 96);
  app.Run(0.5, 0.1f);
  auto area = [&](const char* name) { return app.FindObject(name)->GetComponent<UIRect>()->ScreenArea(); };
  EXPECT_LT(area("Redo").Max().x, area("Markers").x);
  EXPECT_GT(area("Redo").width, 40);
  EXPECT_LE(area("Play").Max().x, 320);
}

TEST_F(EditorMenus, WhatIsAddedIsChosenFirst) {
  Press("Add");
  ASSERT_EQ(Top(), MenuIds::ObjectMenu);
  Press("Video");
  EXPECT_EQ(Top(), MenuIds::CreationMenu);
  EXPECT_EQ(manager->CurrentState(), CreationState::Create);
  EXPECT_EQ(Menu<CreationMenuController>().label->text, "Placing video: tap the ground");
  Press("Cancel");
  // Cancelling returns straight to the build menu, not to the object menu the video was picked
  // from.
  EXPECT_EQ(Top(), MenuIds::SimpleBuildMenu);
  EXPECT_EQ(manager->CurrentState(), CreationState::Select);
}

TEST_F(EditorMenus, RectanglesSelectWhileTheirMenuIsOpen) {
  Press("Select");
  EXPECT_EQ(manager->CurrentState(), CreationState::RectangleSelect);
  Press("Done");
  EXPECT_EQ(manager->CurrentState(), CreationState::Select);
}

TEST_F(EditorMenus, OnlyAProjectWithObjectsCanBeShared) {
  Button& share = *Menu<SimpleBuildMenuController>().shareButton;
  EXPECT_FALSE(share.interactable);
  SceneObject& cube = Place({0, 0, 0});
  // The button is expected to follow the number of objects both ways, so after one is created and
  // announced here, deleting it must lock sharing again.
  Raise(BuildModeEvents::CreateObjectEvent{&cube});
  Frame();
  EXPECT_TRUE(share.interactable);
  manager->SelectAnchorObject(cube);
  manager->DeleteObject();
  app.Run(1, 0.1f);
  EXPECT_FALSE(share.interactable);
}

TEST_F(EditorMenus, TheProjectMenuShowsNameAndDates) {
  struct Case {
    const char *name, *created, *updated, *shownName, *shownCreated, *shownUpdated;
  };
  // Kept in a variable because the rows hold bare pointers into its text, which must outlive them.
  const std::string today = LocalTimeText();
  // Days come before months: 2024-03-05 is shown as 05/03/2024, with a blank or a T before the
  // time. Month 13, plain words, "0" and an empty text give "Invalid date" rather than a wrong
  // day. The age is searched for as a part of the text, since the exact number of seconds or days
  // varies from run to run.
  const Case cases[] = {
      {"Harbour", "2024-03-05 14:30:00", today.c_str(), "Harbour", "Created on 05/03/2024", " second"},
      {"", "2024-03-05T14:30:00", "2020-01-01", "Untitled", "Created on 05/03/2024", " days ago"},
      {"Harbour", "yesterday", "", "Harbour", "Created on Invalid date", "Invalid date"},
      {"Harbour", "2024-13-05 14:30:00", "0", "Harbour", "Created on Invalid date", "Invalid date"}};
  auto& menu = Menu<ProjectMenuController>();
  for (const Case& expected : cases) {
    RoomDB record;
    record.Name = expected.name;
    record.CreatedTime = expected.created;
    record.UpdatedTime = expected.updated;
    OpenProject(record);
    EXPECT_EQ(menu.projectName->text, expected.shownName);
    EXPECT_EQ(menu.createdTime->text, expected.shownCreated);
    EXPECT_NE(menu.updatedTime->text.find(expected.shownUpdated), std::string::npos)
        << menu.updatedTime->text;
  }
  // An empty name is ignored, so the name of the last project in the table stays.
  Raise(ProjectEvents::ProjectNameUpdated{""});
  EXPECT_EQ(menu.projectName->text, "Harbour");
}

TEST_F(EditorMenus, LeavingAsksWhetherToSave) {
  // Leaving loads this scene by name, so one has to be registered, if only an empty one.
  app.RegisterScene("WebInterface", [](AppScene&) {});
  auto& question = *Menu<ProjectMenuController>().saveQuestion.panel;
  menus->Back();
  ASSERT_EQ(Top(), MenuIds::ProjectMenu);
  Press("Exit");
  EXPECT_TRUE(question.IsShow());
  // Back closes just the question while it is open; the project menu beneath must stay.
  menus->Back();
  EXPECT_FALSE(question.IsShow());
  EXPECT_EQ(Top(), MenuIds::ProjectMenu);
  Press("Exit");
  Press("Exit without saving");
  Frame();
  EXPECT_EQ(app.ActiveScene().Name(), "WebInterface");
}

TEST_F(EditorMenus, ANewNameIsNotTakenBackByTheServers) {
  RoomDB record;
  record.Name = "Harbour";
  // Starts as true so that the false found at the end can only come from the renaming.
  record.Sync = true;
  OpenProject(record);
  OpenMenu(MenuIds::RenameMenu);
  auto& menu = Menu<RenameMenuController>();
  EXPECT_EQ(menu.inputField->Text(), "Harbour");
  menu.inputField->SetText("Village");
  Press("Rename");
  EXPECT_EQ(Menu<ProjectMenuController>().projectName->text, "Village");
  RoomDBPtr stored;
  // The callback must have run by the time the call returns, as the result is used right after it.
  Backend::Instance().GetLocalDBroomsData("room", [&](RoomDBPtr room) { stored = room; }, {});
  ASSERT_TRUE(stored);
  EXPECT_EQ(stored->Name, "Village");
  EXPECT_FALSE(stored->Sync);

  OpenMenu(MenuIds::SetNameMenu);
  EXPECT_EQ(Menu<SetNameMenuController>().inputField->Text(), "Village") << "which it keeps after Escape";
  // Typing replaces the name that was filled in, so the outcome is "Island" and not
  // "VillageIsland".
  Type("Island");
  // Named with its class because the fixture's own Press, which looks for a button, hides the one
  // for keys.
  TestScreen::Press("Return");
  EXPECT_EQ(Project().RoomData().Name, "Island");
  EXPECT_NE(Top(), MenuIds::SetNameMenu);
}

TEST_F(EditorMenus, SettingsActAtOnce) {
  auto& gestures = *app.FindComponent<GesturesManager>();
  OpenMenu(MenuIds::EditorSettingMenu);
  EXPECT_TRUE(Menu<EditorSettingMenuController>().gridToggle->IsOn()) << "as it is";
  Press("Move in steps");
  Press("Grid");
  Press("Free camera");
  // The menu is still open and nothing was confirmed, so each switch must have acted by itself.
  // "Free camera" works in reverse: turning it on turns the boundary off.
  EXPECT_TRUE(manager->Snap);
  EXPECT_FALSE(manager->Grid);
  EXPECT_FALSE(gestures.UseCameraBoundary);
}

}  // namespace Mokura::Editor
