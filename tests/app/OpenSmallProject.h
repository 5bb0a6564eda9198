#pragma once
#include "app/RunningApp.h"
#include "app/SmallProject.h"

namespace Mokura {

// A user who has the small project open, from a file of his own.
class OpenSmallProject : public RunningApp {
 protected:
  void SetUp() override {
    ASSERT_TRUE(WriteSmallProject(file));
    StartWithFile(file);
    ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
    app.Run(2);  // until the loading panel has gone
  }

  const std::string file = home.Path() + "/My project.pmok";
};

}  // namespace Mokura
