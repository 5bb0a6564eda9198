#include "editor/gizmo/GizmoGeometry.h"

#include <gtest/gtest.h>

#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/TurnCounter.h"

namespace Mokura::Editor {

TEST(GizmoGeometry, TheCameraLooksAlongItsNearestAxis) {
  const struct {
    Vec3 toCamera;
    Axis axis;
  } cases[] = {{{0, 0, 0}, Axis::X},         {{1, 1, 0}, Axis::X},         {{0, 2, 2}, Axis::Y},
               {{0, -3, 2}, Axis::Yreverse}, {{-2, 1, 1}, Axis::Xreverse}, {{1, 0, -2}, Axis::Zreverse},
               {{8, 10, 8}, Axis::Y}};
  for (auto& [toCamera, axis] : cases) EXPECT_EQ(FacedAxis(toCamera), axis) << toCamera.x << toCamera.y;
}

TEST(GizmoGeometry, ThinThingsShowTheirWideSide) {
  const Vec3 picture{3, 2, 0.1f};
  const struct {
    Vec3 toCamera, size;
    Axis axis;
  } cases[] = {{{8, 5, 7}, picture, Axis::Z},
               {{8, 10, -8}, picture, Axis::Zreverse},
               {{8, 1, 1}, picture, Axis::X},
               {{8, 5, 7}, {3, 2, 1.5f}, Axis::X},
               {{8, 5, 7}, {3, 0.1f, 2}, Axis::Y}};
  for (auto& [toCamera, size, axis] : cases)
    EXPECT_EQ(FacedAxis(toCamera, size), axis) << toCamera.z << size.y;
}

// From all around, above and below: what turns is at the lower left, what scales at the upper right.
TEST(GizmoGeometry, HandlesStandInTheirCornersFromEverySide) {
  for (float height : {-12.0f, -3.0f, 2.0f, 7.0f, 15.0f}) {
    for (int degrees = 5; degrees < 360; degrees += 10) {
      if (degrees % 90 == 45) continue;  // a corner points at the camera there
      Vec3 eye = FromEuler({0, float(degrees), 0}) * Vec3(0, 0, 8) + Vec3(0, height, 0);
      Axis axis = FacedAxis(eye);
      Quaternion lies = FromEuler(GizmoAngles(axis));
      GizmoSide top = LiesFlat(axis) ? TopSide(-eye, lies) : GizmoSide::Up;
      auto corners = CornersOf({2, 2}, top);
      Quaternion toView = glm::inverse(LookRotation(-eye));
      Vec3 rotate = toView * (lies * corners.rotate), scale = toView * (lies * corners.scale);
      EXPECT_LT(rotate.x, scale.x) << degrees << " at " << height;
      EXPECT_LT(rotate.y, scale.y) << degrees << " at " << height;
    }
  }
}

TEST(GizmoGeometry, ACameraOnADiagonalDoesNotMakeTheHandlesJump) {
  Quaternion flat = FromEuler(GizmoAngles(Axis::Y));
  for (float shake : {-0.01f, 0.0f, 0.01f}) {
    EXPECT_EQ(TopSide({-8 + shake, -10, -8}, flat), GizmoSide::Up);
    EXPECT_EQ(TopSide({8 + shake, -10, 8}, flat), GizmoSide::Down) << "not to the far side";
  }
  EXPECT_EQ(TopSide({0, -10, 0}, flat), GizmoSide::Up);
}

TEST(GizmoGeometry, FlipsMirrorWhatTheCameraSees) {
  const struct {
    Axis axis;
    GizmoSide top;
    const char* mirrored;  // by the three flips
  } cases[] = {{Axis::X, GizmoSide::Up, "zyx"},
               {Axis::Z, GizmoSide::Up, "xyz"},
               {Axis::Zreverse, GizmoSide::Up, "xyz"},
               {Axis::Y, GizmoSide::Down, "xzy"},
               {Axis::Yreverse, GizmoSide::Left, "zxy"}};
  for (auto& row : cases) {
    for (int flip = 0; flip < 3; ++flip) {
      Vec3 expected(1);
      expected[row.mirrored[flip] - 'x'] = -1;
      EXPECT_EQ(FlipFactors(Axis(flip), row.axis, row.top), expected) << row.mirrored << flip;
    }
  }
}

TEST(GizmoGeometry, WhatIsLiftedHasAnUprightGrid) {
  EXPECT_EQ(MovementGizmo::PlaneAxis(true, false, Axis::X, GizmoSide::Up), Axis::Y);
  EXPECT_EQ(MovementGizmo::PlaneAxis(false, false, Axis::X, GizmoSide::Up), Axis::X);
  EXPECT_EQ(MovementGizmo::PlaneAxis(true, true, Axis::Zreverse, GizmoSide::Up), Axis::Zreverse);
  EXPECT_EQ(MovementGizmo::PlaneAxis(true, true, Axis::Y, GizmoSide::Left), Axis::Xreverse);
}

TEST(TurnCounter, FillsTheWayRoundThatWasTurned) {
  const struct {
    std::vector<float> angles;
    bool grows;
    float share;
  } cases[] = {{{350}, true, 0},
               {{350, 20, 80}, true, 0.25f},
               {{10, 350, 280}, false, 0.25f},
               {{0, 20, 350, 340}, false, 20 / 360.0f},  // back over the start
               {{0, -90, -180, -270}, false, 0.75f}};
  for (auto& row : cases) {
    TurnCounter counter;
    counter.Start(row.angles[0]);
    for (float angle : row.angles) counter.Follow(angle);
    EXPECT_NEAR(counter.Share(), row.share, 1e-5f);
    EXPECT_EQ(counter.GrowsAngle(), row.grows) << row.share;
  }
}

}  // namespace Mokura::Editor
