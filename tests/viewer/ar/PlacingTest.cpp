/*
 * Checks how PlacingRules::From turns a page's slam setting and minimum area into the allowed ways
 * of placing and the area needed before.
 */
#include <gtest/gtest.h>

#include "viewer/ar/PlaceARFrameworkObject.h"

namespace Mokura::Viewer {

TEST(Placing, FollowsWhatPagesAskFor) {
  struct Case {
    int slamSetting;
    float minimumArea;
    bool byTouch, byImage;
    float areaBefore;
  };
  // The area counts only with setting 2, and a negative one becomes 0. An unknown setting such as
  // 7 acts like 0: both ways are allowed.
  const Case cases[] = {
      {0, 0, true, true, 0},  {0, 3, true, true, 0},  {1, 0, true, false, 0},  {1, 3, true, false, 0},
      {2, 0, false, true, 0}, {2, 3, false, true, 3}, {2, -1, false, true, 0}, {7, 3, true, true, 0},
  };
  for (const Case& asked : cases) {
    PlacingRules rules = PlacingRules::From(asked.slamSetting, asked.minimumArea);
    SCOPED_TRACE(std::to_string(asked.slamSetting) + ", " + std::to_string(asked.minimumArea));
    EXPECT_EQ(rules.byTouch, asked.byTouch);
    EXPECT_EQ(rules.byImage, asked.byImage);
    EXPECT_EQ(rules.areaBefore, asked.areaBefore);
  }
}

}  // namespace Mokura::Viewer
