/*
 * Checks which element a touch or the mouse reaches, and which events follow in which order.
 * Recorders write their object's name and the event into one log of the fixture; Take() hands it
 * over and empties it, so each expectation covers only what happened since the last one. Other
 * tests ask the EventSystem or the Input service directly what lies at a point. Time matters too:
 * long presses, double clicks and fades depend on how long the app runs between two steps.
 */
#include "engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct Recorder : Component, PressHandler, ClickHandler, DragHandler, LongPressHandler, HoverHandler {
  std::string* log = nullptr;
  void Write(const char* what) {
    // Without a log the recorder stays silent.
    if (log) *log += std::string(Owner().Name()) + " " + what + "; ";
  }
  void HandlePointerDown(PointerEvent&) override { Write("down"); }
  void HandlePointerUp(PointerEvent&) override { Write("up"); }
  void HandleClick(PointerEvent&) override { Write("click"); }
  void HandleDragBegin(PointerEvent&) override { Write("begin"); }
  // Writes nothing, so the expected logs don't depend on how many moves a drag is made of.
  void HandleDrag(PointerEvent&) override {}
  void HandleDragEnd(PointerEvent&) override { Write("end"); }
  void HandleLongPress(PointerEvent&) override { Write("hold"); }
};

class PointerTest : public TestScreen {
 protected:
  UIRect& Recording(Parent parent, std::string name, Rect area) {
    UIRect& box = Box(parent, area.Size(), std::move(name));
    // The area counts from the parent's bottom left corner, not from the screen's.
    box.Pin(Anchor::BottomLeft, area.Size(), area.Min());
    box.Owner().AddComponent<Recorder>().log = &log;
    return box;
  }
  // Empties the log while returning it, so calling it twice in a row gives "" the second time.
  std::string Take() { return std::exchange(log, ""); }
  std::string log;
};

TEST_F(PointerTest, TapsDragsAndLongPresses) {
  Recording(*canvas, "A", {0, 0, 100, 100});
  Tap(Vec2(50, 50));
  EXPECT_EQ(Take(), "A down; A up; A click; ");
  // After a drag the release comes before the end of the drag, and no click follows.
  Drag({50, 50}, {40, 0});
  Up({90, 50});
  EXPECT_EQ(Take(), "A down; A begin; A up; A end; ");
  Down({50, 50});
  Move({200, 50});  // away: with a drag handler this is a drag, and never a click
  Up({200, 50});
  EXPECT_EQ(Take(), "A down; A begin; A up; A end; ");
  Down({50, 50});
  // Long enough for a long press. It uses up the touch, so the release brings no click.
  app.Run(0.6);
  Up({50, 50});
  EXPECT_EQ(Take(), "A down; A hold; A up; ");
}

TEST_F(PointerTest, TheTopmostElementGetsTheTouchAndItsAncestorsWhatItDoesNotHandle) {
  UIRect& below = Recording(*canvas, "Below", {0, 0, 100, 100});
  Recording(*canvas, "Above", {50, 0, 100, 100});
  // Has no handler of its own: a tap on it goes up to Below. It lies at x < 20, out of reach of
  // Above, which starts at 50.
  UIRect& plain = Box(below, {20, 20}, "Plain").Pin(Anchor::BottomLeft, {20, 20});
  Tap(Vec2(75, 50));
  EXPECT_EQ(Take(), "Above down; Above up; Above click; ");
  Tap(plain);
  EXPECT_EQ(Take(), "Below down; Below up; Below click; ");

  Canvas& popups = AddCanvas(app.CreateObject("Popups"), 10);
  Recording(popups, "Popup", {0, 0, 400, 300});
  Frame();
  Tap(Vec2(75, 50));
  EXPECT_EQ(Take(), "Popup down; Popup up; Popup click; ");
  // Sends the popup behind the other canvas. The tap right after it comes too soon and is dropped;
  // only after 0.4 seconds does the same place count as a new target.
  popups.order = -1;
  Tap(Vec2(75, 50));
  EXPECT_EQ(Take(), "") << "the second click of a double click isn't for what appeared there";
  app.Run(0.4);
  Tap(Vec2(75, 50));
  EXPECT_EQ(Take(), "Above down; Above up; Above click; ");
  // Among siblings the later one is on top, so this turns the order of Below and Above around.
  below.Owner().MoveToFront();
  app.Run(0.4);
  Tap(Vec2(75, 50));
  EXPECT_EQ(Take(), "Below down; Below up; Below click; ");
  Destroy(below.Owner());  // gone for touches at once
  // Asked without a frame in between, so a destroyed object must be left out from the moment of
  // Destroy.
  EXPECT_EQ(app.Service<EventSystem>().FindAt({75, 50})->Name(), "Above");
}

TEST_F(PointerTest, WhatLetsTouchesThrough) {
  // The holder is 60 wide and the box in it 100, so x = 80 is on the box but outside the holder.
  // Without clipping, the part that sticks out still catches touches.
  UIRect& holder = AddElement(*canvas, "Holder").Pin(Anchor::BottomLeft, {60, 300});
  UIRect& box = Recording(holder, "A", {0, 0, 100, 100});
  auto& events = app.Service<EventSystem>();
  EXPECT_TRUE(events.IsOverUI({80, 50}));
  // Adding, disabling and changing components acts on the very next query; no frame runs in this
  // test.
  auto& clip = holder.Owner().AddComponent<ClipArea>();
  EXPECT_FALSE(events.IsOverUI({80, 50}));
  EXPECT_TRUE(events.IsOverUI({50, 50}));
  clip.SetEnabled(false);
  EXPECT_TRUE(events.IsOverUI({80, 50}));
  auto& group = holder.Owner().AddComponent<CanvasGroup>();
  group.blocksTouches = false;
  EXPECT_FALSE(events.IsOverUI({80, 50}));
  group.blocksTouches = true;
  group.alpha = 0;  // what can't be seen still catches
  EXPECT_TRUE(events.IsOverUI({80, 50}));
  box.GetComponent<Image>()->catchesTouches = false;
  EXPECT_FALSE(events.IsOverUI({80, 50}));
}

TEST_F(PointerTest, TouchesThatBeginOnAnElementAreMarkedAsItsOwn) {
  Box(Recording(*canvas, "A", {0, 0, 100, 100}), {90, 90}, "Part of A");
  auto& input = app.Service<Input>();
  // The touch lands on the inner box, which has no handler. That box is reported as the element,
  // while the recorder above it makes the touch count as one on a control.
  Down({50, 50});
  EXPECT_TRUE(input.Touches()[0].isOnControl);
  EXPECT_EQ(input.Touches()[0].element->Name(), "Part of A");
  // The mark is set when the touch begins and stays while it moves over empty space. A new touch
  // that begins at the same place doesn't get it.
  Move({300, 200});
  EXPECT_TRUE(input.Touches()[0].isOnControl);
  Up({300, 200});
  Down({300, 200});
  EXPECT_FALSE(input.Touches()[0].isOnControl);
  EXPECT_FALSE(app.Service<EventSystem>().IsPointerOverUI());
}

TEST_F(PointerTest, AFailingHandlerDoesNotKeepTheOthersFromTheEvent) {
  UIRect& box = Recording(*canvas, "A", {0, 0, 100, 100});
  auto& signals = box.Owner().AddComponent<PointerSignals>();
  int calls = 0;
  signals.Pressed.Subscribe(signals, [](PointerEvent&) { throw std::runtime_error("broken on purpose"); });
  // A second component of the same type on the same object. It must get the event although the
  // handler of the first one throws, and the recorder must still see the release and the click.
  box.Owner().AddComponent<PointerSignals>().Pressed.Subscribe(signals, [&](PointerEvent&) { ++calls; });
  Tap(Vec2(50, 50));
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(Take(), "A down; A up; A click; ");
}

TEST_F(PointerTest, TheMouseHoversAndScrolls) {
  Button& button = AddButton(*canvas, "OK");
  // Without a fade the tint is exact in the next frame, so this test needs no waits.
  button.colors.fadeSeconds = 0;
  auto& input = app.Service<Input>();
  Frame();
  // Posted input takes effect in the frame that follows, so each step needs its own Frame() before
  // the tint is compared.
  input.PostMouseMove(CenterOf(button));
  Frame();
  EXPECT_EQ(button.GetComponent<RoundedRect>()->Tint(), button.colors.hovered);
  input.PostMouseButton(MouseButton::Left, true, CenterOf(button));
  Frame();
  EXPECT_EQ(button.GetComponent<RoundedRect>()->Tint(), button.colors.pressed);
  input.PostMouseButton(MouseButton::Left, false, CenterOf(button));
  input.PostMouseMove({5, 5});
  // Only empty canvas lies under the pointer here, so nothing uses the scroll.
  input.PostScroll({0, 1});
  Frame();
  Frame();
  EXPECT_EQ(button.GetComponent<RoundedRect>()->Tint(), button.colors.normal);
  EXPECT_FALSE(input.IsScrollUsed());
}

}  // namespace
}  // namespace Engine
