/*
 * Turns a scroll position and the visible share into the handle's anchors, and presses and drags
 * back into a position that goes out through Moved.
 */
#include "engine/ui/ScrollBar.h"

#include <algorithm>

namespace Engine {

void ScrollBar::Show(float position, float size) {
  constexpr float smallest = 0.08f, smallestLength = 24;  // to be seen and held
  int axis = isVertical ? 1 : 0;
  float length = std::max(Frame().Size()[axis], 2 * smallestLength);
  position_ = Clamp01(position);
  // On a bar 100 long the handle covers at least 24 / 100 = 0.24. Counting the length as 48 or
  // more keeps this bound at 0.5 or below.
  size_ = std::clamp(size, std::max(smallest, smallestLength / length), 1.0f);
  if (!handle) return;
  Vec2 min = handle->AnchorMin(), max = handle->AnchorMax();
  min[axis] = position_ * (1 - size_);
  max[axis] = min[axis] + size_;
  handle->SetAnchors(min, max);
}

float ScrollBar::ShareAt(Vec2 screenPoint) const {
  int axis = isVertical ? 1 : 0;
  Rect area = Frame().Area();
  float length = area.Size()[axis];
  return length > 0 ? (Frame().FromScreen(screenPoint)[axis] - area.Min()[axis]) / length : 0;
}

void ScrollBar::HandlePointerDown(PointerEvent& event) {
  Control::HandlePointerDown(event);
  float start = position_ * (1 - size_), share = ShareAt(event.position);
  bool holdsHandle = share >= start && share <= start + size_;
  // Where the handle is held, from its start. A press beside it takes it by its middle, so it
  // jumps there.
  grip_ = holdsHandle ? share - start : size_ / 2;
  if (!holdsHandle) HandleDrag(event);
}

void ScrollBar::HandleDrag(PointerEvent& event) {
  // A full handle has no way to go, and 1 - size_ would divide by zero.
  if (!IsInteractable() || size_ >= 1) return;
  position_ = Clamp01((ShareAt(event.position) - grip_) / (1 - size_));
  Moved.Raise(position_);
}

}  // namespace Engine
