/*
 * Checks the gizmo's arithmetic without a scene: tables of input go in and plain values are
 * compared. The faced axis comes first, since the frame's size and angles are worked out from it,
 * and these together with the top side give the corners where the handles stand. Flips, the grid's
 * plane and the counting of turned angles are checked on their own.
 */
#include "editor/gizmo/GizmoGeometry.h"

#include <gtest/gtest.h>

#include "editor/gizmo/MovementGizmo.h"
#include "editor/gizmo/TurnCounter.h"

namespace Mokura::Editor {

TEST(GizmoGeometry, TheCameraLooksAlongItsNearestAxis) {
  // The component of largest magnitude decides and its sign picks the reverse axis. On a tie the
  // earlier axis wins, so {1, 1, 0} gives X and {0, 2, 2} gives Y; a zero vector must still give
  // an axis.
  const struct {
    Vec3 toCamera;
    Axis axis;
  } cases[] = {{{0, 0, 0}, Axis::X},         {{1, 1, 0}, Axis::X},         {{0, 2, 2}, Axis::Y},
               {{0, -3, 2}, Axis::Yreverse}, {{-2, 1, 1}, Axis::Xreverse}, {{1, 0, -2}, Axis::Zreverse},
               {{8, 10, 8}, Axis::Y}};
  for (auto& [toCamera, axis] : cases) EXPECT_EQ(FacedAxis(toCamera), axis) << toCamera.x << toCamera.y;
}

TEST(GizmoGeometry, ThinThingsShowTheirWideSide) {
  // Being only 0.1 deep, it is faced along z from {8, 5, 7} although x is larger there. From {8,
  // 1, 1} it is seen so nearly edge on that X wins all the same.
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

// Wherever they are on the screen, and however they are seen there.
TEST(GizmoGeometry, HandlesStandWhereTheirGesturesLead) {
  for (Vec3 box : {Vec3(2), Vec3(6, 2, 0.6f), Vec3(4, 0.6f, 2)}) {
    for (int pitch = -85; pitch < 90; pitch += 10) {
      for (int yaw = 0; yaw < 360; yaw += 15) {
        for (Vec3 seen : {Vec3(0, 0, 9), Vec3(5, -4, 9), Vec3(-5, -4, 9), Vec3(5, 4, 9), Vec3(-5, 4, 9)}) {
          Quaternion view = FromEuler({float(pitch), float(yaw), 0});
          Vec3 fromCamera = view * seen;
          Axis axis = FacedAxis(-fromCamera, box);
          Vec2 size = GizmoSize(box, axis);
          Quaternion lies = FromEuler(GizmoAngles(axis));
          auto corners = CornersOf(size, TopSide(fromCamera, view, size, lies));
          auto onScreen = [&](Vec3 corner) {
            Vec3 place = seen + glm::inverse(view) * (lies * corner) * 0.01f;
            return Vec2(place) / place.z;
          };
          // From the rotate handle to the scale handle the way must lead right and up on balance:
          // one part may be negative if the other outweighs it.
          Vec2 way = onScreen(corners.scale) - onScreen(corners.rotate);
          EXPECT_GT(way.x + way.y, 0) << box.x << ", " << pitch << ", " << yaw << " at " << seen.x << seen.y;
        }
      }
    }
  }
}

TEST(GizmoGeometry, ACameraOnADiagonalDoesNotMakeTheHandlesJump) {
  Quaternion flat = FromEuler(GizmoAngles(Axis::Y));
  for (Vec3 eye : {Vec3(8, 10, 8), Vec3(8, 100, 8)}) {
    auto topSide = [&](float shake) {
      // The shake puts the eye a hundredth to either side of the diagonal x = z, where a plain
      // comparison of the two would change its answer.
      Vec3 way = Vec3(shake, 0, 0) - eye;
      return TopSide(way, LookRotation(way), {2, 2}, flat);
    };
    EXPECT_EQ(topSide(-0.01f), topSide(0.01f)) << eye.y;
  }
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
      // The letter becomes a component index: 'z' - 'x' is 2, so the first flip of "zyx" expects
      // (1, 1, -1).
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
    // The starting angle is followed once more and must add nothing. Each step counts the short
    // way round: 350 to 20 is +30, and with 60 more that makes 90 of 360, or 0.25. Steps of +20,
    // -30 and -10 leave -20, hence a share of 20 / 360 that no longer grows.
    for (float angle : row.angles) counter.Follow(angle);
    EXPECT_NEAR(counter.Share(), row.share, 1e-5f);
    EXPECT_EQ(counter.GrowsAngle(), row.grows) << row.share;
  }
}

}  // namespace Mokura::Editor
