#pragma once
#include <gtest/gtest.h>

#include "app/AppDriver.h"
#include "engine/device/FileDialogs.h"

namespace Mokura {

// On a small phone, so that drawing takes no time.
class RunningApp : public testing::Test, public AppDriver {
 protected:
  RunningApp() : AppDriver({"small phone", 360, 640, 160, 0, 0, false}) {}

  // On the home screen, which finds no web application here.
  void LookAtFile(const std::string& path) {
    ASSERT_TRUE(RunUntil([&] { return FindButton("Open a file"); }));
    app.Run(1);  // what was there before still fades away over it
    app.Service<FileDialogs>().Script(path);
    Tap(Middle(*FindButton("Open a file")));
    ASSERT_TRUE(RunUntil([&] { return FindButton("Look at it"); }));
    app.Run(0.5);
    Tap(Middle(*FindButton("Look at it")));
  }
};

}  // namespace Mokura
