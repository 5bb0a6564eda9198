/*
 * Checks that a preview can move objects and the camera and still leave the project as it was, and
 * that AR is offered where it exists. AddPreview builds the menus, with AR bound beforehand if
 * asked for. Tests then open the preview menu, pick a mode with Choose and leave by the back
 * button or the menu manager. FakeAR just notes what it was told.
 */
#include "editor/EditorScreen.h"
#include "editor/preview/PreviewMenuController.h"
#include "ui/menus/MenuManager.h"

namespace Mokura::Editor {

namespace {

class FakeAR final : public Component, public IEditorAR {
 public:
  bool isAR = false;
  int searches = 0;
  void SwitchMode(bool isAR) override { this->isAR = isAR; }
  void RepositionAR() override { ++searches; }
};

class Preview : public EditorScreen {
 protected:
  // Menus come with an app scene of their own, as they are injected then.
  void AddPreview(bool hasAR = false) {
    if (hasAR) {
      ar = &app.CreateObject("AR").AddComponent<FakeAR>();
      // Bound before the menus are built, because they take what they need at that moment.
      app.ActiveScene().Bindings().Bind<IEditorAR>().ToInstance(*ar);
    }
    SceneObject& menus = AddElement(*canvas, "Menus").Fill().Owner();
    auto& root = AddMenu(menus, "Root");
    AddPreviewMenu(menus);
    // Root is opened first, so there is a menu to return to when the preview is closed.
    manager_ = &menus.AddComponent<MenuManager>([&](MenuManager& all) { all.initialOpenedMenus = {root}; });
    preview = app.FindComponent<PreviewMenuController>();
    Frame();
  }
  void Choose(ModeSwitch::Mode mode) {
    // Time passes before the tap and after it, so that the menu and the mode switch can finish
    // their transitions.
    app.Run(0.5, 0.1f);
    Tap(*preview->modeSwitch->choices[mode].button);
    app.Run(0.6, 0.1f);
  }
  GameSaveManagerPtr Records() { return manager->DataManager().GetProjectScene()->CurrentScene()->SceneData; }

  FakeAR* ar = nullptr;
  PreviewMenuController* preview = nullptr;
  MenuManager* manager_ = nullptr;
};

}  // namespace

TEST_F(Preview, LeavesTheProjectAsItWas) {
  AddPreview();
  SceneObject& cube = Place({1, 0, 2});
  manager->SelectAnchorObject(cube);
  // Brings the records up to date, so that the snapshot below is a fair starting point.
  Raise(TransformEvents::TransformMoveFinishEvent());
  std::string before = ToJson(*Records());

  std::vector<bool> playing;
  auto listener =
      Listen<BuildModeEvents::PlayModeEvent>([&](auto& event) { playing.push_back(event.IsPlaying); });
  OpenMenu(MenuIds::PreviewMenu);
  EXPECT_FALSE(manager->AnchorObject());
  EXPECT_FALSE(preview->modeSwitch->choices[ModeSwitch::AR].button->Owner().IsActive()) << "there is no AR";
  // Opening the menu isn't enough to put the tool away; choosing 3D does it.
  EXPECT_TRUE(tool->Owner().IsActive());
  Choose(ModeSwitch::ThreeD);
  EXPECT_FALSE(tool->Owner().IsActive());

  // The live cube moves, but its record must not follow while the preview runs.
  cube.SetPosition({5, 5, 5});  // by an action
  cube.SetLocalEulerAngles({0, 90, 0});
  Vec3 eye = camera->Owner().Position();
  Drag({640, 300}, {150, 0});
  Up({790, 300});
  EXPECT_NE(camera->Owner().Position(), eye);
  EXPECT_EQ(ToJson(*Records()), before);

  Tap(*preview->backButton);
  EXPECT_EQ(cube.Position(), Vec3(1, 0.5f, 2));
  EXPECT_EQ(cube.LocalEulerAngles().y, 0);
  EXPECT_TRUE(tool->Owner().IsActive());
  EXPECT_EQ(manager->CurrentState(), CreationState::Select);
  EXPECT_EQ(playing, (std::vector{true, false}));
  // Writing the cube again gives the same text as before, so its restored place matches the
  // recorded one.
  Raise(TransformEvents::TransformMoveFinishEvent());
  EXPECT_EQ(ToJson(*Records()), before);

  cube.SetPosition({0, 0, 0});
  Raise(TransformEvents::TransformMoveFinishEvent());
  EXPECT_NE(ToJson(*Records()), before) << "edits are written again";
}

TEST_F(Preview, ShowsARWhereThereIsAny) {
  AddPreview(true);
  OpenMenu(MenuIds::PreviewMenu);
  Choose(ModeSwitch::AR);
  EXPECT_TRUE(ar->isAR);
  // The reset button appears once something has been placed.
  EXPECT_FALSE(preview->resetARButton->Owner().IsActive());
  Raise(AREvents::ARPlaceObjectEvent(nullptr, Zero));
  Tap(*preview->resetARButton);
  EXPECT_EQ(ar->searches, 1);
  manager_->Back();
  EXPECT_FALSE(ar->isAR);
  Raise(AREvents::ARPlaceObjectEvent(nullptr, Zero));
  EXPECT_FALSE(preview->resetARButton->Owner().IsActive()) << "the menu is closed";

  // The shortcut goes straight into the preview, without the panel for closing it.
  Raise(MenuEvents::OpenShortcutPreview3DEvent());
  EXPECT_EQ(manager->CurrentState(), CreationState::Preview);
  EXPECT_FALSE(preview->closePanel->IsShow());
}

}  // namespace Mokura::Editor
