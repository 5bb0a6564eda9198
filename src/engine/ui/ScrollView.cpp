/*
 * Moves a content rectangle behind a viewport by drag, wheel, scroll bars or code, and brings it
 * back when it leaves its bounds. Measure puts both rectangles into the same coordinates,
 * Overshoot derives from them the shift that leads back, and MoveBy applies shifts to the anchored
 * position. OnLateUpdate follows the speed during a drag, lets the content glide otherwise, and
 * then updates the bars and reports changes. The bars answer through Moved, which leads to MoveTo.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/App.h"

namespace Engine {

namespace {

// The further one pulls, the less it gives.
float Resisted(float overshoot, float viewLength) {
  // In a view of 100, a pull of 100 gives 100 * (1 - 1 / 1.55), about 35, and a pull of 1000 about
  // 85: the result nears the view's length but doesn't reach it.
  float pull = std::abs(overshoot);
  return std::copysign((1 - 1 / (pull * 0.55f / std::max(viewLength, 1.0f) + 1)) * viewLength, overshoot);
}

}  // namespace

void ScrollView::OnFirstFrame() {
  if (horizontalBar) horizontalBar->Moved.Subscribe(*this, [this](float position) { MoveTo(0, position); });
  if (verticalBar) verticalBar->Moved.Subscribe(*this, [this](float position) { MoveTo(1, position); });
}

void ScrollView::OnComponentDisabled() {
  *isDragging_ = false;
  StopMovement();
}

ScrollView::Extent ScrollView::Measure() const {
  Rect view = Viewport().Area();
  Rect area = content->AreaInParent();
  Vec2 scale = content->Owner().LocalScale();
  Vec2 pivotPoint = area.Min() + area.Size() * content->Pivot();
  Vec2 size = area.Size() * scale;
  // Scale works around the pivot: a width of 100 at scale 2 with pivot 0.5 reaches 100 to either
  // side of it.
  Vec2 min = view.Min() + pivotPoint - size * content->Pivot();
  // Content smaller than the view counts as large as it: it stays where its pivot holds it.
  Vec2 missing = glm::max(view.Size() - size, Vec2(0));
  return {min - missing * content->Pivot(), size + missing, view.Min(), view.Size()};
}

Vec2 ScrollView::Overshoot(const Extent& extent) const {
  Vec2 back(0);
  if (movement == ScrollMovement::Free) return back;
  for (int axis : {0, 1}) {
    if (!CanScroll(axis)) continue;
    float low = extent.viewMin[axis] - extent.contentMin[axis];
    // View 0 to 100, content 10 to 210: low is -10, so the content goes back by 10. Content -150
    // to 50 gives high = 50 and moves up by that. Measured content is never smaller than the view,
    // so high isn't above low and just one edge can be overshot.
    float high = low + extent.viewSize[axis] - extent.contentSize[axis];
    if (low < -0.001f) back[axis] = low;
    if (high > 0.001f) back[axis] = high;
  }
  return back;
}

Vec2 ScrollView::Position() const {
  if (!content) return Vec2(0);
  Extent extent = Measure();
  Vec2 position, hidden = extent.contentSize - extent.viewSize;
  for (int axis : {0, 1}) {
    float passed = extent.viewMin[axis] - extent.contentMin[axis];
    // With nothing hidden there is nothing to divide by, so the result is just one end or the
    // other.
    position[axis] = hidden[axis] > 0.01f ? passed / hidden[axis] : passed > 0.01f ? 1 : 0;
  }
  return position;
}

void ScrollView::SetPosition(Vec2 position) {
  MoveTo(0, position.x);
  MoveTo(1, position.y);
}

void ScrollView::MoveTo(int axis, float position) {
  if (!content) return;
  content->Rebuild();  // what was just added counts
  Extent extent = Measure();
  float hidden = extent.contentSize[axis] - extent.viewSize[axis];
  Vec2 distance(0);
  // The reverse of Position: content 300 in a view of 100 at 0.5 starts 100 before the view. The
  // speed on this axis is cleared so that gliding doesn't carry it away again.
  distance[axis] = extent.viewMin[axis] - position * hidden - extent.contentMin[axis];
  velocity_[axis] = 0;
  MoveBy(distance);
}

void ScrollView::MoveBy(Vec2 distance) {
  if (distance != Vec2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + distance);
}

void ScrollView::ScrollTo(const UIRect& element, float margin) {
  if (!content) return;
  content->Rebuild();
  Rect view = Viewport().Area();
  auto corners = element.WorldCorners();
  Vec2 min = Vec2(Viewport().Owner().ToLocal(corners[0])) - margin,
       max = Vec2(Viewport().Owner().ToLocal(corners[2])) + margin;
  Vec2 distance(0);
  for (int axis : {0, 1}) {
    if (!CanScroll(axis)) continue;
    if (max[axis] > view.Max()[axis]) distance[axis] = view.Max()[axis] - max[axis];
    // Checked last, so it wins: an element larger than the view shows its left or bottom edge.
    if (min[axis] + distance[axis] < view.Min()[axis]) distance[axis] = view.Min()[axis] - min[axis];
  }
  StopMovement();
  MoveBy(distance);
  // The margin may have asked for room beyond the content's edge; this takes it back.
  if (margin > 0) MoveBy(Overshoot(Measure()));
}

ScrollView* ScrollView::Around(const SceneObject& inner, int axis) {
  for (SceneObject* object = inner.Parent(); object; object = object->Parent()) {
    auto* outer = object->GetComponent<ScrollView>();
    if (outer && outer->IsActiveAndEnabled() && outer->CanScroll(axis)) return outer;
  }
  return nullptr;
}

void ScrollView::HandleDragBegin(PointerEvent& event) {
  if (!content) return;
  Vec2 moved = glm::abs(event.position - event.pressPosition);
  int axis = moved.x > moved.y ? 0 : 1;
  // A drag that was handed over is kept even if this view can't scroll that way, so it isn't
  // passed on again.
  ScrollView* outer = CanScroll(axis) || event.isHandedOver ? nullptr : Around(Owner(), axis);
  if (outer) return event.HandDragTo(outer->Owner());
  *isDragging_ = true;
  StopMovement();
  dragStart_ = Viewport().FromScreen(event.position - event.delta);  // slow frames have moved far already
  contentStart_ = content->AnchoredPosition();
}

void ScrollView::HandleDrag(PointerEvent& event) {
  if (!*isDragging_ || !content) return;
  Vec2 moved = Viewport().FromScreen(event.position) - dragStart_;
  if (!horizontal) moved.x = 0;
  if (!vertical) moved.y = 0;
  // Set from where the drag began, not added to the current place, which already contains the
  // resistance of earlier events.
  MoveBy(contentStart_ + moved - content->AnchoredPosition());
  Extent extent = Measure();
  Vec2 back = Overshoot(extent);
  if (movement == ScrollMovement::Elastic) {
    // Takes back only part of the overshoot: pulled 100 too far in a view of 100, about 65 is
    // undone and 35 stays visible.
    for (int axis : {0, 1}) back[axis] -= Resisted(back[axis], extent.viewSize[axis]);
  }
  MoveBy(back);
}

void ScrollView::HandleScroll(PointerEvent& event) {
  Vec2 steps = event.scroll;
  // Fingers on a touchpad never move quite straight.
  int axis = std::abs(steps.x) > std::abs(steps.y) ? 0 : 1;
  if (!CanScroll(axis)) {
    if (ScrollView* outer = Around(Owner(), axis)) return outer->HandleScroll(event);
    // With no outer view to take it, a vertical wheel scrolls sideways; wheel up then moves the
    // content to the right, towards its left end.
    if (axis == 1) steps = Vec2(-steps.y, 0);
  }
  if (!content) return;
  MoveBy(Vec2(horizontal ? -steps.x : 0, vertical ? -steps.y : 0) * wheelStep);
  MoveBy(Overshoot(Measure()));
}

void ScrollView::OnLateUpdate() {
  if (!content) return;
  float seconds = GetApp().Time().RealDelta();
  // The speed below divides by this.
  if (seconds <= 0) return;
  if (*isDragging_) {
    Vec2 speed = (content->AnchoredPosition() - lastPosition_) / seconds;
    // At 60 frames per second a quarter of the new speed is mixed in, so a single uneven frame
    // doesn't decide how the content glides on.
    velocity_ = inertia ? glm::mix(velocity_, speed, std::min(seconds * 15, 1.0f)) : Vec2(0);
  } else {
    Glide(seconds);
  }
  lastPosition_ = content->AnchoredPosition();

  Extent extent = Measure();
  ShowBars(extent);
  bool isFirst = reported_.contentSize.x < 0;
  // The exchange comes first so that the extent is stored even on the first frame, which raises
  // nothing.
  if (std::exchange(reported_, extent) == extent || isFirst) return;
  Ref<ScrollView> self(this);  // a listener may destroy it
  ValueChanged.Raise(Position());
  if (self) OnValueChanged.Invoke();
}

void ScrollView::Glide(float seconds) {
  Vec2 back = Overshoot(Measure());
  if (back == Vec2(0) && velocity_ == Vec2(0)) return;
  if (movement == ScrollMovement::Clamped) {
    MoveBy(back);
    back = Vec2(0);
  }
  for (int axis : {0, 1}) {
    // Beyond its edge the content loses its speed at once and comes back.
    velocity_[axis] *= back[axis] != 0 ? std::exp(-seconds * 18) : std::pow(decelerationRate, seconds);
    if (std::abs(velocity_[axis]) < 1) velocity_[axis] = 0;
    // The way back shrinks to about 37% in `elasticity` seconds. The last half unit is taken in
    // one step, as the curve alone would never arrive.
    if (std::abs(back[axis]) > 0.5f) back[axis] *= 1 - std::exp(-seconds / std::max(elasticity, 0.001f));
  }
  MoveBy(velocity_ * seconds + back);
  // The speed may just have carried the content over its edge.
  if (movement == ScrollMovement::Clamped) MoveBy(Overshoot(Measure()));
}

void ScrollView::ShowBars(const Extent& extent) {
  for (int axis : {0, 1}) {
    ScrollBar* bar = axis == 0 ? horizontalBar.Get() : verticalBar.Get();
    if (!bar) continue;
    float hidden = extent.contentSize[axis] - extent.viewSize[axis];
    bar->Owner().SetActive(CanScroll(axis) && hidden > 0.5f);
    if (hidden <= 0.5f) continue;
    // Content 400 in a view of 100, with 150 passed: position 150 / 300 = 0.5, handle size 0.25.
    bar->Show((extent.viewMin[axis] - extent.contentMin[axis]) / hidden,
              extent.viewSize[axis] / extent.contentSize[axis]);
  }
}

}  // namespace Engine
