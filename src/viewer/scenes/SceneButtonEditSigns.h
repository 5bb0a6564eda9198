#pragma once
#include "core/project/EditorHub.h"
#include "engine/ui/Canvas.h"
#include "viewer/scenes/SceneButton.h"

namespace Mokura::ProjectSceneSystem {

// On a scene's button: a mark that pulses while the editor shows in which scenes the selected object is.
class SceneButtonEditSigns final : public Component {
 public:
  Ref<SceneButton> sceneButton;
  Ref<CanvasGroup> linkedMarkCanvasGroup;

  void Construct(Ref<SimpleBuildMode::IEditorHub> creationManager) { creationManager_ = creationManager; }
  void ShowLinkedMark();
  void HideLinkedMark();

  void OnFirstFrame() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  void OnStartShowLinkedScene(const SceneButtonEvents::StartShowLinkedScenes& event);
  void OnStopShowLinkedScene(const SceneButtonEvents::StopShowLinkedScenes&) { HideLinkedMark(); }

  Ref<SimpleBuildMode::IEditorHub> creationManager_;
  PerLife<Tween> pulsingTween_;
};

}  // namespace Mokura::ProjectSceneSystem
