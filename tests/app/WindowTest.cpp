#include <gtest/gtest.h>

#include "app/AppDriver.h"
#include "app/SmallProject.h"
#include "engine/device/Screen.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura {

namespace {

// The program as a user has it: in a window, with a mouse.
class Window : public testing::Test, public AppDriver {
 protected:
  Window() : AppDriver({"small phone", 360, 640, 160, 0, 0, false}, Display::Window) {}

  void Click(const Component& control) {
    Vec2 place = Middle(control);
    float height = app.Service<Screen>().Size().y;  // the window lies in the display's top left corner
    std::string command = "xdotool mousemove " + std::to_string(int(place.x)) + " " +
                          std::to_string(int(height - place.y)) + " click 1";
    EXPECT_EQ(std::system(command.c_str()), 0) << command;
  }
  bool HasOpened() {
    return RunUntil([&] { return ShownScene() == "Place 1" && !app.FindObject("LoadingPanel"); });
  }
};

}  // namespace

TEST_F(Window, LeadsThroughAProjectAndHomeByMouse) {
  std::string file = home.Path() + "/My project.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  StartWithFile(file);
  ASSERT_TRUE(HasOpened());
  double opened = app.Time().Now();
  RunUntil([&] { return app.Time().Now() > opened + 1; });  // the strip rests for a moment after each change

  Click(*app.FindComponent<Viewer::SceneScrollRect>()->GetSceneButtons()[1]);
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 2"; }));
  Click(*app.FindObject("Back")->GetComponent<Button>());
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface") && FindButton("My project"); }));
  Click(*FindButton("My project"));
  EXPECT_TRUE(HasOpened());
}

}  // namespace Mokura
