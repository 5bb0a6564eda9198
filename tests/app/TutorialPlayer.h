/*
 * Plays the editor's tutorial by answering each card with the taps, drags or wheel turns it asks
 * for. Steps ties the beginning of a card's text to an action; a test calls WaitFor and then Play
 * for one step after the other, in the order of the list. The actions work out their screen points
 * from where the laptop, its target and the gizmo are at that moment, so they can be repeated
 * after a partial success. Drags go through Move, which turns them into touches or mouse events
 * and steps the app after each.
 */
#pragma once
#include <cmath>

#include "app/AppDriver.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/transform/TransformTool.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

// Somebody who does what the editor's tutorial asks for, with fingers or with a mouse.
class TutorialPlayer {
 public:
  struct Step {
    // Needs to be just long enough to tell the cards apart: two of them begin with "Alright!" and
    // differ in the next word.
    const char* message;  // how the card begins
    void (TutorialPlayer::*act)();
  };
  static std::vector<Step> Steps() {
    using Player = TutorialPlayer;
    // The order is that of the tutorial, and tests also pick steps by their index. Rewording a
    // card means changing its beginning here, or WaitFor will not find it.
    return {{"Don't worry", &Player::Start},
            {"Alright! We're", &Player::TapNext},
            {"Can't find", &Player::Zoom},
            {"Still can't", &Player::Turn},
            {"Great job", &Player::Pan},
            {"Okay, back", &Player::TapLaptop},
            {"Lift the object", &Player::Lift},
            {"Now move", &Player::Move},
            {"Perfect! Just", &Player::TurnUpright},
            {"Alright! Now", &Player::LookFromAbove},
            {"Rotate the laptop", &Player::TurnToChair},
            {"Almost done", &Player::Grow},
            {"Congratulations", &Player::TapDone}};
  }

  TutorialPlayer(AppDriver& driver, bool hasMouse) : driver_(driver), hasMouse_(hasMouse) {}

  PopupOnboard& Card() { return WidgetProxy::Root().GetPopupOnboard(); }
  bool IsAt(const Step& step) {
    // The text alone is not enough, since a hidden card can still hold the words of an earlier
    // step.
    return Card().IsShown() && Card().messageText->text.starts_with(step.message);
  }
  bool WaitFor(const Step& step) {
    // The answer is kept from before the half second, which just lets the card settle before
    // anything is done.
    bool isThere = driver_.RunUntil([&] { return IsAt(step); });
    Run(0.5);
    return isThere;
  }
  // Does it until another step has come, some times at most. While the card says "done" it waits: that may
  // also be what is left of the step before.
  bool Play(const Step& step) {
    // At most 12 rounds, and a round spent waiting for the mark to fade counts as one of them.
    for (int attempt = 0; attempt < 12 && IsAt(step); ++attempt) {
      if (Card().doneMark->alpha > 0) {
        driver_.RunUntil([&] { return !IsAt(step) || Card().doneMark->alpha == 0; });
        continue;
      }
      (this->*step.act)();
      Run(0.3);
    }
    // The mark counts as success too, because the last action may have been accepted while the
    // next card is still to come.
    return !IsAt(step) || Card().doneMark->alpha > 0;
  }

 private:
  Editor::CreationManager& Manager() { return *driver_.app.FindComponent<Editor::CreationManager>(); }
  Editor::GizmoController& Gizmo() {
    return *driver_.app.FindComponent<Editor::TransformTool>()->globalGizmo;
  }
  Input& Hand() { return driver_.app.Service<Input>(); }
  Vec2 PointOf(Vec3 place) { return Vec2(Manager().GetCurrentCamera()->WorldToScreen(place)); }
  Vec2 PointOf(const Component& part) { return PointOf(part.Owner().Position()); }
  Vec2 Middle() { return driver_.app.Service<Screen>().Size() * 0.5f; }
  // A tenth of the screen's width, so that gestures grow with the screen: 39 on one that is 390
  // wide.
  float Unit() { return driver_.app.Service<Screen>().Size().x / 10; }
  SceneObject& Laptop() {
    for (auto* placed : driver_.app.FindComponents<PlacedObject>()) {
      SceneObject& object = placed->GetSceneObject();
      if (object.Name().find("laptop") != std::string::npos) return object;
    }
    throw std::runtime_error("there is no laptop");
  }
  SceneObject& Target() { return *driver_.app.FindObject("TargetFinishObject"); }
  void Run(double seconds) { driver_.app.Run(seconds, 0.05f); }

  void Press(const std::string& text) {
    // A button that isn't there yet is no failure. Nothing is tapped, and Play tries again in its
    // next round.
    if (Button* button = driver_.FindButton(text)) driver_.Tap(AppDriver::Middle(*button));
  }
  // A way on the screen from 0 to 1, of one finger or several.
  using Way = std::function<Vec2(float)>;
  void Drag(const std::vector<Way>& ways, MouseButton button = MouseButton::Left) {
    constexpr int steps = 30;
    // Gives 31 positions: the first lands, the other 30 move. The release that follows repeats the
    // last place, so nothing moves while letting go.
    for (int step = 0; step <= steps; ++step) {
      Move(ways, float(step) / steps, step == 0 ? TouchPhase::Began : TouchPhase::Moved, button);
    }
    Move(ways, 1, TouchPhase::Ended, button);
  }
  void Move(const std::vector<Way>& ways, float part, TouchPhase phase, MouseButton button) {
    // A mouse has one pointer, so it follows the first way and ignores the others. The button then
    // makes up for the missing finger.
    if (hasMouse_) {
      Vec2 place = ways[0](part);
      // What isn't a movement is a press or a release, and the comparison with Began tells which.
      phase == TouchPhase::Moved ? Hand().PostMouseMove(place)
                                 : Hand().PostMouseButton(button, phase == TouchPhase::Began, place);
    } else {
      for (size_t finger = 0; finger < ways.size(); ++finger) {
        bool isApart = finger > 0 && phase != TouchPhase::Moved;  // they land and lift one after the other
        // The extra frame comes before the second finger's event, so the app sees one finger alone
        // for a moment, both when they land and when they lift.
        if (isApart) driver_.app.Step(1 / 60.0f);
        Hand().PostTouch(int(finger) + 1, phase, ways[finger](part));
      }
    }
    driver_.app.Step(1 / 60.0f);
  }
  // The second argument is the distance to go and not the end: from (10, 0) by (30, 0), half the
  // way is (25, 0).
  static Way Line(Vec2 from, Vec2 way) {
    return [from, way](float part) { return from + way * part; };
  }

  void Start() { Press("LET’S START"); }
  void TapNext() { Press("Next"); }
  void TapDone() { Press("DONE"); }
  void Zoom() {
    if (hasMouse_) return Hand().PostScroll({0, -3});
    // Two fingers come together on a diagonal. With a unit of 39 they start 117 from the middle on
    // each axis and stop at 39, so their distance shrinks to a third.
    Vec2 way(Unit() * 2, Unit() * 2), middle = Middle() - Vec2(0, Unit());
    Drag({Line(middle + way * 1.5f, -way), Line(middle - way * 1.5f, way)});
  }
  // Goes sideways at 0.3 of the middle's height, low on the screen, as y counts from the bottom.
  void Turn() { Drag({Line(Middle() - Vec2(Unit() * 2, Middle().y * 0.7f), {Unit() * 4, 0})}); }
  void Pan() {
    Vec2 from = Middle() - Vec2(Unit() * 2, Unit() * 2), way(Unit() * 3, 0);
    // Two fingers keep one unit apart and move alike. With a mouse the second is dropped and the
    // right button does the panning.
    Drag({Line(from, way), Line(from + Vec2(Unit(), 0), way)}, MouseButton::Right);
  }
  void TapLaptop() { driver_.Tap(PointOf(Laptop().Position())); }
  void Lift() {
    Vec2 handle = PointOf(*Gizmo().liftButton) + Vec2(0, 4);
    // The handle is dragged by the difference between target and laptop on the screen, since the
    // pointer holds the handle and not the laptop itself.
    Drag({Line(handle, PointOf(Target().Position()) - PointOf(Laptop().Position()))});
  }
  void Move() {
    Vec2 from = PointOf(Laptop().Position());
    Drag({Line(from, PointOf(Target().Position()) - from)});
  }
  // Round the laptop, the shorter way to where it should look, and on until that was noticed.
  void TurnBy(float degrees) {
    // Goes 20 degrees further in the same direction: 50 becomes 70, and -50 becomes -70.
    degrees += std::copysign(20.0f, degrees);
    Vec2 center = PointOf(Laptop().Position()), arm = PointOf(*Gizmo().globalRotate) - center;
    // The pointer runs on a circle round the laptop, starting at the rotation handle. An arm of
    // (100, 0) turned by 90 degrees ends at (0, 100).
    Drag({[=](float part) {
      float angle = ToRadians(degrees) * part;
      return center + Vec2(arm.x * std::cos(angle) - arm.y * std::sin(angle),
                           arm.x * std::sin(angle) + arm.y * std::cos(angle));
    }});
  }
  static float Angle(Vec2 direction) { return ToDegrees(std::atan2(direction.y, direction.x)); }
  // The result lies between -180 and 180, so 350 becomes -10 and the drag takes the short way
  // round.
  static float Shortest(float degrees) { return std::remainder(degrees, 360.0f); }
  void TurnUpright() {
    Vec3 forward = Laptop().ForwardDirection();
    // The goal is angle 0 in the x-y plane. A laptop facing straight up stands at 90 and is turned
    // by -90.
    TurnBy(Shortest(-Angle({forward.x, forward.y})));
  }
  void LookFromAbove() { Drag({Line({Unit(), Middle().y * 1.2f}, {0, -Middle().y * 0.6f})}); }
  void TurnToChair() {
    Vec3 is = Laptop().ForwardDirection(), goal = Target().ForwardDirection();
    // Here the angles are measured in the x-z plane. From -170 to 170 the difference is 340, which
    // is shortened to -20.
    TurnBy(Shortest(Angle({goal.x, goal.z}) - Angle({is.x, is.z})));
  }
  void Grow() {
    float rest = 1 - Laptop().LocalScale().x;
    rest += std::copysign(0.3f, rest);  // the first pixels don't count
    Vec2 handle = PointOf(*Gizmo().scaleButton);
    // The drag leads away from the laptop to grow it and, as rest is then negative, towards it to
    // shrink it. At a scale of 0.5, rest is 0.5 + 0.3 = 0.8, so the handle moves 80 pixels.
    Drag({Line(handle, glm::normalize(handle - PointOf(Laptop().Position())) * rest * 100.0f)});
  }

  // Held by reference, so the driver has to outlive the player.
  AppDriver& driver_;
  bool hasMouse_;
};

}  // namespace Mokura
