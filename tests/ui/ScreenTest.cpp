/*
 * Checks how the interface adapts to screen size, density, platform and safe area. Tests set these
 * on the Screen and Device services or raise UI events, then read anchors, sizes and scaler
 * values. Panels react to a new screen or event without a frame in between, while the canvas
 * scalers are read after a scene has loaded and a frame has run. Whether web panels may leave the
 * safe area is also kept in the preferences, so it reaches panels made later.
 */
#include "core/device/TabletDetector.h"
#include "core/events/EventManager.h"
#include "engine/device/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/TestScreen.h"
#include "support/TemporaryHome.h"
#include "ui/resting/CanvasTabletScaler.h"
#include "ui/resting/Notch.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura {

namespace {

// TemporaryHome comes first among the bases, so it is set up before the app of TestScreen and
// taken down after it.
class Screens : private TemporaryHome, public TestScreen {
 protected:
  void SetScreen(int width, int height, float dpi, Rect safeArea = {}) {
    app.Service<Screen>().Set(width, height, dpi, safeArea);
  }
  SafeAreaController& AddPanel(bool isWebView) {
    return AddElement(*canvas, "Panel")
        .Fill()
        .Owner()
        .AddComponent<SafeAreaController>([&](SafeAreaController& made) { made.isPanelWebview = isWebView; });
  }
};

TEST_F(Screens, ATabletIsALargeAndroidDevice) {
  // The diagonal in inches decides: 1080 by 1920 at 480 is about 4.6, and 1600 by 2560 at 320
  // about 9.4. Exactly 6.8 (a diagonal of 680 at 100) is still no tablet, so the limit itself is
  // excluded. A density of 0 has to give a tablet here, and the same large screen on iOS doesn't.
  struct {
    int width, height;
    float dpi;
    Platform platform;
    bool isTablet;
  } cases[] = {
      {1080, 1920, 480, Platform::Android, false}, {1600, 2560, 320, Platform::Android, true},
      {408, 544, 100, Platform::Android, false},  // 6.8 inches exactly
      {1600, 2560, 320, Platform::Ios, false},     {1600, 2560, 0, Platform::Android, true},
  };
  for (auto& device : cases) {
    SetScreen(device.width, device.height, device.dpi);
    app.Service<Device>().platform = device.platform;
    EXPECT_EQ(TabletDetector::TabletDevice(), device.isTablet) << device.width << " at " << device.dpi;
  }
}

TEST_F(Screens, ACanvasIsScaledByWhatCountsOnTheDevice) {
  app.Service<Device>().platform = Platform::Android;
  // Both scenes are built alike, so a difference in the results comes from the scene's name.
  for (const char* name : {"Main", "Viewer"}) {
    app.RegisterScene(name, [](AppScene& scene) {
      SceneObject& object = scene.CreateObject("Canvas");
      AddCanvas(object);
      object.AddComponent<DeviceCanvasScaler>();
      object.AddComponent<CanvasTabletScaler>().setMatchWidthOrHeight = false;
    });
  }
  // In "Viewer" the match depends on the orientation, 0 when high and 0.5 when wide, while "Main"
  // has 0.5 even when high. The last screen measures about 9.2 inches at 480, which makes it a
  // tablet with a match and reference of its own.
  struct {
    const char* scene;
    int width, height;
    float match;
    Vec2 reference;
  } cases[] = {
      {"Main", 1080, 1920, 0.5f, {390, 844}},
      {"Viewer", 1080, 1920, 0, {390, 844}},
      {"Viewer", 1920, 1080, 0.5f, {390, 844}},
      {"Viewer", 2160, 3840, 1, {1024, 2350}},  // a tablet
  };
  for (auto& device : cases) {
    SetScreen(device.width, device.height, 480);
    app.LoadScene(device.scene);
    Frame();
    auto& scaler = *app.FindComponent<CanvasScaler>();
    EXPECT_EQ(scaler.matchWidthOrHeight, device.match) << device.scene << " " << device.width;
    EXPECT_EQ(scaler.referenceResolution, device.reference) << device.scene << " " << device.width;
  }
}

TEST_F(Screens, APanelKeepsFreeOfTheNotch) {
  SafeAreaController& panel = AddPanel(false);
  SetScreen(1125, 2436, 458, {0, 132, 1125, 2172});
  // The anchors are shares of the screen's height: 132 / 2436 = 0.0542 below and (132 + 2172) /
  // 2436 = 0.9458 above. The panel was made before the screen changed, so it has to follow.
  EXPECT_NEAR(panel.Frame().AnchorMin().y, 0.0541872f, 1e-5f);
  EXPECT_NEAR(panel.Frame().AnchorMax().y, 0.9458128f, 1e-5f);
  EXPECT_EQ(panel.Frame().AnchorMax().x, 1);
}

TEST_F(Screens, TheWebPageMayCoverTheWholeScreenAndThisIsRemembered) {
  SetScreen(400, 300, 96, {0, 30, 400, 240});
  SafeAreaController &webView = AddPanel(true), &other = AddPanel(false);
  int measured = 0;
  // Listeners measure the panel when they are told, so the event must come after the new size is
  // in place: 240 inside the safe area, 300 outside.
  auto listener = Listen<UIEvents::OnRectTransformDimensionsChangeEvent>([&](auto&) {
    ++measured;
    EXPECT_FLOAT_EQ(webView.Frame().Size().y, webView.ConformY ? 240.0f : 300.0f) << "told after the change";
  });
  Raise(UIEvents::RenderOutsideSafeArea(true));
  EXPECT_GT(measured, 0);
  // A web panel made after the event starts with the stored choice. The ordinary panel keeps to
  // the safe area throughout.
  EXPECT_EQ(AddPanel(true).Frame().Size().y, 300) << "also after a restart";
  EXPECT_FLOAT_EQ(other.Frame().Size().y, 240);
  Raise(UIEvents::RenderOutsideSafeArea(false));
  EXPECT_FLOAT_EQ(webView.Frame().Size().y, 240);
  EXPECT_EQ(app.Service<Preferences>().GetText("isRenderOutsideSafeArea"), "False");
}

TEST_F(Screens, TheNotchIsColouredByEvents) {
  UIRect& bar = Box(*canvas, {400, 30});
  auto& panel = bar.Owner().AddComponent<UIPanel>();
  auto& notch = app.CreateObject("Notch").AddComponent<Notch>([&](Notch& made) {
    made.notchPanel = panel;
    made.notchImage = bar.GetComponent<Image>();
  });
  Raise(UIEvents::ShowNotchEvent({1, 0, 0}));
  // A colour with all parts 0 shows the notch but leaves the red from before.
  Raise(UIEvents::ShowNotchEvent({0, 0, 0, 0}));
  EXPECT_TRUE(panel.IsShow());
  EXPECT_EQ(notch.notchImage->color, (Color{1, 0, 0}));
  Raise(UIEvents::HideNotchEvent());
  EXPECT_FALSE(panel.IsShow());
}

TEST_F(Screens, ContentMovesOutOfANotchOfKnownHeight) {
  canvas->GetComponent<CanvasScaler>()->referenceResolution = {1280, 720};
  UIRect& content = Box(*canvas, {10, 10}, "Content").Fill();
  auto& checker = app.CreateObject("Checker").AddComponent<NotchChecker>();
  checker.canvases = {Ref<Canvas>(canvas)};
  checker.leftBlocker = Box(app.CreateObject("Bars"), {10, 300});
  checker.MyOrientationChangeCode(ScreenOrientation::LandscapeLeft);
  // The same orientation again must not wrap the content a second time: the canvas keeps a single
  // child, "SafeArea".
  checker.MyOrientationChangeCode(ScreenOrientation::LandscapeLeft);
  EXPECT_EQ(canvas->Owner().ChildCount(), 1u);
  EXPECT_EQ(content.Owner().Parent()->Name(), "SafeArea");
  EXPECT_EQ(content.Size(), Vec2(400 - 2 * 60, 300));
  EXPECT_TRUE(checker.leftBlocker->Owner().IsActive());
  // Only the orientation is passed in; the screen stays 400 by 300. The 60 at both ends therefore
  // move from the width (280 left) to the height (180 left), and the width is whole again.
  checker.MyOrientationChangeCode(ScreenOrientation::Portrait);
  EXPECT_EQ(content.Size(), Vec2(400, 300 - 2 * 60));
  EXPECT_FALSE(checker.leftBlocker->Owner().IsActive());
}

}  // namespace

}  // namespace Mokura
