/*
 * Checks how raw events posted between frames appear to code that reads input once per frame. The
 * tests post touches, keys, mouse actions or a loss of focus, let Frame() advance the app by one
 * step, and then read the state of that frame. Several events may wait for one frame, so the order
 * of posting and the number of frames before each check both matter.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

class InputTest : public testing::Test {
 protected:
  App app;
  // Has to stay below app, since members are initialised in order and this reference is obtained
  // from it.
  Input& input = app.Service<Input>();
  // The mirrored touch is computed from this size, so other numbers here would change its expected
  // position.
  void SetUp() override { app.Service<Screen>().Set(1000, 600, 100); }
  void Frame() { app.Step(0.02f); }
};

// All four events wait before the first frame, yet each frame shows one phase. The finger number
// is used again, so the second Began has to wait until Ended was shown. The fifth frame has no
// event left and reports Stationary.
TEST_F(InputTest, ShowsEachPhaseOfATouchEvenWhenAllOfItHappensBetweenTwoFrames) {
  input.PostTouch(3, TouchPhase::Began, {10, 10});
  input.PostTouch(3, TouchPhase::Moved, {15, 10});
  input.PostTouch(3, TouchPhase::Ended, {20, 10});
  input.PostTouch(3, TouchPhase::Began, {50, 50});

  std::vector<std::pair<TouchPhase, float>> seen;
  for (int frame = 0; frame < 5; ++frame) {
    Frame();
    ASSERT_EQ(input.Touches().size(), 1u);
    seen.push_back({input.Touches()[0].phase, input.Touches()[0].position.x});
  }
  EXPECT_EQ(seen, (decltype(seen){{TouchPhase::Began, 10},
                                  {TouchPhase::Moved, 15},
                                  {TouchPhase::Ended, 20},
                                  {TouchPhase::Began, 50},
                                  {TouchPhase::Stationary, 50}}));
}

// Only the order of posting differs. If the second finger lands before the first lifts, the frame
// shows both, and the first is still Stationary because its end is held back. Otherwise the frame
// shows the first as Ended, and the second comes later.
TEST_F(InputTest, ShowsWhetherTwoFingersWereDownTogether) {
  for (bool areTogether : {true, false}) {
    input.PostTouch(1, TouchPhase::Began, {10, 10});
    Frame();
    if (areTogether) input.PostTouch(2, TouchPhase::Began, {50, 50});
    input.PostTouch(1, TouchPhase::Ended, {10, 10});
    if (!areTogether) input.PostTouch(2, TouchPhase::Began, {50, 50});
    Frame();
    EXPECT_EQ(input.Touches().size(), areTogether ? 2u : 1u);
    EXPECT_EQ(input.Touches()[0].phase, areTogether ? TouchPhase::Stationary : TouchPhase::Ended);
    input.PostTouch(2, TouchPhase::Ended, {50, 50});
    // Lets the phases held back run out, because both rounds share one input and the next must
    // start without touches.
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_TRUE(input.Touches().empty());
  }
}

TEST_F(InputTest, SumsMovementsOfAFrame) {
  input.PostTouch(0, TouchPhase::Began, {10, 10});
  Frame();
  input.PostTouch(0, TouchPhase::Moved, {12, 10});
  input.PostTouch(0, TouchPhase::Moved, {17, 11});
  Frame();
  // The delta spans both moves since the last frame: 17 - 10 = 7 and 11 - 10 = 1.
  EXPECT_EQ(input.Touches()[0].delta, Vec2(7, 1));
  EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Moved);
  EXPECT_EQ(input.Touches()[0].startPosition, Vec2(10, 10));
}

TEST_F(InputTest, TakesTheLeftButtonForATouchAndMirrorsItWithControl) {
  input.PostKey({.key = "Control_L"}, true);
  input.PostMouseButton(MouseButton::Left, true, {400, 300});
  Frame();
  Frame();
  input.PostMouseMove({300, 200});
  Frame();
  ASSERT_EQ(input.Touches().size(), 2u);
  EXPECT_EQ(input.Touches()[0].position, Vec2(300, 200));
  // Mirrored through the middle of the screen: 1000 - 300 = 700 and 600 - 200 = 400.
  EXPECT_EQ(input.Touches()[1].position, Vec2(700, 400));
  input.PostMouseButton(MouseButton::Left, false, {300, 200});
  Frame();
  EXPECT_TRUE(input.WasMouseButtonReleased(MouseButton::Left));
  Frame();
  EXPECT_TRUE(input.Touches().empty());
}

TEST_F(InputTest, TakesADragWithTheRightButtonForTwoFingersButNotAClick) {
  input.PostMouseButton(MouseButton::Right, true, {400, 300});
  Frame();
  EXPECT_TRUE(input.Touches().empty());
  input.PostMouseMove({400, 350});
  Frame();
  EXPECT_EQ(input.Touches().at(0).position.y, 300) << "from where the button went down";
  // The touches began at 300 and catch up with the mouse at 350 here, so the next delta is 370 -
  // 350 = 20.
  Frame();
  input.PostMouseMove({400, 370});
  Frame();
  ASSERT_EQ(input.Touches().size(), 2u);
  EXPECT_EQ(input.Touches()[0].delta, Vec2(0, 20));
  EXPECT_EQ(input.Touches()[1].delta, Vec2(0, 20));
  input.PostMouseButton(MouseButton::Right, false, {400, 370});
  Frame();
  Frame();
  EXPECT_TRUE(input.Touches().empty());
}

TEST_F(InputTest, TellsPressedKeysFromRepeats) {
  input.PostKey({.key = "a", .text = "a"}, true);
  Frame();
  EXPECT_TRUE(input.WasKeyPressed("a"));
  // A second press without a release between counts as a repeat: KeyPresses() lists it, but
  // WasKeyPressed() ignores it.
  input.PostKey({.key = "a", .text = "a"}, true);
  Frame();
  EXPECT_FALSE(input.WasKeyPressed("a"));
  EXPECT_TRUE(input.KeyPresses().at(0).isRepeat);
  input.PostKey({.key = "a"}, false);
  Frame();
  EXPECT_FALSE(input.IsKeyDown("a"));
}

TEST_F(InputTest, HoldsNothingAfterTheFocusIsLost) {
  input.PostKey({.key = "Shift_L"}, true);
  input.PostMouseButton(MouseButton::Left, true, {1, 1});
  Frame();
  input.PostFocusLost();
  Frame();
  EXPECT_FALSE(input.IsKeyDown("Shift_L"));
  EXPECT_FALSE(input.IsMouseButtonDown(MouseButton::Left));
  // The touch is shown for one more frame, as Canceled and not Ended, so readers can tell it from
  // a lifted finger.
  EXPECT_EQ(input.Touches().at(0).phase, TouchPhase::Canceled);
  Frame();
  EXPECT_TRUE(input.Touches().empty());
}

}  // namespace
}  // namespace Engine
