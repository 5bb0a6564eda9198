/*
 * Runs the whole gizmo in an editor scene with one selected object and watches its handles, frame,
 * grid and numbers. The fixture puts the editor into the transform state; the tests then move the
 * camera with Look, raise gesture events or change the selection, and read the result from the
 * gizmo's own objects. What is shown and where it lies depends on the camera, so most checks begin
 * with a Look. Gesture events come in pairs of start and finish, and a gesture is finished before
 * the next one starts.
 */
#include "core/events/TransformEvents.h"
#include "editor/EditorScreen.h"
#include "editor/gizmo/AxisGizmo.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/RotateGizmoController.h"
#include "engine/physics/PhysicsWorld.h"

namespace Mokura::Editor {

using namespace TransformEvents;

class Gizmo : public EditorScreen {
 protected:
  // An object has to be selected before the state changes to Transform, so that the gizmo has
  // something to stand around. The half second lets it settle before the test's first step.
  Gizmo() {
    manager->SelectAnchorObject(Place({0, 0, 0}));
    Raise(BuildModeEvents::CreationStateEvent{CreationState::Transform});
    app.Run(0.5);
  }
  // The camera is placed directly rather than by a gesture, so the moved event is raised by hand
  // to tell the listeners. Half a second then passes, so that callers see the handles at rest.
  void Look(Vec3 from) {
    camera->Owner().SetPosition(from);
    camera->Owner().LookAt({0, 0.5f, 0});
    Raise(CameraEvents::CameraMovedEvent{true});
    app.Run(0.5);
  }
  // Goes the way of a finger: the handle's touch centre is projected to the screen and a ray is
  // cast back through that point. The ray meets the gizmo's layer alone, so the selected object
  // can't block it, but another handle in front can. Gives null when nothing is hit.
  TransformButton* HandleAt(const TransformButton& handle) {
    Vec2 point = PointOf(handle.Owner().ToWorld(handle.touchCenter));
    auto hit = app.Service<PhysicsWorld>().Cast(camera->ScreenRay(point), PhysicsWorld::Unlimited,
                                                {.layers = manager->GizmoLayer});
    return hit ? hit->collider->GetComponent<TransformButton>() : nullptr;
  }
  GizmoController& gizmo() { return *tool->globalGizmo; }
};

TEST_F(Gizmo, HandlesAreHitAlsoBehindTheSelection) {
  for (Vec3 eye : {Vec3(8, 10, 8), Vec3(-6, 9, 5), Vec3(1, 1, 9), Vec3(-7, 2, 2), Vec3(0.5f, 12, 0)}) {
    Look(eye);
    for (auto* handle : {gizmo().globalRotate.Get(), gizmo().scaleButton.Get(), gizmo().liftButton.Get()}) {
      if (handle->Interactable)
        EXPECT_EQ(HandleAt(*handle), handle) << handle->Owner().Name() << " from " << eye.x;
    }
    // Scaling with the distance keeps a handle equally large on the screen: 12 units away it is
    // 0.6 wide.
    float distance = glm::distance(eye, gizmo().scaleButton->Owner().Position());
    EXPECT_NEAR(gizmo().scaleButton->Owner().LocalScale().x, distance / 20, 0.001f);
  }
}

TEST_F(Gizmo, NoHandleCoversAnother) {
  for (float size : {0.2f, 1.0f, 3.0f}) {
    manager->AnchorObject()->SetLocalScale(Vec3(size));
    for (Vec3 eye : {Vec3(8, 10, 8), Vec3(-8, 10, 8), Vec3(8, 10, 1), Vec3(4, 10, 8), Vec3(2, 10, -2)}) {
      Look(eye);
      for (auto* handle : {gizmo().globalRotate.Get(), gizmo().scaleButton.Get(), gizmo().liftButton.Get()}) {
        // Rotating and scaling are offered from every one of these places. Lifting is expected to
        // be off just for the last eye, the one with a negative z.
        EXPECT_TRUE(handle->Interactable == (handle != gizmo().liftButton.Get() || eye.z > 0));
        if (handle->Interactable)
          EXPECT_EQ(HandleAt(*handle), handle) << handle->Owner().Name() << size << " from " << eye.x;
      }
    }
  }
}

TEST_F(Gizmo, HandlesStayWhereTheyAreBehindAnOpenList) {
  manager->AnchorObject()->SetLocalScale(Vec3(0.2f));
  Look({8, 10, 8});
  const Vec3 before = gizmo().scaleButton->Owner().Position();
  // The box fills the whole screen, so there is no free place to move to. The handles must then
  // keep their exact position, which is why it is compared without a tolerance.
  Box(*canvas, {1280, 800});
  app.Run(0.1);
  EXPECT_EQ(gizmo().scaleButton->Owner().Position(), before);
}

TEST_F(Gizmo, HandlesLieWhereNothingCoversThem) {
  UIRect &left = Box(*canvas, Zero), &right = Box(*canvas, Zero);
  for (Vec3 eye : {Vec3(1, 2, 9), Vec3(1, 3, 2.5f)}) {
    Look(eye);
    Vec2 low = PointOf(gizmo().globalRotate->Owner());
    constexpr float halfGap = 6;  // too narrow for a handle
    // A rotate handle below the screen's edge would give a negative height, so at least 20 pixels
    // are covered in any case.
    float height = std::max(low.y, 0.0f) + 20;
    // The boxes leave a slit 12 pixels wide around the rotate handle. With low.x at 600 the left
    // one ends at 594 and the right one begins at 606.
    left.Pin(Anchor::BottomLeft, {low.x - halfGap, height});
    right.Pin(Anchor::BottomRight, {1280 - low.x - halfGap, height});
    app.Run(0.1);
    for (auto* handle : {gizmo().globalRotate.Get(), gizmo().scaleButton.Get(), gizmo().liftButton.Get()}) {
      Vec2 point = PointOf(handle->Owner());
      // A handle still in the slit would pass at its centre but fail 10 pixels to the side, as the
      // slit reaches only 6 each way.
      for (float aside : {-10, 0, 10}) {
        EXPECT_FALSE(app.Service<EventSystem>().IsOverUI(point + Vec2(aside, 0)))
            << handle->Owner().Name() << eye.z;
      }
      EXPECT_TRUE(Rect(0, 0, 1280, 800).Contains(point)) << handle->Owner().Name() << eye.z;
    }
  }
}

TEST_F(Gizmo, HandlesAreNeverTooSmallForAFinger) {
  struct {
    int width, height;
    float dpi, pixelsPerPoint = 1;
  } screens[] = {{1280, 800, 96}, {390, 844, 96}, {844, 390, 96}, {2532, 1170, 480}, {2560, 1600, 192, 2}};
  for (auto [width, height, dpi, pixelsPerPoint] : screens) {
    app.Service<Screen>().pixelsPerPoint = pixelsPerPoint;
    app.Service<Screen>().Set(width, height, dpi);
    Look({1, 2, 12});
    SceneObject& handle = gizmo().scaleButton->Owner();
    // Half the handle's width along the camera's right gives its two outer edges, whose distance
    // on the screen is the size in pixels.
    Vec3 half = camera->Owner().RightDirection() * (handle.LocalScale().x / 2);
    float pixels = glm::distance(PointOf(handle.Position() - half), PointOf(handle.Position() + half));
    // At 480 dpi the unit is 3, so the handle must measure about 102 to 135 pixels. At 96 dpi the
    // quotient is just 0.6 and pixelsPerPoint takes over.
    float unit = std::max(dpi / 160, pixelsPerPoint);
    EXPECT_GE(pixels, 33.9f * unit) << width << " x " << height;
    EXPECT_LE(pixels, 45 * unit) << width << " x " << height;
  }
}

TEST_F(Gizmo, FollowsTheSelectionAndComesToRest) {
  Look({1, 2, 9});
  EXPECT_EQ(gizmo().CurrentAxis.Get(), Axis::Z);
  EXPECT_TRUE(gizmo().liftButton->Interactable);
  SceneObject& other = Place({3, 0, 0});
  manager->MultiSelectObject(other);
  app.Run(0.5);
  // The second object stands 3 units along x, so the frame is 3 wider than high and its centre
  // lies halfway, at 1.5.
  EXPECT_NEAR(gizmo().transformQuad->LocalScale().x, 4.5f, 0.001f);
  EXPECT_NEAR(gizmo().transformQuad->LocalScale().y, 1.5f, 0.001f);
  EXPECT_NEAR(gizmo().Owner().Position().x, 1.5f, 0.001f);
  uint32_t version = gizmo().transformQuad->PlacementVersion();
  Look({0, 12, 1});
  EXPECT_EQ(gizmo().CurrentAxis.Get(), Axis::Y);
  EXPECT_FALSE(gizmo().liftButton->Interactable) << "it would move towards the camera";
  EXPECT_NE(gizmo().transformQuad->PlacementVersion(), version);
  EXPECT_FALSE(gizmo().IsObjectTooBig());
  // The selection is unchanged since the last check, so being too big depends on how near the
  // camera is and not on the objects alone.
  Look({0, 1.5f, 2.5f});
  EXPECT_TRUE(gizmo().IsObjectTooBig());
  Look({0, 5, 90});
  // Handles grow with the distance, to about 4.5 at 90 units by the rule of distance / 20. The
  // quad therefore has to grow past its natural 1.5, to more than 11, or the handles would close
  // over the object.
  EXPECT_GT(gizmo().transformQuad->LocalScale().y, 2.5f * gizmo().scaleButton->Owner().LocalScale().x)
      << "a small thing can be touched between the handles";
}

TEST_F(Gizmo, ShowsWhatEachGestureNeeds) {
  Look({1, 2, 9});
  // Puts what is active into one string in a fixed order, so that a single comparison also catches
  // parts that should be hidden.
  auto shown = [&] {
    std::string text;
    if (gizmo().globalRotate->Owner().IsActive()) text += "rotate ";
    if (gizmo().scaleButton->Owner().IsActive()) text += "scale ";
    if (gizmo().liftButton->Owner().IsActive()) text += "lift ";
    if (gizmo().quadLineRenderer->Owner().IsActive()) text += "frame ";
    if (gizmo().rotateGizmo->rotateRodGizmo->IsActive()) text += "rod ";
    if (gizmo().movementGizmo->planeGizmo->Owner().IsActive()) text += "grid ";
    return text;
  };
  const std::string all = "rotate scale lift frame ";
  EXPECT_EQ(shown(), all);
  Raise(TransformMoveStartEvent{});
  EXPECT_EQ(shown(), "grid ");
  Raise(TransformMoveFinishEvent{});
  Raise(TransformLiftStartEvent{});
  EXPECT_EQ(shown(), "lift grid ");
  Raise(TransformLiftFinishEvent{});
  Raise(TransformScaleStartEvent{});
  EXPECT_EQ(shown(), "");
  Raise(TransformScaleFinishEvent{});
  Raise(TransformRotateStartEvent{});
  EXPECT_EQ(shown(), "rod ");
  Raise(TransformRotateFinishEvent{});
  EXPECT_EQ(shown(), all);
  // Switching off one axis hides everything while the camera faces that axis. From {9, 2, 1} it
  // faces x, and all comes back without the setting being changed.
  gizmo().EnabledAxisSetting.ZAxis = false;
  Look({1, 2, 9});
  EXPECT_EQ(shown(), "");
  Look({9, 2, 1});
  EXPECT_EQ(shown(), all);
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Select});
  EXPECT_EQ(shown(), "");
}

TEST_F(Gizmo, TheTutorialCanTakeHandlesAway) {
  gizmo().SetScaleGizmoEnabled(false);
  gizmo().SetLiftGizmoEnabled(false);
  Look({1, 2, 9});
  EXPECT_FALSE(gizmo().scaleButton->look->IsEnabled());
  EXPECT_FALSE(gizmo().liftButton->Interactable);
  gizmo().SetLiftGizmoEnabled(true);
  gizmo().SetGlobalRotateGizmoEnabled(false);
  Quaternion before = manager->AnchorObject()->Rotation();
  // The tool is called directly, without a handle, so the switch has to stop the rotation itself
  // and not just hide the button.
  tool->Rotate(30);
  EXPECT_EQ(manager->AnchorObject()->Rotation(), before);
}

TEST_F(Gizmo, NumbersCountOnFromTheNearestMetre) {
  auto& axes = *app.FindComponent<AxisGizmo>();
  EXPECT_EQ(axes.PositionNumbersX.Text(0), "");
  // The first number is the nearest whole metre plus one, with halves going to the even neighbour:
  // 2.5 becomes 2 and shows 3.00, 3.5 becomes 4 and shows 5.00, and -0.4 becomes 0 and shows 1.00.
  const std::pair<float, const char*> cases[] = {{2.5f, "3.00"}, {3.5f, "5.00"}, {-0.4f, "1.00"}};
  Raise(TransformMoveStartEvent{});
  for (auto [place, first] : cases) {
    manager->AnchorObject()->SetPosition({place, 0, 0});
    Frame();
    EXPECT_EQ(axes.PositionNumbersX.Text(0), first);
  }
  Raise(TransformMoveFinishEvent{});
  EXPECT_EQ(axes.PositionNumbersX.Text(0), "");
}

}  // namespace Mokura::Editor
