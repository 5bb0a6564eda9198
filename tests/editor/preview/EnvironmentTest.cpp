/*
 * Checks what the camera draws behind a scene and that the interface stays out of screen
 * recordings. The first test stores colours in the scene and the project and sets the current
 * scene again to apply them. The second raises the recording events, then hides the interface by
 * hand and taps the way back.
 */
#include "core/events/UIEvents.h"
#include "editor/EditorScreen.h"
#include "editor/preview/UIController.h"

namespace Mokura::Editor {

using Environment = EditorScreen;

TEST_F(Environment, TheBackgroundIsTheScenesElseTheProjects) {
  auto& model = manager->DataManager();
  auto project = model.GetProjectScene();
  auto scene = project->CurrentScene();
  const Color red{1, 0, 0, 0};  // sees through, and counts all the same
  struct Case {
    Color ofScene, ofProject;
    std::optional<Color> shown;  // none: what was drawn before
  };
  // Red wins over the project's blue, a clear scene lets the blue through, and two clear colours
  // leave the camera clearing depth alone.
  for (auto [ofScene, ofProject, shown] :
       {Case{red, Color::Blue, red}, Case{Color::Clear, Color::Blue, Color::Blue},
        Case{Color::Clear, Color::Clear, {}}}) {
    scene->SceneData->cameraBackgroudColor = ofScene;
    project->SceneSettings.cameraBackgroudColor = ofProject;
    model.SetCurrentScene(scene, true);
    EXPECT_EQ(camera->clearMode, shown ? ClearMode::Color : ClearMode::DepthOnly);
    if (shown) EXPECT_EQ(camera->background, *shown);
  }
}

TEST_F(Environment, RecordingsShowNothingOfTheInterface) {
  SceneObject& menus = AddElement(*canvas, "Menus").Fill().Owner();
  UIController& interface = AddUIController(canvas->Owner(), menus);
  Frame();
  SceneObject& wayBack = interface.HideInterfaceCloseButton->Owner();
  Raise(UIEvents::ScreenRecordStartEvent());
  // The button that brings the interface back has to go too, or it would be in the recording.
  EXPECT_FALSE(menus.IsActive() || wayBack.IsActive() || interface.UIShow);
  Raise(UIEvents::ScreenRecordFinishEvent());
  EXPECT_TRUE(menus.IsActive());
  interface.HideInterface();
  Frame();
  Tap(*interface.HideInterfaceCloseButton);
  EXPECT_TRUE(menus.IsActive() && !wayBack.IsActive());
}

}  // namespace Mokura::Editor
