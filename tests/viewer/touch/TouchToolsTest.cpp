/*
 * Plays finger movements and menu events to the object tools in a scene with one camera, and
 * checks what becomes of the objects. SetUp opens the scene; the tests add their objects and step
 * the app once before any input. Drag posts touches to the input service and advances the frames
 * itself, so an expectation can follow it directly. Within a test, objects keep their state from
 * one drag to the next.
 */
#include "core/events/MenuEvents.h"
#include "engine/physics/Collider.h"
#include "interactions/library_objects/ShowOrHideObjectByID.h"
#include "viewer/ViewerScreen.h"
#include "viewer/resting/ObjectRotate.h"
#include "viewer/touch/ObjectTools.h"
#include "viewer/touch/TouchTurning.h"

namespace Mokura::Viewer {

namespace {

class TouchTools : public ViewerScreen {
 protected:
  void SetUp() override {
    Open([&](AppScene& scene) {
      auto& camera = scene.CreateObject("Camera").AddComponent<Camera>();
      camera.Owner().SetTag("MainCamera");
      camera.Owner().SetPosition({0, 0, -10});
    });
    width = app.Service<Screen>().Size().x;
    middle = app.Service<Screen>().Size() * 0.5f;
  }
  // They land one after the other, and then each goes its way in one frame.
  void Drag(std::vector<std::pair<Vec2, Vec2>> fingers) {
    // With two fingers, the first is down for a frame before the second lands, but both then move
    // in the same frame. A tool thus sees one spread and not two movements in turn.
    auto& input = app.Service<Input>();
    for (size_t i = 0; i < fingers.size(); ++i) {
      input.PostTouch(int(i), TouchPhase::Began, fingers[i].first);
      app.Step(0.02f);
    }
    for (TouchPhase phase : {TouchPhase::Moved, TouchPhase::Ended}) {
      // Ended is posted at the same place as Moved, so lifting a finger adds no further distance.
      for (size_t i = 0; i < fingers.size(); ++i) input.PostTouch(int(i), phase, fingers[i].second);
      app.Step(0.02f);
    }
    // One more frame passes without a touch, so the next drag starts with no finger down.
    app.Step(0.02f);
  }

  float width = 0;
  Vec2 middle{0};
};

}  // namespace

TEST_F(TouchTools, TurnAndScaleAnObjectFromAnywhere) {
  auto& turning = CreateObject("On a marker").AddComponent<ARMarkerController>();
  app.Step(0.02f);
  Drag({{middle, middle + Vec2(20, 0)}});
  // Moving 20 to the right turns the object by -20 degrees, which reads as 360 - 20 = 340.
  EXPECT_NEAR(turning.Owner().LocalEulerAngles().y, 340, 0.1f);
  // The fingers start 1 apart and end width / 2 + 1 apart. That growth by half the width takes the
  // scale from 1 to 1.5.
  Drag({{middle, middle - Vec2(width / 4, 0)}, {middle + Vec2(1, 0), middle + Vec2(1 + width / 4, 0)}});
  EXPECT_NEAR(turning.Owner().LocalScale().x, 1.5f, 0.01f) << "spread by half the screen";

  // The first finger moves already when the second one lands.
  auto& input = app.Service<Input>();
  // The first entry names the tuple type, which lets the others be plain braces. Drag can't play
  // this sequence, because it moves no finger before the last one has landed.
  for (auto [finger, phase, place] : {std::tuple(0, TouchPhase::Began, middle),
                                      {0, TouchPhase::Moved, middle + Vec2(20, 0)},
                                      {1, TouchPhase::Began, middle - Vec2(20, 0)},
                                      {1, TouchPhase::Ended, middle - Vec2(20, 0)},
                                      {0, TouchPhase::Ended, middle + Vec2(20, 0)}}) {
    input.PostTouch(finger, phase, place);
    app.Step(0.02f);
  }
  // The angle is the 340 of the first drag and not 320: a movement that a second finger joins
  // leaves no turn behind.
  EXPECT_NEAR(turning.Owner().LocalEulerAngles().y, 340, 0.1f);
}

TEST_F(TouchTools, OrbitNoFartherThanAllowed) {
  SceneObject& orbiter = CreateObject("Orbiter");
  orbiter.SetPosition({0, 0, -5});
  auto& orbit = CreateObject("Globe").AddComponent<RotateScaleObject>();
  orbit.Orbiter = orbiter;
  orbit.OrbitTarget = orbit.Owner();
  orbit.OrbitXMaxDegrees = 45;
  app.Step(0.02f);
  // The drags all go the same way, so together they press against the limit instead of stopping
  // short of it.
  for (int i = 0; i < 5; ++i) Drag({{middle, middle + Vec2(0, 100)}});
  EXPECT_FLOAT_EQ(orbit.xDegrees, -45);
  // The orbiter started 5 away from the globe; orbiting changes its direction but must keep that
  // distance.
  EXPECT_NEAR(glm::length(orbiter.Position()), 5, 0.01f);
}

TEST_F(TouchTools, TurnAnObjectOnlyByAHandle) {
  SceneObject& gizmo = CreateObject("Gizmo");
  for (const char* name : {"x", "y", "z"}) CreateObject(name, &gizmo).AddComponent<BoxCollider>();
  gizmo.FindChild("x")->SetLocalPosition({2, 0, 0});
  gizmo.FindChild("y")->SetLocalPosition({0, 2, 0});
  gizmo.FindChild("z")->SetLocalPosition({0, 0, 2});
  auto& tool = gizmo.AddComponent<ObjectRotate>([&](ObjectRotate& tool) {
    tool.x = gizmo.FindChild("x");
    tool.y = gizmo.FindChild("y");
    tool.z = gizmo.FindChild("z");
  });
  SceneObject& object = CreateObject("Object");
  app.Step(0.02f);
  tool.ActivateGizmo(&object);
  // The finger lands beside the handles and ends in the middle, in line with the z handle. Where
  // it lands decides, not what it passes later.
  Drag({{middle - Vec2(300, 300), middle}});
  EXPECT_EQ(object.LocalRotation(), Identity) << "beside the handles";

  auto& camera = *Camera::Main(app);
  // The camera works out the places on the screen, so the drag hits the handle whatever the screen
  // size is.
  Vec2 handle(camera.WorldToScreen({2, 0, 0}));
  Vec2 farther(camera.WorldToScreen({3, 0, 0}));
  Drag({{handle, farther}});
  EXPECT_NEAR(object.LocalEulerAngles().x, 10, 0.1f);
}

TEST_F(TouchTools, MirroredObjectsGetAPositiveScale) {
  SceneObject& object = CreateObject("Mirrored");
  object.SetLocalScale({-1, 1, -1});
  object.AddComponent<ConvertNegativeScale>();
  app.Step(0.02f);
  EXPECT_EQ(object.LocalScale(), Vec3(1));
}

TEST_F(TouchTools, ObjectsAreShownAndHiddenByTheirId) {
  SceneObject& object = CreateObject("Receiver");
  object.AddComponent<Interactions::ShowOrHideObjectByID>().id = "lamp";
  app.Step(0.02f);
  Raise(MenuEvents::ShowOrHideEvent("chair", false));
  EXPECT_TRUE(object.IsActive());
  Raise(MenuEvents::ShowOrHideEvent("lamp", false));
  EXPECT_FALSE(object.IsActive());
  // The receiver has to go on hearing the event while its object is inactive, or nothing could
  // show it again.
  Raise(MenuEvents::ShowOrHideEvent("lamp", true));
  EXPECT_TRUE(object.IsActive()) << "also while it is hidden";
}

}  // namespace Mokura::Viewer
