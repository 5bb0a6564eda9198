#pragma once
#include "engine/ui/Control.h"

namespace Engine {

// Shows how much of a scroll view's content is seen and where; it can be dragged. The view keeps it up to
// date.
class ScrollBar final : public Control, public DragHandler {
 public:
  Signal<float> Moved;  // by hand; from 0 (left or bottom) to 1

  bool isVertical = true;
  Ref<UIRect> handle;  // inside the bar's rectangle

  void Show(float position, float size);  // both as shares of the content
  float Position() const { return position_; }

  bool CanFocus() const override { return false; }
  void HandlePointerDown(PointerEvent& event) override;
  void HandleDrag(PointerEvent& event) override;

 private:
  float ShareAt(Vec2 screenPoint) const;
  float position_ = 1, size_ = 1, grip_ = 0;
};

}  // namespace Engine
