/*
 * Checks the components that fit the app to its device: how finely it draws, which way the screen
 * is turned and which objects remain. The tests set up the device or screen services, add
 * components to new objects, and then raise events or step the app before reading the outcome.
 */
#include <gtest/gtest.h>

#include "core/device/DetectARSlamSupport.h"
#include "core/device/QualitySettingsManager.h"
#include "core/events/EventManager.h"
#include "core/resting/DeviceSwitches.h"
#include "core/resting/SceneScreenOrientation.h"
#include "engine/device/Device.h"
#include "engine/render/Graphics.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

class DeviceTest : public testing::Test {
 protected:
  template <class T>
  T& Add(std::function<void(T&)> setUp = [](T&) {}) {
    // Values have to be set in setUp, not on the returned component: a TabletBehaviour acts while
    // it is being added, and later would be too late.
    return CreateObject("thing").AddComponent<T>(setUp);
  }
  template <class Event, class... Values>
  void Raise(Values... values) {
    // Qualified because this method hides the free function of the same name.
    Mokura::Raise(Event(values...));
  }
  // Declared before the app, so it is there when the app starts and goes after it.
  TemporaryHome home;
  App app;
};

}  // namespace

TEST_F(DeviceTest, DrawsAsTheDeviceCanUnlessTheWebAppAskedForSomethingElse) {
  using namespace GraphicSettingEvent;
  auto& graphics = app.Service<Graphics>();
  auto& preferences = app.Service<Preferences>();
  Add<QualitySettingsManager>();

  // A level of -1 sets shadows and textures for now but does not count as a choice, so the default
  // below goes back to what the device can do.
  Raise<AdjustGraphicSetting>(-1, 1, 2, 0);
  EXPECT_EQ(graphics.maxShadows, LightShadows::Hard);
  EXPECT_EQ(graphics.textureHalvings, 2);
  Raise<AdjustDefaultGraphicSetting>();  // no level was asked for so far
  EXPECT_EQ(graphics.maxShadows, LightShadows::Soft);
  EXPECT_EQ(graphics.textureHalvings, 0);
  EXPECT_EQ(preferences.GetInt("DeviceLevel"), 2);
  EXPECT_EQ(preferences.GetInt("SpecScore"), 40);

  // Level 0 is a real choice, so from now on the default means this and not the device's level 2.
  Raise<AdjustGraphicSetting>(0, 0, 1, 0);
  Raise<AdjustDefaultGraphicSetting>();
  EXPECT_EQ(graphics.maxShadows, LightShadows::None);

  graphics.maxShadows = LightShadows::Soft;  // as when the app begins
  // A new manager applies the stored choice as soon as it is added, without any event.
  Add<QualitySettingsManager>();
  EXPECT_EQ(graphics.maxShadows, LightShadows::None) << "the choice is kept";
}

TEST_F(DeviceTest, APanelTurnsTheScreenAndItsSceneTurnsItBack) {
  auto& screen = app.Service<Screen>();
  screen.Set(1080, 1920, 400);
  Add<SceneScreenOrientation>();
  auto& panel = Add<ScreenOrientationOverrider>([](auto& panel) {
    panel.targetOrientation = ScreenOrientation::LandscapeLeft;
    panel.delay = 0.5f;
  });
  // The delay is 0.5 seconds: nothing has turned after 0.4, but after 0.6 it has.
  app.Run(0.4);
  EXPECT_TRUE(screen.IsPortrait());
  app.Run(0.2);
  EXPECT_FALSE(screen.IsPortrait());
  // Switching the panel off turns the screen back at once, with no step in between.
  panel.Owner().SetActive(false);
  EXPECT_TRUE(screen.IsPortrait());
}

TEST_F(DeviceTest, APanelWithoutDelayHoldsAgainstItsScene) {
  auto& screen = app.Service<Screen>();
  screen.Set(1080, 1920, 400);
  // The panel is added before the scene's own component, which must not undo the panel's turn when
  // it starts.
  Add<ScreenOrientationOverrider>(
      [](auto& panel) { panel.targetOrientation = ScreenOrientation::LandscapeRight; });
  Add<SceneScreenOrientation>();
  app.Step(0.02f);
  EXPECT_EQ(screen.Orientation(), ScreenOrientation::LandscapeRight);
}

TEST_F(DeviceTest, ObjectsFitTheDevice) {
  auto& first = CreateObject("first");
  auto& second = CreateObject("second");
  auto& other = CreateObject("other");
  auto& support = Add<DetectARSlamSupport>([&](auto& support) {
    support.objectActive = {first, second};
    support.objectDeactive = {other};
    support.DetectOnStart = true;
  });
  // DetectOnStart makes the check run in this step.
  app.Step(0.02f);
  EXPECT_TRUE(first.IsActive() && second.IsActive() && !other.IsActive());
  // A missing gyroscope means no support, so the two lists change roles. The change is not noticed
  // until CheckSupport is called.
  app.Service<Device>().hasGyroscope = false;
  support.CheckSupport();
  EXPECT_TRUE(!first.IsActive() && !second.IsActive() && other.IsActive());

  // Ios has to come first: the object is still active from above, and the Android round switches
  // it off for good.
  for (Platform platform : {Platform::Ios, Platform::Android}) {
    app.Service<Device>().platform = platform;
    Add<HideSpecificPlatform>([&](auto& hide) {
      hide.android = true;
      hide.objectDisable = {other};
    });
    app.Step(0.02f);
    EXPECT_EQ(other.IsActive(), platform == Platform::Ios);
  }

  app.Service<Screen>().Set(1080, 1920, 480);
  // This screen counts as a phone. The part with the default device type does not fit and destroys
  // its object during the adding, while the one for Mobile stays.
  auto& forTablets = Add<TabletBehaviour>([](auto& part) { part.destroyThisSceneObject = true; });
  auto& forPhones = Add<TabletBehaviour>([](auto& part) {
    part.destroyThisSceneObject = true;
    part.deviceType = TabletBehaviour::device::Mobile;
  });
  EXPECT_TRUE(forTablets.IsDestroyed());
  EXPECT_FALSE(forPhones.IsDestroyed());
}

}  // namespace Mokura
