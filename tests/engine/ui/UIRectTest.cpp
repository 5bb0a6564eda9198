/*
 * Checks how UI elements get their place and size, from the arithmetic of anchors and pivots to
 * canvases that are scaled or stand in the world. Expected rectangles are written as x, y, width
 * and height, with y growing upwards from the bottom left. Tests that change the screen, a scaler
 * or a canvas run a frame before they look at the result, while an element's own setters are
 * checked at once.
 */
#include "engine/ui/TestScreen.h"

namespace Engine {
namespace {

using UIRectTest = TestScreen;

TEST_F(UIRectTest, PlacementFollowsFromAnchorsPivotPositionAndSize) {
  UIRect& parent = AddElement(*canvas, "Parent").Pin(Anchor::BottomLeft, {200, 100}, {10, 20});
  UIRect& child = AddElement(parent, "Child");
  struct Case {
    Vec2 anchorMin, anchorMax, pivot, position, sizeDelta;
    // The size is the distance between the anchors plus sizeDelta, and position leads from the
    // anchors to the pivot. In the last case the anchors span x 50 to 150 at y 50, so the width is
    // 100; the pivot at the top lies at 50 + 10 = 60, and a height of 30 puts the bottom at 30.
    Rect inParent;
  };
  const Case cases[] = {
      {Anchor::Center, Anchor::Center, Anchor::Center, {0, 0}, {50, 20}, {75, 40, 50, 20}},
      {Anchor::TopLeft, Anchor::TopLeft, Anchor::TopLeft, {5, -5}, {50, 20}, {5, 75, 50, 20}},
      {{0, 0}, {1, 1}, Anchor::Center, {0, 0}, {-20, -10}, {10, 5, 180, 90}},
      {{0, 0}, {1, 1}, Anchor::BottomLeft, {4, 6}, {0, 0}, {4, 6, 200, 100}},
      {{0.25f, 0.5f}, {0.75f, 0.5f}, Anchor::Top, {0, 10}, {0, 30}, {50, 30, 100, 30}},
  };
  for (const Case& test : cases) {
    child.SetAnchors(test.anchorMin, test.anchorMax);
    child.SetPivot(test.pivot);
    child.SetAnchoredPosition(test.position);
    child.SetSizeDelta(test.sizeDelta);
    ExpectRect(child.AreaInParent(), test.inParent);
    Rect onScreen = test.inParent;
    // The parent's own corner is at {10, 20}, which is all that separates the two areas, as a unit
    // is a pixel here.
    onScreen.x += 10;
    onScreen.y += 20;
    ExpectRect(child.ScreenArea(), onScreen);
    // Holds for any anchors, since both offsets are measured from them and the distance between
    // the anchors drops out.
    EXPECT_EQ(child.OffsetMax() - child.OffsetMin(), child.SizeDelta());
  }
}

TEST_F(UIRectTest, OffsetsMoveOneCornerAndKeepTheOther) {
  UIRect& child = AddElement(*canvas, "Child").Fill({10, 20, 30, 40});  // left, right, top, bottom
  // 400 - 10 - 20 leaves a width of 370, and 300 - 30 - 40 a height of 230.
  ExpectRect(child.AreaInParent(), {10, 40, 370, 230});
  // Moves the left edge from 10 to 50, so 40 of the width are lost while the right and top edges
  // stay.
  child.SetOffsetMin({50, 40});
  ExpectRect(child.AreaInParent(), {50, 40, 330, 230});
  EXPECT_EQ(child.OffsetMax(), Vec2(-20, -30));
}

TEST_F(UIRectTest, AnElementMovedInTheWorldKeepsThatPlace) {
  UIRect& child = AddElement(*canvas, "Child");
  Frame();
  child.Owner().SetPosition({150, 60, 0});
  // The element hangs on the canvas's centre at {200, 150}, so a world position of {150, 60} is
  // {-50, -90} from there.
  EXPECT_EQ(child.AnchoredPosition(), Vec2(-50, -90));
  Frame();
  EXPECT_EQ(Vec2(child.Owner().Position()), Vec2(150, 60));

  UIRect& other = AddElement(*canvas, "Other").Pin(Anchor::BottomLeft, {100, 100});
  // By default a new parent leaves the element where it is in the world; its anchored position is
  // recalculated.
  child.Owner().SetParent(&other.Owner());
  Frame();
  EXPECT_EQ(Vec2(child.Owner().Position()), Vec2(150, 60));
  // With false the anchored position stays instead. Under the other parent, whose centre is {50,
  // 50}, it was {150, 60} - {50, 50} = {100, 10}.
  child.Owner().SetParent(&canvas->Owner(), false);
  EXPECT_EQ(child.AnchoredPosition(), Vec2(100, 10));
}

TEST_F(UIRectTest, ElementsFollowTheScreensSize) {
  UIRect& corner = AddElement(*canvas, "Corner").Pin(Anchor::TopRight, {20, 20});
  UIRect& inner = AddElement(AddElement(*canvas, "Wide").Fill(), "Inner").Fill(5);
  Frame();
  app.Service<Screen>().Set(800, 500, 96);
  Frame();
  // Pin at the top right puts the pivot there too, so the element's position is the corner of the
  // screen itself.
  EXPECT_EQ(corner.Owner().Position(), Vec3(800, 500, 0));
  ExpectRect(inner.ScreenArea(), {5, 5, 790, 490});
}

TEST_F(UIRectTest, TellsWhenTheLayoutChangedItsSize) {
  UIRect& wide = AddElement(*canvas, "Wide").Fill();
  UIRect& follower = AddElement(*canvas, "Follower");
  // Settles the first layout before anyone subscribes, so the count below starts with a size that
  // no longer changes.
  Frame();
  int calls = 0;
  wide.Resized.Subscribe(wide, [&] {
    ++calls;
    follower.SetSize(wide.Size());
  });
  Frame();
  EXPECT_EQ(calls, 0);
  app.Service<Screen>().Set(500, 300, 96);
  Frame();
  EXPECT_EQ(calls, 1);
  // The follower was resized inside the callback, and its new area has to be there after the same
  // frame.
  ExpectRect(follower.ScreenArea(), {0, 0, 500, 300});
}

TEST_F(UIRectTest, ScalersSizeTheUnit) {
  struct Case {
    CanvasScaleMode mode;
    Vec2 screen;
    // How many pixels a unit takes is the expected result, not an input.
    float dpi, match, pixels, pixelsPerPoint = 1;
  };
  const Case cases[] = {
      {CanvasScaleMode::ScaleWithScreenSize, {1080, 1920}, 400, 0, 3},
      {CanvasScaleMode::ScaleWithScreenSize, {1080, 1920}, 400, 1, 1.5f},
      {CanvasScaleMode::ScaleWithScreenSize, {1440, 640}, 400, 0.5f, std::sqrt(2.0f)},
      {CanvasScaleMode::ConstantPhysicalSize, {1080, 1920}, 480, 0, 3},
      {CanvasScaleMode::ConstantPhysicalSize, {1080, 1920}, 96, 0, 1},
      {CanvasScaleMode::ConstantPhysicalSize, {2160, 3840}, 192, 0, 2, 2},
      {CanvasScaleMode::ConstantPixelSize, {1080, 1920}, 480, 0, 2},
  };
  auto& scaler = *canvas->GetComponent<CanvasScaler>();
  // On 1080 x 1920 the width gives 1080 / 360 = 3 and the height 1920 / 1280 = 1.5; match 0 takes
  // the first and 1 the second. On 1440 x 640 they are 4 and 0.5, and match 0.5 gives their
  // geometric mean, the root of 2.
  scaler.referenceResolution = {360, 1280};
  // Counts for ConstantPixelSize, where the result is 2 whatever the dpi. By physical size, 480
  // dpi gives 3, or 160 units to the inch, but 96 dpi gives 1 rather than 0.6, and 192 dpi with
  // two pixels per point gives 2 rather than 1.2.
  scaler.scaleFactor = 2;
  for (const Case& test : cases) {
    app.Service<Screen>().pixelsPerPoint = test.pixelsPerPoint;
    app.Service<Screen>().Set(int(test.screen.x), int(test.screen.y), test.dpi);
    scaler.scaleMode = test.mode;
    scaler.matchWidthOrHeight = test.match;
    Frame();
    EXPECT_NEAR(canvas->PixelsPerUnit(), test.pixels, 1e-4f);
    EXPECT_NEAR(canvas->Frame().Size().x, test.screen.x / test.pixels, 0.01f);
  }
}

TEST_F(UIRectTest, CanvasesInTheWorldAreTouchedThroughTheCamera) {
  auto& camera = app.CreateObject("Camera").AddComponent<Camera>();
  camera.Owner().SetTag("MainCamera");
  canvas->space = CanvasSpace::World;
  // Makes the canvas of 200 x 100 units 2 x 1 in the world.
  canvas->Owner().SetLocalScale(Vec3(0.01f));
  canvas->Owner().SetPosition({0, 0, 5});
  canvas->Frame().SetSizeDelta({200, 100});
  Button& button = AddButton(*canvas, "Far");
  int clicks = 0;
  button.Clicked.Subscribe(button, [&] { ++clicks; });
  Frame();
  Vec2 middle = camera.WorldToScreen({0, 0, 5});
  EXPECT_LT(glm::distance(button.Frame().ScreenArea().Center(), middle), 0.1f);
  Tap(middle);
  // Misses the button, so the count of 1 below belongs to the tap in the middle.
  Tap(Vec2(10, 10));
  EXPECT_EQ(clicks, 1);
  auto isWheelTaken = [&] {
    auto& input = app.Service<Input>();
    input.PostMouseMove(middle);
    input.PostScroll({0, 1});
    Frame();
    return input.IsScrollUsed();
  };
  EXPECT_FALSE(isWheelTaken()) << "the camera has it, as beside the label";

  Canvas& screen = AddCanvas(app.CreateObject("Screen"));
  // A higher order doesn't bring the canvas in the world before one on the screen.
  canvas->order = 5;
  Box(screen, {50, 50});
  Frame();
  Tap(middle);
  EXPECT_EQ(clicks, 1) << "what lies on the screen comes first";
  EXPECT_TRUE(isWheelTaken());
  Destroy(screen.Owner());

  canvas->space = CanvasSpace::Camera;
  camera.Owner().SetPosition({3, 0, -20});
  Frame();
  // Now the canvas goes with the camera and fills its picture, wherever the camera stands and
  // whatever scale and size were set before.
  ExpectRect(canvas->Frame().ScreenArea(), {0, 0, 400, 300});
}

}  // namespace
}  // namespace Engine
