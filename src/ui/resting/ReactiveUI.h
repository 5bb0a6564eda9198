#pragma once
#include "core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// Goes to one of two places when the device is turned. The places are elements with nothing to see.
class ReactiveUI final : public UIComponent {
 public:
  Wired<UIRect> landscapeTransform{"landscapeTransform"}, portraitTransform{"portraitTransform"};
  const Ref<UIRect>& CurrentTransform() const { return currentTransform_; }

  void ChangeTransformValue(const Ref<UIRect>& target);
  void OnOrientationChanged(ScreenOrientation orientation);
  void OnResolutionChanged(Vec2 resolution);

  void OnFirstFrame() override;

 private:
  Ref<UIRect> currentTransform_;
  PerLife<Tween> move_;
};

}  // namespace Mokura
