/*
 * Drives an AR session in a simulated room and checks the states, planes and hits it reports and
 * how input moves the camera. Begin puts an AR camera into the scene; after that a test moves the
 * device or posts input, lets the app run in fixed steps and reads the session's frame or the
 * camera's direction. Nothing arrives before a step has run, so each change is followed by one.
 * The room is measured in metres, the scene in units twenty times smaller.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/ar/ARCamera.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/device/Screen.h"
#include "engine/tasks/TaskPool.h"

// Without anything that draws: what the session knows of the room, and how the camera moves.
namespace Engine {
namespace {

class SessionTest : public testing::Test {
 protected:
  SessionTest() {
    app.Service<Screen>().Set(1280, 720, 96);
    session.UseDevice(std::make_unique<SimulatedRoom>(MOKURA_RESOURCES "/Room/room.glb"));
  }
  // Has to come before any use of the three pointers, which are null until then. The camera hangs
  // below an origin scaled by 20, so a metre in the room becomes 20 units in the scene.
  void Begin() {
    origin = &app.CreateObject("Origin");
    origin->SetLocalScale(Vec3(20));
    SceneObject& object = app.CreateObject("Camera", origin);
    camera = &object.AddComponent<Camera>();
    arCamera = &object.AddComponent<ARCamera>();
    app.Step(0.02f);
    // Waits for what the first step gave to the pool, so the frames after it don't depend on the
    // speed of the threads.
    app.Service<TaskPool>().WaitUntilIdle();
    app.Run(0.1, 0.02f);
  }
  // Looks for a plane that passes within 12 mm of the point at this height above the room's
  // origin, and gives null if there is none. The pointer leads into the session's own list, so ask
  // again after the app has run.
  const ARPlane* PlaneAt(float height) {
    auto& planes = session.Frame().planes;
    auto found = std::find_if(planes.begin(), planes.end(), [&](const ARPlane& plane) {
      return std::abs(plane.surface.SignedDistance({0, height, 0})) < 0.012f;
    });
    return found == planes.end() ? nullptr : &*found;
  }
  // Press, move and release get a step each, so the move is seen while the button is down.
  void Drag(Vec2 from, Vec2 to) {
    auto& input = app.Service<Input>();
    input.PostMouseButton(MouseButton::Left, true, from);
    app.Step(0.02f);
    input.PostMouseMove(to);
    app.Step(0.02f);
    input.PostMouseButton(MouseButton::Left, false, to);
    app.Run(0.1, 0.02f);
  }

  App app;
  // Must stay below app, from which it is initialized; the constructor's body already uses it.
  ARSession& session = app.Service<ARSession>();
  SceneObject* origin = nullptr;
  Camera* camera = nullptr;
  ARCamera* arCamera = nullptr;
};

}  // namespace

TEST_F(SessionTest, EachKindOfDeviceGivesItsAnswer) {
  using Support = ARDevice::Support;
  struct Case {
    Support support;
    bool installFails;
    ARState checked, installed;
  };
  for (auto [support, installFails, checked, installed] :
       {Case{Support::Ready, false, ARState::Ready, ARState::Ready},
        Case{Support::Unsupported, false, ARState::Unsupported, ARState::Unsupported},
        Case{Support::NeedsInstall, false, ARState::NeedsInstall, ARState::Ready},
        Case{Support::NeedsInstall, true, ARState::NeedsInstall, ARState::NeedsInstall}}) {
    // A new device for each case, so no answer is left over from the case before.
    session.UseDevice(std::make_unique<SimulatedRoom>(""));
    session.Room()->support = support;
    session.Room()->installFails = installFails;
    session.CheckAvailability();
    EXPECT_EQ(session.State(), ARState::CheckingAvailability);
    app.Step(0.02f);
    EXPECT_EQ(session.State(), checked);
    // Called in each case, even where there is nothing to install: then the state must stay as it
    // was.
    session.Install();
    app.Step(0.02f);
    EXPECT_EQ(session.State(), installed);
  }
}

TEST_F(SessionTest, SurfacesGrowAsFarAsTheyAreSeen) {
  float seen = 0;
  // Subscribed before Begin, so the sum misses nothing of the first frames and can be compared
  // with the planes at the end.
  auto listening = session.SurfaceSeen.Subscribe([&](float area) { seen += area; });
  Begin();
  EXPECT_EQ(session.State(), ARState::SessionTracking);
  // The first point is where the camera stands, the second what it looks at.
  session.Room()->MoveCamera({0, 1.5f, 0.3f}, {0, 0, 1.6f});
  app.Run(3, 0.02f);
  const ARPlane* floor = PlaneAt(0);
  ASSERT_TRUE(floor);
  EXPECT_GT(floor->area, 2);
  EXPECT_LT(floor->area, 10);
  EXPECT_FALSE(PlaneAt(0.753f)) << "the table isn't in sight";

  session.Room()->MoveCamera({-0.5f, 1.5f, 1.1f}, {-1.6f, 0.75f, 1.1f});
  app.Run(3, 0.02f);
  const ARPlane* table = PlaneAt(0.753f);
  ASSERT_TRUE(table);
  EXPECT_GT(table->area, 0.9f);
  EXPECT_LT(table->area, 1.7f);
  float all = 0;
  for (const ARPlane& plane : session.Frame().planes) all += plane.area;
  // The event tells how much was added, not the whole area: only then does its sum equal that of
  // the planes.
  EXPECT_NEAR(seen, all, 0.01f);
  EXPECT_FALSE(session.Frame().points.empty());

  session.Reset();
  EXPECT_TRUE(session.Frame().planes.empty());
  app.Run(1, 0.02f);
  EXPECT_FALSE(session.Frame().planes.empty());
}

TEST_F(SessionTest, ARayMeetsTheNearestSurfaceInTheScaleOfTheScene) {
  Begin();
  session.Room()->MoveCamera({0, 1.5f, 0.5f}, {0, 0, 1.5f});
  app.Run(3, 0.02f);
  auto hit = arCamera->Cast(camera->PixelArea().Center());
  ASSERT_TRUE(hit);
  EXPECT_LT(glm::distance(hit->pose.position, Vec3(0, 0, 1.5f) * 20.0f), 0.4f);
  // The camera is 1.5 m above the point and 1 m before it, which makes 1.80 m or about 36 units.
  EXPECT_NEAR(hit->distance, std::hypot(1.5f, 1.0f) * 20, 0.4f);
  EXPECT_GT((hit->pose.rotation * Up).y, 0.999f);
  // Now the camera looks up, where no known surface lies.
  session.Room()->MoveCamera({0, 1.5f, 0.5f}, {0, 3, 1.5f});
  app.Step(0.02f);
  EXPECT_FALSE(arCamera->Cast(camera->PixelArea().Center()));
}

TEST_F(SessionTest, DragsTurnTheCameraUnlessTheyBelongToSomebodyElse) {
  Begin();
  Vec3 before = camera->Owner().ForwardDirection();
  Drag({600, 300}, {800, 300});
  Vec3 after = camera->Owner().ForwardDirection();
  EXPECT_LT(after.x, before.x - 0.1f) << "the room follows the finger";
  // Where a touch begins decides whose it is: the drag from 600 stays taken though it ends at 300,
  // and the one from 400 turns the camera though it ends beyond 500.
  session.Room()->isTouchTaken = [](const Touch& touch) { return touch.position.x > 500; };
  Drag({600, 300}, {300, 300});
  EXPECT_LT(AngleBetween(camera->Owner().ForwardDirection(), after), 0.1f);
  Drag({400, 300}, {600, 300});
  EXPECT_GT(AngleBetween(camera->Owner().ForwardDirection(), after), 5);
}

TEST_F(SessionTest, ArrowKeysTurnTheCamera) {
  Begin();
  app.Service<Input>().PostKey({"Right"}, true);
  app.Run(0.5, 0.02f);
  EXPECT_GT(camera->Owner().ForwardDirection().x, 0.7f);
}

TEST_F(SessionTest, WalkingEndsBeforeTheFurniture) {
  Begin();
  Vec3 before = session.Room()->Camera().position;
  app.Service<Input>().PostKey({"w"}, true);
  app.Run(0.5, 0.02f);
  float way = session.Room()->Camera().position.z - before.z;
  // That is about 1.3 metres in a second. The key stays down, so the next ten seconds would lead
  // some 13 metres further if nothing stopped the camera.
  EXPECT_NEAR(way, 0.65f, 0.1f);
  app.Run(10, 0.02f);
  EXPECT_LT(session.Room()->Camera().position.z, 2.9f);
}

}  // namespace Engine
