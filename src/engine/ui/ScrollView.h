#pragma once
#include "engine/ui/ScrollBar.h"

namespace Engine {

enum class ScrollMovement {
  Free,     // beyond its edges, where it stays
  Elastic,  // beyond its edges, and back
  Clamped,
};

// Moves its content below a finger, a wheel and its own momentum. The content is a child of the viewport. A
// drag in a direction in which it doesn't scroll goes to the nearest view around it that does. Positions run
// from 0 to 1: 1 is the right or top end, values beyond lie outside the edges.
class ScrollView final : public UIComponent, public DragHandler, public ScrollHandler {
 public:
  Ref<UIRect> content, viewport;  // viewport: the element itself unless set
  Ref<ScrollBar> horizontalBar, verticalBar;
  bool horizontal = true, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  float elasticity = 0.1f;  // seconds
  bool inertia = true;
  float decelerationRate = 0.135f;  // of the speed, what is left after a second
  float wheelStep = 60;

  Signal<Vec2> ValueChanged;  // the position; after each frame in which content or view moved
  CallbackList OnValueChanged;

  static ScrollView* Around(const SceneObject& inner, int axis);  // the nearest that moves that way

  const UIRect& Viewport() const { return viewport ? *viewport : Frame(); }
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  float HorizontalPosition() const { return Position().x; }
  float VerticalPosition() const { return Position().y; }
  void SetHorizontalPosition(float position) { MoveTo(0, position); }
  void SetVerticalPosition(float position) { MoveTo(1, position); }
  void ScrollTo(const UIRect& element, float margin = 0);  // until it is seen as a whole

  Vec2 Velocity() const { return velocity_; }  // units a second
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  void StopMovement() { velocity_ = Vec2(0); }
  bool IsDragging() const { return *isDragging_; }

  void HandleDragPrepare(PointerEvent&) override { StopMovement(); }
  void HandleDragBegin(PointerEvent& event) override;
  void HandleDrag(PointerEvent& event) override;
  void HandleDragEnd(PointerEvent&) override { *isDragging_ = false; }
  void HandleScroll(PointerEvent& event) override;

  void OnFirstFrame() override;
  void OnComponentDisabled() override;
  void OnLateUpdate() override;

 private:
  struct Extent {  // of content and view in the viewport's space
    Vec2 contentMin{0}, contentSize{-1}, viewMin{0}, viewSize{0};
    bool operator==(const Extent&) const = default;
  };
  Extent Measure() const;
  Vec2 Overshoot(const Extent& extent) const;  // what brings the content back
  bool CanScroll(int axis) const { return axis == 0 ? horizontal : vertical; }
  void MoveTo(int axis, float position);
  void MoveBy(Vec2 distance);
  void Glide(float seconds);
  void ShowBars(const Extent& extent);

  PerLife<bool> isDragging_;
  Vec2 velocity_{0};
  Vec2 dragStart_{0}, contentStart_{0};
  Vec2 lastPosition_{0};  // of the content
  Extent reported_;
};

}  // namespace Engine
