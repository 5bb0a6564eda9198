#pragma once
#include <gtest/gtest.h>

#include "app/AppDriver.h"

namespace Mokura {

// On a small phone, so that drawing takes no time.
class RunningApp : public testing::Test, public AppDriver {
 protected:
  RunningApp() : AppDriver({"small phone", 360, 640, 160, 0, 0, false}) {}
};

}  // namespace Mokura
