/*
 * Turns the up direction by what StandOnPicture returns and measures how far it is from the
 * expected one, with and without a known up.
 */
#include "markers/flat/ImageTargetManager.h"

#include <gtest/gtest.h>

namespace Mokura::Markers {

TEST(StandOnPicture, IsUprightForWhoeverLooks) {
  struct Case {
    const char* picture;
    Vec3 turn;
    float photoLean;
    bool isUpKnown;
    Vec3 up;
    float within;  // degrees
  };
  // In the second case the expected up is (0, sin 50°, -cos 50°), which is 40 degrees away from
  // Up.
  for (const Case& each : {Case{"held towards a webcam", {0, 0, 0}, 4, false, Up, 37},
                           Case{"on the table before a webcam", {50, 0, 0}, 50, false, {0, 0.77f, -0.64f}, 1},
                           Case{"on a table in the room", {90, 30, 0}, 0, true, Up, 1},
                           Case{"on a wall in the room", {0, 30, 0}, 20, true, Up, 1}}) {
    Vec3 up = StandOnPicture(FromEuler(each.turn), each.photoLean, each.isUpKnown) * Up;
    EXPECT_LT(AngleBetween(up, each.up), each.within) << each.picture;
  }
}

}  // namespace Mokura::Markers
