/*
 * Plays fingers, mouse and wheel to the viewer's camera and checks where it ends and how it gets
 * there. OpenCamera puts the camera at z = -10, looking along positive z, and most tests measure
 * from that place. Input is posted to the Input service and takes effect as frames run, so the
 * order of posts and frames matters. Movement goes on for a while after the input ends, which is
 * why the tests let the app run before they read a position.
 */
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "scene_objects/instances/CreationInstanceDummy.h"
#include "viewer/ViewerScreen.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/resting/CameraFollow.h"

namespace Mokura::Viewer {

namespace {

class Gestures : public ViewerScreen {
 protected:
  void OpenCamera() {
    Open([this](AppScene& scene) {
      camera = &BuildViewerCamera(scene);
      camera->Owner().SetPosition({0, 0, -10});
      camera->Owner().SetRotation(Identity);
      scene.CreateObject("Object").AddComponent<BoxCollider>();
    });
  }
  SceneObject& Eye() { return camera->Owner(); }
  void Touch(int id, TouchPhase phase, Vec2 point) { app.Service<Input>().PostTouch(id, phase, point); }
  // Two fingers, from one distance to another.
  void Pinch(float from, float to) {
    Vec2 middle(540, 1170);
    for (int step = 0; step <= 20; ++step) {
      // Half the distance between the fingers: from 400 to 800 it grows from 200 over 300 at step
      // 10 to 400. Both move equally about the middle, so a pinch doesn't also push the view
      // aside.
      Vec2 half(0, (from + (to - from) * float(step) / 20) / 2);
      TouchPhase phase = step == 0 ? TouchPhase::Began : step == 20 ? TouchPhase::Ended : TouchPhase::Moved;
      Touch(1, phase, middle - half);
      if (phase != TouchPhase::Moved) Frame();  // they land and lift one after the other
      Touch(2, phase, middle + half);
      Frame();
    }
    app.Run(0.5);
  }

  Camera* camera = nullptr;
};

TEST_F(Gestures, OneFingerTurnsTheCameraAboutWhatItLooksAt) {
  OpenCamera();
  Drag({300, 1000}, {200, 0}, 20);
  Up({500, 1000});
  app.Run(0.5);
  EXPECT_NEAR(glm::length(Eye().Position()), 10, 0.01f);
  float angle = DeltaAngle(0, Eye().EulerAngles().y);
  // What the finger has to move before it counts as a drag is lost.
  EXPECT_GT(angle, 20);
  // A pixel turns the camera by 0.2 degrees, so 200 pixels make 40 at most. The lower bound leaves
  // room for the lost part.
  EXPECT_LE(angle, 40.1f);
  EXPECT_NEAR(AngleBetween(Eye().ForwardDirection(), -Eye().Position()), 0, 0.1f);
}

TEST_F(Gestures, TiltsAreGentleAndEndAtTheTop) {
  OpenCamera();
  Drag({300, 1800}, {0, -300}, 10);  // 30 pixels a frame: 2 degrees, not 6
  Up({300, 1500});
  app.Run(0.5);
  float pitch = DeltaAngle(0, Eye().EulerAngles().x);
  EXPECT_GT(pitch, 10);
  // Ten frames at no more than 2 degrees each.
  EXPECT_LE(pitch, 20.1f);
  // Far more than is needed to reach the top, so that the limit and not the input ends the tilt.
  for (int i = 0; i < 6; ++i) {
    Drag({300, 2000}, {0, -900}, 30);
    Up({300, 1100});
    app.Run(0.5);
  }
  EXPECT_NEAR(Eye().EulerAngles().x, 86, 1.1f);
  EXPECT_GT(Eye().UpDirection().y, 0) << "never upside down";
}

TEST_F(Gestures, MovementIsSmoothWhateverTheFingersDo) {
  OpenCamera();
  std::vector<Vec3> places;
  auto frames = [&](int count, std::function<void(int)> act) {
    for (int i = 0; i < count; ++i) {
      act(i);
      Frame();
      places.push_back(Eye().Position());
    }
  };
  Touch(1, TouchPhase::Began, {300, 1000});
  // The last move reaches 300 + 6 * 19 = 414, where the next phase goes on. The finger positions
  // have no jumps, so a jerk could come only from the change between one and two fingers.
  frames(20, [&](int i) { Touch(1, TouchPhase::Moved, {300 + 6 * i, 1000}); });
  Touch(2, TouchPhase::Began, {900, 1600});
  frames(20, [&](int i) {
    Touch(1, TouchPhase::Moved, {414 + 6 * i, 1000});
    Touch(2, TouchPhase::Moved, {900 + 6 * i, 1600});
  });
  Touch(1, TouchPhase::Ended, {534, 1000});
  frames(20, [&](int i) { Touch(2, TouchPhase::Moved, {1014 - 6 * i, 1600}); });
  Touch(2, TouchPhase::Ended, {900, 1600});
  frames(20, [](int) {});
  float fastest = 0, sharpest = 0;
  for (size_t i = 2; i < places.size(); ++i) {
    fastest = std::max(fastest, glm::distance(places[i], places[i - 1]));
    // The change of speed between two frames. Steady movement gives nearly 0, but stopping dead
    // from 12 cm a frame would give 0.12 and fail, so starts and stops have to be eased.
    sharpest = std::max(sharpest, glm::length(places[i] - 2.0f * places[i - 1] + places[i - 2]));
  }
  // A finger that moves 6 pixels a frame: 1.2 degrees of a circle of 10 m, or 12 cm.
  EXPECT_LT(fastest, 0.25f);
  EXPECT_LT(sharpest, 0.1f) << "no jerk from one frame to the next";
  EXPECT_EQ(places.back(), places[places.size() - 3]) << "it comes to rest";
}

// All that the hand does meanwhile arrives at once.
TEST_F(Gestures, SlowFramesTurnAndMoveTheViewAsFarAsQuickOnes) {
  OpenCamera();
  for (size_t fingers : {1, 2}) {
    std::vector<Vec3> places;
    // With 7, frames follow steps 0, 7 and 14, and the rest arrives in the first frame after the
    // loop. With 100, everything after the first touch arrives there at once, the lifting
    // included.
    for (int stepsInAFrame : {1, 7, 100}) {
      Eye().SetPosition({0, 0, -10});
      Eye().SetRotation(Identity);
      for (int step = 0; step <= 20; ++step) {
        TouchPhase phase = step == 0 ? TouchPhase::Began : step == 20 ? TouchPhase::Ended : TouchPhase::Moved;
        for (size_t finger = 0; finger < fingers; ++finger) {
          Touch(int(finger), phase, Vec2(300 + 200 * finger + 15 * step, 1000 + 10 * step));
        }
        // A frame lasts as long as the steps it stands for, up to 12 / 60 = 0.2 seconds.
        if (step % stepsInAFrame == 0) app.Step(float(std::min(stepsInAFrame, 12)) / 60);
      }
      for (int i = 0; i < 10; ++i) app.Step(0.2f);
      places.push_back(Eye().Position());
    }
    // The run with a frame for each step is the measure; the others may miss its end by less than
    // a quarter of the whole way.
    float whole = glm::distance(places[0], Vec3(0, 0, -10));
    EXPECT_GT(whole, 3);
    for (Vec3 place : places) EXPECT_LT(glm::distance(place, places[0]), whole / 4) << fingers;
  }
}

TEST_F(Gestures, TwoFingersZoomWithinTheWorld) {
  OpenCamera();
  Pinch(400, 800);
  EXPECT_GT(Eye().Position().z, -9);
  EXPECT_NEAR(Eye().Position().x, 0, 0.01f);
  // The world ends near 50 from the centre. At -49.9 zooming out may add about 0.1, at -120 it may
  // add no more, but zooming in must still work from out there.
  struct {
    float from;
    bool isNearer;
    float pinchFrom, pinchTo;
  } cases[] = {{-49.9f, false, 800, 400}, {-120, false, 800, 400}, {-120, true, 400, 800}};
  for (auto& expected : cases) {
    Eye().SetPosition({0, 0, expected.from});
    Pinch(expected.pinchFrom, expected.pinchTo);
    float moved = Eye().Position().z - expected.from;
    EXPECT_EQ(moved > 0.5f, expected.isNearer) << moved;
    EXPECT_GT(moved, -0.11f);
  }
  Eye().SetPosition({0, 0, -19});
  // The y part is the farthest distance allowed, so three pinches from -19 end near -20.
  Eye().GetComponent<GesturesManager>()->zoomSize.y = 20;
  for (int i = 0; i < 3; ++i) Pinch(800, 400);
  EXPECT_NEAR(Eye().Position().z, -20, 1) << "no farther, though there is room";
}

TEST_F(Gestures, ZoomingInEndsBeforeWhatOneLooksAt) {
  OpenCamera();
  SceneObject& thing = app.CreateObject("Thing");
  thing.AddComponent<BoxCollider>();
  thing.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  PlacedObjects::Add(thing.AddComponent<CreationInstanceDummy>());
  // The last case has equal bounds: with the thing behind it, the camera may not move at all.
  struct {
    const char* what;
    Vec3 place;
    float from, to;  // where it ends
  } cases[] = {{"before the camera", {0, 0, 0}, -1.5f, -1.2f},
               {"a little aside, it stays in the picture", {1.5f, 0, 0}, -6, -2.5f},
               {"behind the camera", {0, 0, -20}, -10, -10}};
  for (auto& expected : cases) {
    SCOPED_TRACE(expected.what);
    thing.SetPosition(expected.place);
    Eye().SetPosition({0, 0, -10});
    app.Service<Input>().PostMouseMove({540, 1170});
    // One notch a frame, and more of them than the way needs, so that the thing ahead decides
    // where it ends.
    for (int step = 0; step < 60; ++step) {
      app.Service<Input>().PostScroll({0, 1});
      Frame();
    }
    app.Run(1);
    EXPECT_GE(Eye().Position().z, expected.from);
    EXPECT_LE(Eye().Position().z, expected.to);
  }
  // The camera still stands at -10 from the last case, so -10.5 shows a real step back.
  app.Service<Input>().PostScroll({0, -3});
  app.Run(1);
  EXPECT_LT(Eye().Position().z, -10.5f) << "back it goes at any time";
}

TEST_F(Gestures, ZoomingInLeadsThroughAWallToWhatIsBehindIt) {
  OpenCamera();
  auto add = [&](Vec3 place, Vec3 size) {
    SceneObject& thing = app.CreateObject("Thing");
    thing.SetPosition(place);
    thing.SetLocalScale(size);
    thing.AddComponent<BoxCollider>();
    thing.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
    PlacedObjects::Add(thing.AddComponent<CreationInstanceDummy>());
  };
  add({0, 0, -5}, {6, 6, 0.2f});     // the front of a house,
  add({0, 0, 5}, {6, 6, 0.2f});      // its back,
  add({0, 0, 4.85f}, {2, 2, 0.1f});  // and a picture on that
  app.Service<Input>().PostMouseMove({540, 1170});
  for (int step = 0; step < 120; ++step) {
    app.Service<Input>().PostScroll({0, 1});
    Frame();
  }
  app.Run(1);
  // The way from -10 leads through the front at -5. The end lies about 0.8 before the picture's
  // near side at 4.8.
  EXPECT_NEAR(Eye().Position().z, 4, 0.2f) << "before the picture, not between it and its wall";
}

TEST_F(Gestures, TheWheelZoomsAndTheRightButtonMoves) {
  OpenCamera();
  auto& input = app.Service<Input>();
  input.PostMouseMove({540, 1170});
  input.PostScroll({0, 2});
  app.Run(1);
  EXPECT_GT(Eye().Position().z, -9.9f);
  Vec3 before = Eye().Position();
  input.PostMouseButton(MouseButton::Right, true, {540, 1170});
  for (int i = 1; i <= 20; ++i) {
    Frame();
    input.PostMouseMove({540 + 10 * i, 1170});
  }
  input.PostMouseButton(MouseButton::Right, false, {740, 1170});
  app.Run(0.5);
  // Pulling to the right sends the camera to the left, as if the scene were held by the pointer;
  // the distance in z stays.
  EXPECT_LT(Eye().Position().x, -2);
  EXPECT_NEAR(Eye().Position().z, before.z, 0.01f);
}

TEST_F(Gestures, TouchesThatBeginOnAControlBelongToIt) {
  OpenCamera();
  Box(*canvas, {2000, 2000});
  Frame();
  Drag({300, 1000}, {200, 0}, 20);
  Up({500, 1000});
  app.Run(0.5);
  // The same drag as in the first test, now with a box under the finger, must leave the camera
  // exactly where it was.
  EXPECT_EQ(Eye().Position(), Vec3(0, 0, -10));
}

TEST_F(Gestures, AFreshStartLeavesOneSetOfGestures) {
  OpenCamera();
  auto turn = [&] {
    float before = Eye().EulerAngles().y;
    Drag({300, 1000}, {200, 0}, 20);
    Up({500, 1000});
    app.Run(0.5);
    return DeltaAngle(before, Eye().EulerAngles().y);
  };
  float once = turn();
  // If the old gestures stayed active next to the new ones, the same drag would turn the camera
  // about twice as far.
  Eye().GetComponent<GesturesManager>()->restart();
  EXPECT_NEAR(turn(), once, 0.1f);
}

TEST_F(Gestures, ACameraCanFollowTheNewestChild) {
  OpenCamera();
  auto& parent = app.CreateObject("Parent");
  auto& follower = app.CreateObject("Follower").AddComponent<CameraFollow>();
  follower.target = parent;
  follower.offset = {0, 0, -5};
  Frame();
  app.CreateObject("First", &parent);
  app.CreateObject("Second", &parent).SetPosition({7, 0, 0});
  app.Run(0.5);
  // The place of the child created last, (7, 0, 0), plus the offset. The parent itself and the
  // first child are passed over.
  EXPECT_EQ(follower.Owner().Position(), Vec3(7, 0, -5));
  EXPECT_NEAR(AngleBetween(follower.Owner().ForwardDirection(), Forward), 0, 0.1f);
}

}  // namespace

}  // namespace Mokura::Viewer
