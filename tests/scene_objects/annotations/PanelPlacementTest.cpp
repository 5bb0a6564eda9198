#include "scene_objects/annotations/PanelPlacement.h"

#include <gtest/gtest.h>

namespace Mokura {

TEST(PanelPlacementTest, PanelsOpenTowardsTheMiddleAndStayWhereTheyAreNearIt) {
  struct Case {
    Vec2 before, point, after;
  };
  const Case cases[] = {
      {{0, 0.5f}, {0, 0}, {0, 0.5f}},     // in the very middle nothing changes
      {{0, 0.5f}, {300, 10}, {1, 0.5f}},  // far to the right: opens to the left
      {{1, 0.5f}, {-40, 10}, {1, 0.5f}},  // just past the middle
      {{1, 0.5f}, {-60, 10}, {0, 0.5f}},  // well past it
      {{0, 0.5f}, {10, 50}, {0, 0.5f}},   // beside the point up to its own height
      {{0, 0.5f}, {10, 60}, {0, 1}},      // then below
      {{0, 1}, {90, 60}, {0.5f, 1}},      // centred while the point isn't far to a side
      {{0.5f, 0}, {10, 30}, {0.5f, 1}},   // above or below
      {{0.5f, 1}, {10, -20}, {0.5f, 1}},  // no jump near the middle
  };
  for (const Case& each : cases) {
    PanelPlacement placement{each.before};
    placement.Update(each.point, {100, 50}, {2000, 1000});
    EXPECT_EQ(placement.anchor, each.after) << each.point.x << " " << each.point.y;
  }
}

TEST(PanelPlacementTest, OnANarrowScreenPanelsOpenAboveOrBelow) {
  PanelPlacement placement;
  placement.Update({20, 30}, {270, 120}, {390, 844});
  EXPECT_EQ(placement.anchor, Vec2(0.5f, 1));
  placement.Update({25, 20}, {270, 120}, {390, 844});
  EXPECT_EQ(placement.anchor, Vec2(0.5f, 1));
}

}  // namespace Mokura
