#include "tutorials/OnboardingManager.h"

#include "editor/CreationManager.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/selection/ComponentHolderManager.h"
#include "editor/transform/TransformTool.h"
#include "engine/base/Logger.h"
#include "engine/device/WindowClosing.h"
#include "project/ProjectManager.h"

namespace Mokura::Tutorials {

void OnboardingManager::Constructor(ProjectManager& projectManager, Editor::CreationManager& creationManager,
                                    Editor::TransformTool& transformTool,
                                    Editor::GesturesManager& gesturesManager,
                                    Editor::ComponentHolderManager& componentHolderManager) {
  projectManager_ = projectManager;
  creationManager_ = creationManager;
  transformTool_ = transformTool;
  gesturesManager_ = gesturesManager;
  componentHolderManager_ = componentHolderManager;
}

// A story that still runs gives the editor back first: the next one would take its objects for the user's.
void OnboardingManager::StartStory(std::unique_ptr<IStory> story) {
  if (CurrentStory()) EndStory();
  *currentStory_ = std::move(story);
  IStory& current = **currentStory_;
  current.Init(*this);
  current.PassData("PROJECT_MANAGER", *projectManager_);
  current.PassData("CREATION_MANAGER", *creationManager_);
  current.PassData("TRANSFORM_TOOL", *transformTool_);
  current.PassData("GESTURES_MANAGER", *gesturesManager_);
  current.PassData("COMPONENT_HOLDER_MANAGER", *componentHolderManager_);
  // Its room belongs to no project: whoever is asked next may save.
  auto& closing = GetApp().Service<WindowClosing>();
  *closing_ = closing.AskFirst([this, &closing] {
    EndStory();
    closing.Request();
  });
  StartSequence(current);
}

void OnboardingManager::EndStory() {
  Logger::Info("End story");
  closing_->End();
  auto ended = std::move(*currentStory_);  // its routine may still hold on to it until this returns
  if (ended) ended->Destroy();
  currentSequence_.Stop();
}

Routine OnboardingManager::IEStartSequence(IStory* story) {
  co_await story->StorySequences();
  EndStory();
}

void OnboardingManager::OnUpdate() {
  if (auto& story = *currentStory_) story->Update();
}

void OnboardingManager::OnComponentDestroyed() {
  if (auto ended = std::move(*currentStory_)) ended->Destroy();
}

}  // namespace Mokura::Tutorials
