/*
 * Runs a script inside a project and follows it through its log lines and the chair's position.
 * Start runs before the first OnSceneEnter and moves the chair from -2 to 7; entering the second
 * scene moves it to 5 and hides the controls.
 */
#include "app/RunningApp.h"
#include "app/SmallProject.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/ComponentMetaData.h"
#include "engine/base/Logger.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura {

TEST_F(RunningApp, AProjectsProgramStartsInItsFirstScene) {
  std::string file = home.Path() + "/small.pmok";
  ASSERT_TRUE(WriteSmallProject(file, R"(require "Mokura"
    function Start()
      print("starts in", Scene.currentName(), Scene.getPosition("chair")[1])
      Scene.setPosition("chair", {7, 0, 0})
    end
    function OnSceneEnter(name)
      print("enters", name)
      if name == "Place 2" then
        App.setControlsVisible(false)
        Scene.setPosition("chair", {5, 0, 0})
      end
    end)"));
  LogCapture log;
  StartWithFile(file);
  ASSERT_TRUE(RunUntil([&] { return log.Contains("enters\tPlace 1"); }));
  EXPECT_TRUE(log.Contains("starts in\tPlace 1\t-2"));
  app.Run(2);
  // Entering "Place 1" only prints, so the position from Start remains.
  EXPECT_EQ(ComponentMetaData::WithUID("chair").at(0)->Owner().LocalPosition().x, 7);

  Raise(TriggerNextScene(""));
  app.Run(2);
  EXPECT_EQ(ComponentMetaData::WithUID("chair").at(0)->Owner().LocalPosition().x, 5);
  // The first button would lead back to "Place 1" if it could still be tapped.
  Tap(Middle(*app.FindComponent<Viewer::SceneScrollRect>()->GetSceneButtons()[0]));
  EXPECT_EQ(ShownScene(), "Place 2") << "the script has hidden the controls";
  Press("Escape");
  EXPECT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
}

}  // namespace Mokura
