#include "core/events/CameraEvents.h"
#include "viewer/ViewerScreen.h"
#include "viewer/modes/ViewModeMenuController.h"
#include "viewer/modes/ViewModeToggle.h"

namespace Mokura::Viewer {

namespace {

struct FakeAR final : Component, IARSystem {
  bool isRunning = false;
  View Begin() override {
    isRunning = true;
    return {nullptr, 0.75f};
  }
  void End() override { isRunning = false; }
};

class ViewModes : public ViewerScreen {
 protected:
  void Open(bool hasAR) {
    ViewerScreen::Open([&](AppScene& scene) {
      scene.CreateObject("Camera").AddComponent<Camera>();
      modes = scene.CreateObject("Modes").AddComponent<ARManager>();
      modes->mokuraWorldGO = world = scene.CreateObject("World");
      modes->mainCamera = *app.FindComponent<Camera>();
      scene.Bindings().Bind<ARManager>().ToInstance(*modes);
      if (hasAR) {
        ar = scene.CreateObject("AR").AddComponent<FakeAR>();
        scene.Bindings().Bind<IARSystem>().ToInstance(*ar);
      }
      toggle = AddElement(*canvas, "Toggle").Owner().AddComponent<ViewModeToggle>();
      ToggleGroup& tabs = AddTabs(*toggle, {"3D", "AR"});
      toggle->toggleParent = tabs.Owner();
      toggle->View3DToggle = tabs.Toggles()[0];
      toggle->ViewARToggle = tabs.Toggles()[1];
    });
  }

  Ref<ARManager> modes;
  Ref<SceneObject> world;
  Ref<FakeAR> ar;
  Ref<ViewModeToggle> toggle;
};

}  // namespace

TEST_F(ViewModes, GoToARAndBackWithTheSceneThatWasShown) {
  Open(true);
  ASSERT_TRUE(toggle->toggleParent->IsActive());
  ScenePtr shown = AddScene("first");
  model->SetCurrentScene(shown, false);

  Heard<CameraEvents::ChangeViewModeEvent> changes;
  toggle->ViewARToggle->SetIsOn(true);
  modes->SwitchARMode();  // it is on its way already
  app.Run(0.2);
  EXPECT_TRUE(ar->isRunning);
  EXPECT_FALSE(modes->mainCamera->Owner().IsActive());
  EXPECT_EQ(world->LocalScale(), Vec3(0)) << "it has no place yet";

  SceneObject& table = CreateObject("Table");
  table.SetPosition({1, 2, 3});
  Raise(AREvents::ARPlaceObjectEvent(&table, {0, 0.5f, 0}));
  EXPECT_EQ(world->Position(), Vec3(1, 2.5f, 3));
  EXPECT_EQ(world->LocalScale(), Vec3(1));

  Heard<CurrentSceneSetEvent> scenes;
  toggle->View3DToggle->SetIsOn(true);
  EXPECT_FALSE(ar->isRunning);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive());
  EXPECT_EQ(world->Parent(), nullptr);
  EXPECT_EQ(world->Position(), Vec3(0));
  ASSERT_EQ(scenes.Count(), 1u);
  EXPECT_EQ(scenes.events[0].SceneInfoData, shown);
  ASSERT_EQ(changes.Count(), 2u);
  EXPECT_EQ(changes.events[0].ViewMode, 0);
  EXPECT_EQ(changes.events[1].ViewMode, 1);
}

TEST_F(ViewModes, StayIn3DWhereThereIsNoAR) {
  Open(false);
  EXPECT_FALSE(toggle->toggleParent->IsActive());
  modes->SwitchARMode();
  app.Run(0.2);
  EXPECT_EQ(modes->CurrentState, ARManager::State::ThreeD);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive());
}

}  // namespace Mokura::Viewer
