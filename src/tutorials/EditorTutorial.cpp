/*
 * Sets up the editor's two kinds of help: the guided story, started by an event, and the balloons.
 * The event's handler starts a routine on the manager, which copies the sample projects and then
 * hands over the story.
 */
#include "tutorials/EditorTutorial.h"

#include "assets/objects/DefaultDataCopier.h"
#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/selection/ComponentHolderManager.h"
#include "editor/transform/TransformTool.h"
#include "project/ProjectManager.h"
#include "tutorials/OnboardingManager.h"
#include "tutorials/balloons/FirstSteps.h"
#include "tutorials/editor_story/SimpleBuildOnboardStory.h"
#include "tutorials/editor_story/TutorialMarks.h"

namespace Mokura::Tutorials {

namespace {

Routine StartEditorStory(OnboardingManager* manager) {
  // The story begins after the copying has ended, so it can count on the samples.
  co_await DefaultDataCopier::CopySampleProjects({});
  manager->StartStory(std::make_unique<SimpleBuildOnboardStory>());
}

}  // namespace

void RegisterTutorials(App& app) { TutorialMarks::RegisterTemplates(app); }

void AddEditorTutorial(AppScene& scene, SceneObject& safeArea) {
  auto& manager = scene.CreateObject("OnboardingManager").AddComponent<OnboardingManager>();
  scene.Bindings().Bind<OnboardingManager>().ToInstance(manager);
  // The manager owns this listener, because the handler keeps a reference to it.
  manager.Own(Listen<BuildModeEvents::ScreenGuideEvent>(
      [&manager](auto&) { manager.StartRoutine(StartEditorStory(&manager)); }));
  AddFirstSteps(safeArea);
}

}  // namespace Mokura::Tutorials
