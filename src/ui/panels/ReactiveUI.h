#pragma once
#include "core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIComponent.h"

// Goes to one of two places when the device is turned. The places are elements with nothing to see.
class ReactiveUI final : public UIComponent {
 public:
  Ref<UIRect> landscapeTransform, portraitTransform;
  const Ref<UIRect>& CurrentTransform() const { return currentTransform_; }

  void ChangeTransformValue(const Ref<UIRect>& target);
  void OnOrientationChanged(ScreenOrientation orientation);
  void OnResolutionChanged(Vec2 resolution);

  void OnFirstFrame() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  Ref<UIRect> currentTransform_;
  PerLife<Tween> move_;
};
