#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::ProjectSceneSystem {

// Brings the current scene's button to one place of the strip, by default its middle.
class SceneListSnapSelected final : public UIComponent {
 public:
  Ref<SceneScrollRect> sceneScrollRect;
  Ref<ScrollView> scrollRect;
  Ref<UIRect> content;
  Ref<UIRect> targetCenterPosition;

  void OnCurrentButtonSelected(SceneObject& button);

  void OnCheckWiring(WiringCheck& check) const override;
  void OnFirstFrame() override;

 private:
  void LeaveRoomAtTheEnds();
  void MoveContent(float start, float share);

  Ref<SceneObject> currentTargetCenter_;
  PerLife<Tween> move_;
};

}  // namespace Mokura::ProjectSceneSystem
