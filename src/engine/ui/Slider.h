#pragma once
#include "engine/ui/Control.h"

namespace Engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// A value between two others. Reports real changes, also those made from code.
class Slider final : public Control, public DragHandler {
 public:
  Signal<float> ValueChanged;
  CallbackList OnValueChanged;  // calls wired by a template's builder

  float Value() const { return value_; }
  void SetValue(float value) { Set(value, true); }
  void SetValueQuietly(float value) { Set(value, false); }
  float NormalizedValue() const;  // from 0 to 1
  void SetNormalizedValue(float share);

  void SetRange(float min, float max);  // a value outside moves to its edge
  void SetWholeNumbers(bool hasWholeNumbers);

  SliderDirection direction = SliderDirection::LeftToRight;
  Ref<UIRect> fill, handle;  // each spans or stands in its parent's rectangle

  void OnFirstFrame() override { Show(); }
  void HandlePointerDown(PointerEvent& event) override;
  void HandleDrag(PointerEvent& event) override;
  bool HandleKey(const KeyPress& press) override;

 private:
  void Set(float value, bool doesReport);
  void Show();
  void MoveTo(Vec2 screenPoint);
  bool IsHorizontal() const { return direction <= SliderDirection::RightToLeft; }
  bool IsReversed() const {
    return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
  }

  float value_ = 0, min_ = 0, max_ = 1;
  bool hasWholeNumbers_ = false;
  Vec2 grip_{0};  // from the handle's middle to the finger
};

}  // namespace Engine
