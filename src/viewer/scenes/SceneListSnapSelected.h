#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Viewer {

// Brings the current scene's button to one place of the strip, by default its middle, as far as there are
// further buttons on both sides.
class SceneListSnapSelected final : public UIComponent {
 public:
  Wired<SceneScrollRect> sceneScrollRect{"sceneScrollRect"};
  Wired<ScrollView> scrollRect{"scrollRect"};
  Wired<UIRect> content{"content"};
  Wired<UIRect> targetCenterPosition{"targetCenterPosition"};

  void OnCurrentButtonSelected(SceneObject& button);

  void OnFirstFrame() override;

 private:
  void MoveContent(float start, float share);

  Ref<SceneObject> currentTargetCenter_;
  PerLife<Tween> move_;
};

}  // namespace Mokura::Viewer
