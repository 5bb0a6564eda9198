/*
 * Gives the UI tests a small app and the means to operate it as a user would. Each touch or key
 * goes through the app's Input service and is followed by one frame, so its effects can be checked
 * when the call returns. To have several events arrive in the same frame, a test posts them to
 * Input itself and calls Frame() afterwards.
 */
#pragma once
#include <gtest/gtest.h>

#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/text/Fonts.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UISystem.h"
#include "engine/ui/Widgets.h"

namespace Engine {

// A screen of 400 x 300 pixels with one canvas, where a unit is a pixel, and a hand that uses it.
class TestScreen : public testing::Test {
 protected:
  TestScreen() {
    // The macro has to be a string literal, as it is joined to the folder's name at compile time.
    Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
    app.Service<Screen>().Set(400, 300, 96);
    canvas = &AddCanvas(app.CreateObject("Canvas"));
  }

  void Frame() { app.Step(1.0f / 60); }
  void Down(Vec2 point, int finger = 0) { Post(TouchPhase::Began, point, finger); }
  void Move(Vec2 point, int finger = 0) { Post(TouchPhase::Moved, point, finger); }
  void Up(Vec2 point, int finger = 0) { Post(TouchPhase::Ended, point, finger); }
  // Takes two frames, one with the finger down and one with it up.
  void Tap(Vec2 point) {
    Down(point);
    Up(point);
  }
  void Tap(const Component& element) { Tap(CenterOf(element)); }
  // In steps of a frame each; the finger stays down.
  void Drag(Vec2 from, Vec2 by, int steps = 10) {
    Down(from);
    // The last step has the factor 1 and ends exactly at from + by. From {200, 100} by {0, 60},
    // the finger passes 106, 112 and so on up to 160.
    for (int i = 1; i <= steps; ++i) Move(from + by * (float(i) / float(steps)));
  }
  void Press(std::string key, bool shift = false, bool control = false) {
    Post({.key = std::move(key), .shift = shift, .control = control});
  }
  void Type(const std::string& text) { Post({.text = text}); }

  static Vec2 CenterOf(const Component& element) {
    // The element needs a UIRect on its own object, since the result isn't checked for null. After
    // adding to a layout, run a frame first, so that the area is the final one.
    return element.GetComponent<UIRect>()->ScreenArea().Center();
  }
  UIRect& Box(Parent parent, Vec2 size, std::string name = "Box") {
    UIRect& box = AddElement(parent, std::move(name));
    box.SetSizeDelta(size);
    box.Owner().AddComponent<Image>();
    return box;
  }

  App app;
  Canvas* canvas;

 private:
  void Post(TouchPhase phase, Vec2 point, int finger) {
    app.Service<Input>().PostTouch(finger, phase, point);
    Frame();
  }
  void Post(KeyPress press) {
    app.Service<Input>().PostKey(press, true);
    // Pressed and released within the same frame, so a key is not held across frames.
    app.Service<Input>().PostKey(press, false);
    Frame();
  }
};

inline void ExpectRect(const Rect& actual, const Rect& expected) {
  EXPECT_NEAR(actual.x, expected.x, 0.01f);
  EXPECT_NEAR(actual.y, expected.y, 0.01f);
  EXPECT_NEAR(actual.width, expected.width, 0.01f);
  EXPECT_NEAR(actual.height, expected.height, 0.01f);
}

}  // namespace Engine
