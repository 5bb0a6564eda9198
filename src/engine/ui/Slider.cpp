/*
 * Keeps a number within a range, turns it into anchors for a fill and a handle, and turns presses,
 * drags and arrow keys back into the number. Each new value goes through Set, which limits,
 * rounds, stores, shows and then reports it. Show and MoveTo work in opposite directions, both by
 * way of the normalized value.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

namespace Engine {

float Slider::NormalizedValue() const { return max_ == min_ ? 0 : (value_ - min_) / (max_ - min_); }
void Slider::SetNormalizedValue(float share) { SetValue(std::lerp(min_, max_, share)); }

void Slider::SetRange(float min, float max) {
  min_ = min;
  max_ = max;
  // Set returns early when the value still fits, but its share of the range may differ, so Show
  // has to run again: 5 is half of 0 to 10 and a quarter of 0 to 20.
  Set(value_, true);
  Show();
}

void Slider::SetWholeNumbers(bool hasWholeNumbers) {
  hasWholeNumbers_ = hasWholeNumbers;
  Set(value_, true);
}

void Slider::Set(float value, bool doesReport) {
  if (std::isnan(value)) return;
  value = std::clamp(value, std::min(min_, max_), std::max(min_, max_));
  if (hasWholeNumbers_) value = std::round(value);
  if (value == value_) return;
  value_ = value;
  Show();
  if (!doesReport) return;
  Ref<Slider> self(this);  // a listener may destroy it
  ValueChanged.Raise(value);
  // A listener may have set another value meanwhile; the wired calls get the current one.
  if (self) OnValueChanged.Invoke(double(value_));
}

void Slider::Show() {
  float share = IsReversed() ? 1 - NormalizedValue() : NormalizedValue();
  int axis = IsHorizontal() ? 0 : 1;
  if (fill) {
    Vec2 min = fill->AnchorMin(), max = fill->AnchorMax();
    // Reversed, the fill hangs on the far end: a quarter full, it spans 0.75 to 1.
    min[axis] = IsReversed() ? share : 0;
    max[axis] = IsReversed() ? 1 : share;
    fill->SetAnchors(min, max);
  }
  if (handle) {
    Vec2 min = handle->AnchorMin(), max = handle->AnchorMax();
    min[axis] = max[axis] = share;
    handle->SetAnchors(min, max);
  }
}

// The finger may hold the handle beside its middle; beside the handle, the handle comes to the finger.
void Slider::HandlePointerDown(PointerEvent& event) {
  Control::HandlePointerDown(event);
  if (!IsInteractable()) return;
  bool holdsHandle = handle && handle->ContainsScreenPoint(event.position);
  grip_ = holdsHandle ? handle->FromScreen(event.position) - handle->Area().Center() : Vec2(0);
  if (!holdsHandle) MoveTo(event.position);
}

void Slider::HandleDrag(PointerEvent& event) {
  if (IsInteractable()) MoveTo(event.position);
}

void Slider::MoveTo(Vec2 screenPoint) {
  const SceneObject* track = handle ? handle->Owner().Parent() : fill ? fill->Owner().Parent() : nullptr;
  const UIRect* frame = track ? track->GetComponent<UIRect>() : &Frame();
  int axis = IsHorizontal() ? 0 : 1;
  Rect area = frame->Area();
  // Without taking off the grip, a handle held beside its middle would jump to the finger.
  Vec2 place = frame->FromScreen(screenPoint) - grip_ - area.Min();
  float length = area.Size()[axis];
  if (length <= 0) return;
  float share = Clamp01(place[axis] / length);
  SetNormalizedValue(IsReversed() ? 1 - share : share);
}

bool Slider::HandleKey(const KeyPress& press) {
  bool isForward = press.key == (IsHorizontal() ? "Right" : "Up");
  if (!isForward && press.key != (IsHorizontal() ? "Left" : "Down")) return false;
  if (!IsInteractable()) return true;
  float step = hasWholeNumbers_ ? 1 : (max_ - min_) / 10;
  // On a slider from right to left, Right lowers the value.
  SetValue(value_ + (isForward != IsReversed() ? step : -step));
  return true;
}

}  // namespace Engine
