/*
 * Checks how the viewer changes between 3D and AR: by the toggles, by direct calls and by the way
 * a project is opened. ARManager takes the wishes and carries them out as frames pass, while the
 * fakes stand for the AR system, whose stage a test can set, and for the device, which reports its
 * support and may fail to install. After a change the tests look at the camera, the world's place
 * and size, the toggles and the events sent.
 */
#include "core/events/CameraEvents.h"
#include "core/state/GameStatic.h"
#include "engine/storage/Preferences.h"
#include "ui/RegisterWidgets.h"
#include "viewer/ViewerScreen.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/modes/ViewModeMenuController.h"
#include "viewer/modes/ViewModeToggle.h"

namespace Mokura::Viewer {

namespace {

// Does nothing but record what it is asked for. A test sets stage to decide how far AR has come;
// begun counts the starts, so that needless ones show.
struct FakeAR final : Component, IARSystem {
  bool isRunning = false;
  int begun = 0;
  Stage stage = Stage::Running;
  void Begin(ModeAR) override {
    isRunning = true;
    ++begun;
  }
  Stage GetStage() const override { return stage; }
  // The second value is a factor on the size: with a start size of 3, the camera event has to
  // carry 3 * 0.75 = 2.25.
  View Show() override { return {nullptr, 0.75f}; }
  void End() override { isRunning = false; }
};

// A camera that can do AR, or can't.
struct FakeDevice : ARDevice {
  explicit FakeDevice(Support support, bool installFails = false)
      : support(support), installFails(installFails) {}
  Support support;
  bool installFails;
  Support CheckSupport() override { return support; }
  // A successful install changes what CheckSupport answers from then on; a failed one leaves it as
  // it was.
  Result<void> Install() override {
    if (installFails) return Failure{"no room left"};
    support = Support::Ready;
    return {};
  }
  Result<void> Begin(App&) override { return {}; }
  void End() override {}
  void Update(ARFrame& frame, float) override { frame.isTracking = true; }
  Picture ReadPicture() override { return {}; }
};

class ViewModes : public ViewerScreen {
 protected:
  // Hides the base class's Open, hence the qualified call below. Without AR no IARSystem is bound
  // and no device is set, which is how the manager meets a platform that has none.
  void Open(bool hasAR) {
    RegisterWidgets(app);
    if (hasAR) app.Service<ARSession>().UseDevice(std::make_unique<FakeDevice>(ARDevice::Support::Ready));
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
  Heard<CameraEvents::ChangeViewCameraEvent> cameras;
  Heard<BuildModeEvents::PhysicsInactiveEvent> ends;
  app.Service<Preferences>().SetFloat("arstartsize", 3);
  toggle->ViewARToggle->SetIsOn(true);
  // A second wish for AR while the first is being carried out must not count as another change.
  modes->SwitchARMode();  // it is on its way already
  app.Run(0.2);
  EXPECT_TRUE(ar->isRunning);
  EXPECT_FALSE(modes->mainCamera->Owner().IsActive());
  EXPECT_EQ(world->LocalScale(), Vec3(0)) << "it has no place yet";

  SceneObject& table = CreateObject("Table");
  table.SetPosition({1, 2, 3});
  Raise(AREvents::ARPlaceObjectEvent(&table, {0, 0.5f, 0}));
  // The table's position plus the offset: (1, 2, 3) + (0, 0.5, 0).
  EXPECT_EQ(world->Position(), Vec3(1, 2.5f, 3));
  EXPECT_EQ(world->LocalScale(), Vec3(3));
  EXPECT_EQ(cameras.events.at(0).SizeModifier, 3 * 0.75f) << "notes keep their size";

  // Listens only from here on, so the one event expected below belongs to the way back.
  Heard<CurrentSceneSetEvent> scenes;
  toggle->View3DToggle->SetIsOn(true);
  EXPECT_FALSE(ar->isRunning);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive());
  // The world has to let go of the table; otherwise it would move or vanish with it.
  EXPECT_EQ(world->Parent(), nullptr);
  EXPECT_EQ(world->Position(), Vec3(0));
  ASSERT_EQ(scenes.Count(), 1u);
  EXPECT_EQ(scenes.events[0].SceneInfoData, shown);
  ASSERT_EQ(changes.Count(), 2u);
  // 0 stands for AR and 1 for 3D, as the changes went in that order.
  EXPECT_EQ(changes.events[0].ViewMode, 0);
  EXPECT_EQ(changes.events[1].ViewMode, 1);
  EXPECT_EQ(ends.Count(), 2u);
  // Waits to see that no late event follows, which would stop something the user has started in
  // the meantime.
  app.Run(1.5);
  EXPECT_EQ(ends.Count(), 2u) << "what is played since then goes on";
}

// Wishes within one frame are gathered, and the last one counts. Twenty pairs that end with 3D
// never begin AR, and twenty that end with AR begin it once.
TEST_F(ViewModes, FollowTheLastWishOfAFrame) {
  Open(true);
  app.Run(0.1);
  for (int i = 0; i < 20; ++i) {
    modes->SwitchARMode();
    modes->Switch3DMode();
  }
  app.Run(0.2);
  EXPECT_EQ(ar->begun, 0);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive());
  for (int i = 0; i < 20; ++i) {
    modes->Switch3DMode();
    modes->SwitchARMode();
  }
  app.Run(0.2);
  EXPECT_EQ(ar->begun, 1);
  EXPECT_TRUE(modes->isARModeActive);
}

TEST_F(ViewModes, ShowTheProjectAgainWhenARDoesNotBeginOrIsTakenBack) {
  Open(true);
  ar->stage = IARSystem::Stage::Beginning;
  toggle->ViewARToggle->SetIsOn(true);
  app.Run(0.2);
  EXPECT_TRUE(ar->isRunning);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive()) << "the 3D view stays until the camera shows something";
  // Taken back before AR showed anything, so the system has to be ended although the 3D camera
  // never went away.
  modes->Switch3DMode();
  app.Run(0.1);
  EXPECT_FALSE(ar->isRunning);

  toggle->ViewARToggle->SetIsOn(true);
  // A failed start has to undo everything by itself: end the system, give the world its size again
  // and set the toggle back.
  ar->stage = IARSystem::Stage::Failed;
  app.Run(0.2);
  EXPECT_FALSE(ar->isRunning);
  EXPECT_EQ(world->LocalScale(), Vec3(1));
  EXPECT_TRUE(toggle->View3DToggle->IsOn());
}

TEST_F(ViewModes, StayInARWhereAPageWantsNothingElse) {
  Open(true);
  toggle->ViewARToggle->SetIsOn(true);
  app.Run(0.2);
  // Set only once AR is running, so the test meets a user who wants to leave. The tap on 3D has to
  // be undone in both toggles, not just ignored.
  app.Service<Preferences>().SetInt("onlyAR", 1);
  toggle->View3DToggle->SetIsOn(true);
  EXPECT_TRUE(modes->isARModeActive);
  EXPECT_TRUE(toggle->ViewARToggle->IsOn());
  EXPECT_FALSE(toggle->View3DToggle->IsOn());
}

TEST_F(ViewModes, DependOnTheDevice) {
  using Support = ARDevice::Support;
  struct Case {
    const char* what;
    bool hasGyroscope;
    Support support;
    bool installFails;
    ModeAR mode;
    const char* system;
    bool answer;  // to pages that ask
  };
  // Without a gyroscope the picture is used even if the device is ready. Otherwise a ready device,
  // or one that can be made ready, gets arkit, and the rest fall back to arSlam.
  const Case cases[] = {
      {"ready", true, Support::Ready, false, ModeAR::arkit, "ARPlanes", true},
      {"to be installed", true, Support::NeedsInstall, false, ModeAR::arkit, "ARPlanes", true},
      {"can't be installed", true, Support::NeedsInstall, true, ModeAR::arSlam, "ARSlam", false},
      {"unsupported", true, Support::Unsupported, false, ModeAR::arSlam, "ARSlam", false},
      {"doesn't feel turns", false, Support::Ready, false, ModeAR::userdefinetarget, "ARPicture", true},
  };
  Open(true);
  auto& checker = CreateObject("Checker").AddComponent<ARCoreSupportChecker>();
  for (const Case& device : cases) {
    SCOPED_TRACE(device.what);
    // A new device for each case, since installing changes the one before.
    app.Service<ARSession>().UseDevice(std::make_unique<FakeDevice>(device.support, device.installFails));
    app.Service<Device>().hasGyroscope = device.hasGyroscope;
    // Empty until the callbacks come, so a missing answer fails the comparison instead of passing
    // for false.
    std::optional<bool> isSupported, answer;
    modes->ARFrameworkSupported([&](bool supported) { isSupported = supported; });
    app.Run(0.1);
    EXPECT_EQ(modes->modeAR, device.mode);
    EXPECT_EQ(isSupported, device.mode == ModeAR::arkit);
    EXPECT_STREQ(FindARSystem(modes->modeAR)->key, device.system);
    checker.StartRoutine(checker.CheckARCoreSupport([&](bool supported) { answer = supported; }));
    app.Run(0.1);
    EXPECT_EQ(answer, device.answer);
  }
  app.Service<ARSession>().UseDevice(std::make_unique<FakeDevice>(Support::Ready));
  // Kept in a variable so that the subscription lasts until the check below is done.
  Subscription running = app.Service<ARSession>().Run();
  app.Run(0.1);
  bool answer = false;
  checker.StartRoutine(checker.CheckARCoreSupport([&](bool supported) { answer = supported; }));
  app.Run(0.1);
  EXPECT_TRUE(answer) << "a session that runs counts";
}

TEST_F(ViewModes, BeginWithAPictureOnDevicesThatDontFeelTheirTurns) {
  Open(true);
  app.Service<Device>().hasGyroscope = false;
  // A static that outlives the test, so it is set back at the end. The check in between is an
  // EXPECT, which lets the test go on to that line even when it fails.
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::AR;
  Raise(BuildModeEvents::FinishLoadProjectEvent());
  app.Run(0.2);
  EXPECT_EQ(modes->CurrentState, ARManager::State::AR);
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
}

TEST_F(ViewModes, HaveNoSwitchForWhomItIsHidden) {
  // Set before the screen is opened, so it is there when the toggle starts.
  app.Service<Preferences>().SetInt("hideswitchmode", 1);
  Open(true);
  app.Run(0.2);
  EXPECT_FALSE(toggle->toggleParent->IsActive());
}

TEST_F(ViewModes, StayIn3DWhereThereIsNoAR) {
  Open(false);
  EXPECT_FALSE(toggle->toggleParent->IsActive());
  // Called directly, as there is no toggle to tap; it must have no effect.
  modes->SwitchARMode();
  app.Run(0.2);
  EXPECT_EQ(modes->CurrentState, ARManager::State::ThreeD);
  EXPECT_TRUE(modes->mainCamera->Owner().IsActive());
}

}  // namespace Mokura::Viewer
