/*
 * Runs the app in a real window and works it with the display's own mouse, so that events take the
 * way through the window system. Both tests open a small project, wait until its loading panel is
 * gone and then aim at points worked out from a control or from the camera. Time passes by waiting
 * on the app's clock while it runs, as the mouse moves outside the app. The tests need xdotool and
 * a display.
 */
#include <gtest/gtest.h>

#include "app/AppDriver.h"
#include "app/SmallProject.h"
#include "core/project/ComponentMetaData.h"
#include "editor/CreationManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura {

namespace {

// The program as a user has it: in a window, with a mouse.
class Window : public testing::Test, public AppDriver {
 protected:
  Window() : AppDriver({"small phone", 360, 640, 160, 0, 0, false}, Display::Window) {}

  void Mouse(Vec2 place, const std::string& action) {
    float height = app.Service<Screen>().Size().y;  // the window lies in the display's top left corner
    // The app counts y from the bottom and the display from the top: at a height of 640, y 100
    // becomes 540.
    std::string command = "xdotool mousemove " + std::to_string(int(place.x)) + " " +
                          std::to_string(int(height - place.y)) + " " + action;
    // A result other than 0 means that the command failed, for instance because xdotool is not
    // installed.
    EXPECT_EQ(std::system(command.c_str()), 0) << command;
  }
  void Click(const Component& control) { Mouse(Middle(control), "click 1"); }
  void Wait(double seconds) {
    double end = app.Time().Now() + seconds;
    RunUntil([&] { return app.Time().Now() > end; });
  }
  bool HasOpened() {
    return RunUntil([&] { return ShownScene() == "Place 1" && !app.FindObject("LoadingPanel"); });
  }
};

}  // namespace

TEST_F(Window, LeadsThroughAProjectByMouse) {
  std::string file = home.Path() + "/My project.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  StartWithFile(file);
  ASSERT_TRUE(HasOpened());
  Wait(1);  // the strip rests for a moment after each change

  Click(*app.FindComponent<Viewer::SceneScrollRect>()->GetSceneButtons()[1]);
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 2"; }));
  Click(*app.FindObject("Back")->GetComponent<Button>());
  EXPECT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
}

TEST_F(Window, MovesAnObjectInTheEditorByMouse) {
  std::string file = home.Path() + "/My project.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  Start([&] { EXPECT_TRUE(app.Service<ProjectOpener>().EditFile(file)); });
  ASSERT_TRUE(HasOpened());
  SceneObject& chair = ComponentMetaData::WithUID("chair").at(0)->Owner();
  auto& selection = *app.FindComponent<Editor::CreationManager>();
  // Worked out afresh at each call, because the wheel changes the view between the first click and
  // the drag. It aims 0.3 above the chair's origin.
  auto middle = [&] { return Vec2(Camera::Main(app)->WorldToScreen(chair.Position() + Vec3(0, 0.3f, 0))); };
  Mouse(middle(), "click 1");
  // The chair has to be selected before the drag begins, or the drag would have nothing to move.
  ASSERT_TRUE(RunUntil([&] { return selection.AnchorObject() == &chair; }));
  Mouse({180, 320}, "click --repeat 2 --delay 40 4");  // the wheel brings it closer
  Wait(1);
  Vec3 place = chair.Position();
  Vec2 start = middle();
  Mouse(start, "mousedown 1");
  // Ten moves of 6 pixels make 60 to the left. The pauses let the app see a movement and not one
  // jump.
  for (int i = 1; i <= 10; ++i) {
    Wait(0.05);
    Mouse(start - Vec2(6 * float(i), 0), "");
  }
  Wait(0.1);
  Mouse(start - Vec2(60, 0), "mouseup 1");
  Wait(0.2);
  EXPECT_GT(glm::distance(chair.Position(), place), 0.2f);
  // The drag may shift the chair along the floor but must not lift it.
  EXPECT_NEAR(chair.Position().y, place.y, 0.001f);
}

}  // namespace Mokura
