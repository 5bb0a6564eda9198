/*
 * Drives a scrolling list through posted touches, wheel steps and keys, and reads the result from
 * where its content has moved. The fixture builds a 200 x 200 window in the middle of the screen
 * over ten rows of 100, so 800 units can be scrolled. A vertical position of 1 is the top and 0
 * the bottom, while Scrolled() counts units down from the top. Some tests add a button, a text
 * input or a second, horizontal view to see who gets a gesture.
 */
#include "engine/ui/TestScreen.h"

namespace Engine {
namespace {

class ScrollViewTest : public TestScreen {
 protected:
  ScrollViewTest() {
    view = &AddScrollView(*canvas);
    // On the 400 x 300 screen the window covers x 100 to 300 and y 50 to 250, so the points
    // touched below lie inside it.
    view->Frame().Pin(Anchor::Center, {200, 200});
    view->content->GetComponent<VerticalLayout>()->spacing = 0;
    for (int i = 0; i < 10; ++i) Box(*view->content, {0, 0}).Prefer({-1, 100});
    // Lays the rows out once; the positions that the tests start from depend on their sizes.
    Frame();
  }
  float Scrolled() const { return view->content->AnchoredPosition().y; }
  ScrollView* view;
};

TEST_F(ScrollViewTest, FollowsTheFingerAndGlidesToRest) {
  EXPECT_EQ(view->VerticalPosition(), 1);
  Drag({200, 100}, {0, 60});
  EXPECT_NEAR(Scrolled(), 60, 0.5f);
  Up({200, 160});
  float released = Scrolled();
  // Without a finger the list has to cover more than 5 further units in a tenth of a second, and
  // be at a full stop 4 seconds later.
  app.Run(0.1);
  EXPECT_GT(Scrolled(), released + 5);
  app.Run(4);
  EXPECT_EQ(view->Velocity(), Vec2(0));
}

TEST_F(ScrollViewTest, FollowsAFingerThatIsQuickerThanTheFrames) {
  auto& input = app.Service<Input>();
  // The whole gesture is queued before the first frame, so no frame runs between its events, and
  // still its 60 units have to count.
  input.PostTouch(0, TouchPhase::Began, {200, 100});
  input.PostTouch(0, TouchPhase::Moved, {200, 160});
  input.PostTouch(0, TouchPhase::Ended, {200, 160});
  for (int i = 0; i < 3; ++i) app.Step(0.2f);
  EXPECT_GE(Scrolled(), 60);
}

TEST_F(ScrollViewTest, BelongsToOneFingerAtATime) {
  Button& button = AddButton(*view->content, "OK");
  // The second row puts the button below the first one, where finger 0 goes down.
  button.Owner().SetSiblingIndex(1);
  int clicks = 0;
  button.Clicked.Subscribe(button, [&] { ++clicks; });
  Frame();
  Vec2 center = CenterOf(button);
  Down({200, 200});
  Down(center, 1);
  for (int i = 1; i <= 5; ++i) {
    Move(Vec2(200, 200 + 10 * i));
    // The second finger pulls the other way at the same pace, so a view that listened to both
    // would not stay at 10 * i.
    Move(center - Vec2(0, 10 * i), 1);
    EXPECT_NEAR(Scrolled(), 10 * i, 0.5f);
  }
  Up({200, 250});
  float scrolled = Scrolled();
  // Finger 1 was left 50 below the centre; going to 20 below it is a way of 30 up, counted from
  // where the list is now.
  Move(center - Vec2(0, 20), 1);
  EXPECT_NEAR(Scrolled(), scrolled + 30, 5) << "then the other one may go on";
  Up(center - Vec2(0, 20), 1);

  // Lets the glide run out, so that the next part starts from a list at rest.
  app.Run(3);
  view->SetVerticalPosition(1);
  Frame();
  Down(center, 1);
  Drag({200, 200}, {0, 10});
  Up({200, 210});
  Up(center, 1);
  EXPECT_EQ(clicks, 0) << "a finger that only holds on";
}

TEST_F(ScrollViewTest, OvershootsAndComesBackAsItsMovementSays) {
  Drag({200, 200}, {0, -100});
  // Past its end the list gives way by less than the finger's 100 units, then springs back to 0
  // when released.
  EXPECT_LT(Scrolled(), -20);
  EXPECT_GT(Scrolled(), -60);
  EXPECT_GT(view->VerticalPosition(), 1);
  Up({200, 100});
  app.Run(2);
  EXPECT_NEAR(Scrolled(), 0, 0.01f);

  view->movement = ScrollMovement::Clamped;
  Drag({200, 200}, {0, -100});
  EXPECT_EQ(Scrolled(), 0);
  Up({200, 100});
  view->movement = ScrollMovement::Free;
  // A quarter of the 800 units beyond the top is -200, and free movement leaves the list there.
  view->SetVerticalPosition(1.25f);
  app.Run(1);
  EXPECT_NEAR(Scrolled(), -200, 0.01f);
}

TEST_F(ScrollViewTest, PositionsCountWhatWasJustAdded) {
  Vec2 reported(-1);
  view->ValueChanged.Subscribe(*view, [&](Vec2 position) { reported = position; });
  Box(*view->content, {0, 0}).Prefer({-1, 300});
  view->SetVerticalPosition(0);
  // No frame has run since the row was added, yet it counts: 1000 + 300 high, less the window's
  // 200, makes 1100.
  EXPECT_EQ(Scrolled(), 1100);
  Frame();
  EXPECT_EQ(reported.y, 0);
  view->ScrollTo(*view->content->Owner().Child(2)->GetComponent<UIRect>());
  // Two rows of 100 lie above the third, so its top edge meets that of the window.
  EXPECT_EQ(Scrolled(), 200);
  auto& input = app.Service<Input>();
  input.PostMouseMove({200, 150});
  input.PostScroll({0, 2});
  Frame();
  EXPECT_EQ(Scrolled(), 200 - 2 * view->wheelStep);
  EXPECT_TRUE(input.IsScrollUsed());
}

TEST_F(ScrollViewTest, TheTabKeyLeadsToWhatIsOutOfSight) {
  Button &first = AddButton(*view->content->Owner().Child(0), "First"),
         &last = AddButton(*view->content->Owner().Child(9), "Last");
  Frame();
  first.Focus();
  Press("Tab");
  EXPECT_TRUE(last.HasFocus());
  // The last row begins 900 down and the window shows 200, so anything of it comes into sight only
  // beyond 700.
  EXPECT_GT(Scrolled(), 700);
}

// A horizontal strip in a vertical page.
ScrollView& AddStrip(UIRect& page) {
  ScrollView& strip = AddScrollView(page, "Strip");
  strip.Owner().SetSiblingIndex(0);
  strip.Frame().Prefer({-1, 100});
  strip.horizontal = true;
  strip.vertical = false;
  strip.content->SetAnchors(Anchor::BottomLeft, Anchor::BottomLeft);
  strip.content->SetSize({600, 100});
  // Switched off so that the width of 600 set above stays and there is something to scroll.
  strip.content->Owner().GetComponent<SizeFitter>()->SetEnabled(false);
  return strip;
}

TEST_F(ScrollViewTest, FollowsTheFingersOnATouchpad) {
  ScrollView& strip = AddStrip(*view->content);
  auto& input = app.Service<Input>();
  input.PostMouseMove({200, 230});
  Frame();
  struct {
    // The larger part of each step picks the view: {1.5, 0.1} moves the strip by -1.5 and leaves
    // the page, {0.1, -1} moves the page by 1 and leaves the strip at -0.5.
    Vec2 steps;
    float strip, page;  // where they are then, in steps
  } moves[] = {{{1.5f, 0.1f}, -1.5f, 0}, {{-1, 0}, -0.5f, 0}, {{0.1f, -1}, -0.5f, 1}};
  for (auto& move : moves) {
    input.PostScroll(move.steps);
    Frame();
    EXPECT_NEAR(strip.content->AnchoredPosition().x, move.strip * strip.wheelStep, 0.01f);
    EXPECT_NEAR(Scrolled(), move.page * view->wheelStep, 0.01f);
  }
  // With the page unable to move, the strip takes the vertical step itself, from -0.5 to -1.5.
  view->vertical = false;
  input.PostScroll({0, -1});
  Frame();
  EXPECT_NEAR(strip.content->AnchoredPosition().x, -1.5f * strip.wheelStep, 0.01f)
      << "a wheel moves rows, too";
}

TEST_F(ScrollViewTest, ADragAcrossGoesToTheViewAround) {
  ScrollView& strip = AddStrip(*view->content);
  Frame();
  Drag({200, 200}, {-50, 4});
  EXPECT_TRUE(strip.IsDragging());
  EXPECT_EQ(Scrolled(), 0);
  Up({150, 204});
  // The strip must have stopped gliding, or the exact comparison with its place below would fail.
  app.Run(3);
  float along = strip.content->AnchoredPosition().x;
  Drag({200, 200}, {4, 50});
  EXPECT_FALSE(strip.IsDragging());
  EXPECT_GT(Scrolled(), 30);
  EXPECT_EQ(strip.content->AnchoredPosition().x, along);

  // An app can pass the running drag on, also later and with a copy of the event.
  PointerEvent kept{.id = 0};
  kept.HandDragTo(strip.Owner());
  EXPECT_TRUE(strip.IsDragging());
  EXPECT_FALSE(view->IsDragging());
  Up({204, 250});
  EXPECT_FALSE(strip.IsDragging());
}

TEST_F(ScrollViewTest, AButtonInsideIsClickedUnlessTheListMoves) {
  Button& button = AddButton(*view->content, "OK");
  button.Owner().SetSiblingIndex(0);
  int clicks = 0;
  button.Clicked.Subscribe(button, [&] { ++clicks; });
  Frame();
  Tap(button);
  EXPECT_EQ(clicks, 1);
  Vec2 center = CenterOf(button);
  // The finger comes up over the button's moved place, but since the list took the drag, the count
  // stays at 1.
  Drag(center, {0, 40});
  Up(center + Vec2(0, 40));
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, AFormMovesAlsoByItsTextInputs) {
  TextInput& input = AddTextInput(*view->content, "Name");
  input.Owner().SetSiblingIndex(0);
  input.SetText("Anna");
  Frame();
  Vec2 center = CenterOf(input);
  // A drag mostly along the line is left to the text input; the one mostly upwards below moves the
  // list and leaves nothing focused.
  Drag(center, {40, 4});
  EXPECT_FALSE(view->IsDragging());
  Up(center + Vec2(40, 4));
  Drag(center, {4, 40});
  EXPECT_TRUE(view->IsDragging());
  EXPECT_GT(Scrolled(), 20);
  EXPECT_EQ(app.Service<EventSystem>().Focused(), nullptr);
}

}  // namespace
}  // namespace Engine
