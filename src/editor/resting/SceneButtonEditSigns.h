#pragma once
#include "core/project/EditorHub.h"
#include "core/resting/EditorEvents.h"
#include "engine/ui/Canvas.h"
#include "viewer/scenes/SceneButton.h"

namespace Mokura::Editor {

// On a scene's button: a mark that pulses while the editor shows in which scenes the selected object is.
class SceneButtonEditSigns final : public Component {
 public:
  Wired<Viewer::SceneButton> sceneButton{"sceneButton"};
  Wired<CanvasGroup> linkedMarkCanvasGroup{"linkedMarkCanvasGroup"};

  void Construct(Ref<IEditorHub> creationManager) { creationManager_ = creationManager; }
  void ShowLinkedMark();
  void HideLinkedMark();

  void OnFirstFrame() override;

 private:
  void OnStartShowLinkedScene(const SceneButtonEvents::StartShowLinkedScenes& event);
  void OnStopShowLinkedScene(const SceneButtonEvents::StopShowLinkedScenes&) { HideLinkedMark(); }

  Ref<IEditorHub> creationManager_;
  PerLife<Tween> pulsingTween_;
};

void AddEditSigns(Viewer::SceneButton& button);

}  // namespace Mokura::Editor
