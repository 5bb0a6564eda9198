#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Widgets.h"

namespace Mokura::InteractionEditor {

// Shows what an ease looks like: a marker travels once with it, beside the list of eases.
class TweenPreviewController final : public UIComponent {
 public:
  struct ShowTweenPreviewEvent {
    Vec3 Position;  // of what it stands beside, in the world
    Ease PreviewEase;
  };
  struct HideTweenPreviewEvent {};

  Wired<SceneObject> MovingObject{"MovingObject"};
  Wired<SceneObject> StartPosition{"StartPosition"}, EndPosition{"EndPosition"};  // beside the marker
  Wired<SceneObject> Container{"Container"};

  void ShowTween(Ease ease);
  void Hide() { Container->SetActive(false); }

  void OnFirstFrame() override;

 private:
  void OnShowTweenPreview(const ShowTweenPreviewEvent& event);
  void OnHideTweenPreview(const HideTweenPreviewEvent&) { Hide(); }

  PerLife<Tween> currentTween_;
};

// At the left edge of the parent, beyond it.
TweenPreviewController& AddTweenPreview(Parent parent);

}  // namespace Mokura::InteractionEditor
