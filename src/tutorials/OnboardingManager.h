#pragma once
#include <memory>

#include "core/Engine.h"
#include "tutorials/IStory.h"

namespace Mokura {
class ProjectManager;
}
namespace Mokura::Editor {
class ComponentHolderManager;
class CreationManager;
class GesturesManager;
class TransformTool;
}  // namespace Mokura::Editor

namespace Mokura::Tutorials {

// Runs one story at a time in the editor. It owns the story from StartStory on, until its sequence has ended
// or the editor is left.
class OnboardingManager final : public Component {
 public:
  void Constructor(ProjectManager& projectManager, Editor::CreationManager& creationManager,
                   Editor::TransformTool& transformTool, Editor::GesturesManager& gesturesManager,
                   Editor::ComponentHolderManager& componentHolderManager);

  void StartStory(std::unique_ptr<IStory> story);
  void StartSequence(IStory& story) { currentSequence_ = StartRoutine(IEStartSequence(&story)); }
  void EndStory();
  const IStory* CurrentStory() const { return currentStory_->get(); }

  void OnUpdate() override;
  void OnComponentDestroyed() override;

 private:
  Routine IEStartSequence(IStory* story);

  Ref<ProjectManager> projectManager_;
  Ref<Editor::CreationManager> creationManager_;
  Ref<Editor::TransformTool> transformTool_;
  Ref<Editor::GesturesManager> gesturesManager_;
  Ref<Editor::ComponentHolderManager> componentHolderManager_;
  PerLife<std::unique_ptr<IStory>> currentStory_;
  RoutineHandle currentSequence_;
  PerLife<Subscription> closing_;  // of the window, while a story runs
};

}  // namespace Mokura::Tutorials
