/*
 * Tests two parts of the gestures without an app: the choice of what a drag works on, made from
 * the editor's state and the first touch, and the path of an object that is dragged along a plane.
 */
#include "editor/gestures/GestureTargets.h"

#include <gtest/gtest.h>

namespace Mokura::Editor {

namespace {

TEST(GestureTargets, ADragWorksOnWhatTheFingerTouchedFirst) {
  using enum GestureTarget;
  // A touch inside without a mode is on the selection but on no handle. It moves the object in the
  // Transform state, while in the Select state it turns the view.
  constexpr GizmoTouch beside{}, inside{true};
  struct {
    CreationState state;
    GizmoTouch touch;
    GestureTarget expected;
  } cases[] = {
      {CreationState::Transform, beside, Camera},
      {CreationState::Transform, inside, Move},
      {CreationState::Transform, {true, TransformMode::Move}, Lift},
      {CreationState::Transform, {true, TransformMode::Scale}, Scale},
      {CreationState::Transform, {true, TransformMode::Rotate}, Rotate},
      {CreationState::Transform, {true, TransformMode::Flip}, Handle},
      {CreationState::Select, inside, Camera},
      {CreationState::Create, beside, Camera},
      {CreationState::RectangleSelect, beside, Rectangle},
  };
  for (auto& [state, touch, expected] : cases) {
    EXPECT_EQ(TargetOfDrag(state, touch), expected) << int(state) << " " << touch.isOnGizmo;
  }
}

TEST(PlaneDrag, WhatIsDraggedStaysWhereItWasBelowTheFinger) {
  PlaneDrag drag({Up, Vec3(0, 1, 0)});
  auto finger = [](Vec3 target) { return Ray{{0, 11, 0}, glm::normalize(target - Vec3(0, 11, 0))}; };
  Vec3 start(5, 3, 5);
  auto near = [](std::optional<Vec3> place, Vec3 expected) {
    return place && glm::distance(*place, expected) < 0.001f;
  };
  // The first call fixes the offset between object and finger: (5, 3, 5) - (4, 1, 4) = (1, 2, 1).
  // The next ray meets the plane at (6, 1, 3), which gives (7, 3, 4).
  EXPECT_TRUE(near(drag.Follow(finger({4, 1, 4}), start), start)) << "no jump when it is taken hold of";
  EXPECT_TRUE(near(drag.Follow(finger({6, 1, 3}), start), {7, 3, 4}));
  EXPECT_FALSE(drag.Follow({{0, 11, 0}, Forward}, start)) << "along the plane";
  EXPECT_FALSE(drag.Follow({{0, 11, 0}, Up}, start)) << "away from it";
}

}  // namespace

}  // namespace Mokura::Editor
