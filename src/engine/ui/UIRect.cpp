/*
 * Turns anchors, pivot, size delta and anchored position into the local position of the scene
 * object, and back again when something else has moved it. Sizes are not stored but worked out
 * when asked for, from the parent's size where the anchors lie apart. `placed_` holds the local
 * position this class last wrote or accepted; a different one on the object is an outside move and
 * is taken into `anchoredPosition_`. So setters must take in such a move before they change what
 * it is measured against.
 */
#include "engine/ui/UIRect.h"

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UILayout.h"

namespace Engine {

UINode& UIRect::Node() const {
  if (!*node_) *node_ = std::make_shared<UINode>();
  return **node_;
}

const UIRect* UIRect::Parent() const {
  const SceneObject* parent = Owner().Parent();
  return parent ? parent->GetComponent<UIRect>() : nullptr;
}

// Without a parent rectangle the holder is empty: anchors then add nothing, and the anchored
// position is the local position itself.
UIRect::Holder UIRect::FindHolder() const {
  const UIRect* parent = Parent();
  return parent ? Holder{parent->Size(), parent->pivot_} : Holder{};
}

Vec2 UIRect::Size() const { return anchorMin_ == anchorMax_ ? sizeDelta_ : SizeIn(FindHolder()); }
// Size() less the delta is what the anchors span, so only the delta changes. In a parent 400 wide
// with anchors 0 and 1 and delta -20, the size is 380; asking for 300 gives -20 + 300 - 380 =
// -100.
void UIRect::SetSize(Vec2 size) { SetSizeDelta(sizeDelta_ + size - Size()); }

Rect UIRect::Area() const {
  Vec2 size = Size(), min = -size * pivot_;
  return {min.x, min.y, size.x, size.y};
}

Rect UIRect::AreaInParent() const {
  Holder holder = FindHolder();
  Vec2 size = SizeIn(holder);
  Vec2 min = AnchorPoint(holder) + AnchoredPosition() - size * pivot_ + holder.size * holder.pivot;
  return {min.x, min.y, size.x, size.y};
}

// Measured from the parent's pivot, the origin of local positions: width 400, parent pivot 0.5,
// anchors 0 and 1 and own pivot 0.25 give 400 * (0.25 - 0.5) = -100.
Vec2 UIRect::AnchorPoint(const Holder& holder) const {
  return holder.size * (glm::mix(anchorMin_, anchorMax_, pivot_) - holder.pivot);
}

void UIRect::TakeOutsideMove(const Holder& holder) const {
  Vec2 position = Owner().LocalPosition();
  if (position == placed_) return;
  anchoredPosition_ = position - AnchorPoint(holder);
  placed_ = position;
}

void UIRect::Place(const Holder& holder) const {
  TakeOutsideMove(holder);
  Vec2 position = AnchorPoint(holder) + anchoredPosition_;
  if (position == placed_) return;
  placed_ = position;
  Owner().SetLocalPosition(Vec3(position, Owner().LocalPosition().z));
}

// Only this element's own chain is placed, which is enough for converting to and from the world
// before the layout has run.
void UIRect::PlaceWithParents() const {
  if (const UIRect* parent = Parent()) parent->PlaceWithParents();
  Place(FindHolder());
}

Vec2 UIRect::AnchoredPosition() const {
  if (Vec2(Owner().LocalPosition()) != placed_) TakeOutsideMove(FindHolder());
  return anchoredPosition_;
}

void UIRect::SetAnchoredPosition(Vec2 position) {
  Holder holder = FindHolder();
  // Otherwise Place would find the outside move itself and overwrite the new value with it.
  TakeOutsideMove(holder);
  anchoredPosition_ = position;
  Place(holder);
}

// The layout has to look at the element again; its new place follows at once.
void UIRect::FinishResize() {
  Node().isResized = true;
  Place(FindHolder());
}

void UIRect::SetAnchors(Vec2 min, Vec2 max) {
  if (min == anchorMin_ && max == anchorMax_) return;
  // Called for its side effect: a move from outside has to be measured against the old anchors.
  AnchoredPosition();
  anchorMin_ = min;
  anchorMax_ = max;
  FinishResize();
}

void UIRect::SetPivot(Vec2 pivot) {
  if (pivot == pivot_) return;
  AnchoredPosition();
  pivot_ = pivot;
  FinishResize();
}

void UIRect::SetSizeDelta(Vec2 size) {
  if (size == sizeDelta_) return;
  sizeDelta_ = size;
  FinishResize();
}

// The opposite corner stays. With pivot 0.5, position 0 and delta 100 the offsets are -50 and 50;
// a new minimum of -30 is a change of 20, so position 10 and delta 80, and the maximum is still 10
// + 40 = 50.
void UIRect::SetOffsetMin(Vec2 offset) {
  Vec2 change = offset - OffsetMin();
  SetAnchoredPosition(anchoredPosition_ + change * (Vec2(1) - pivot_));
  SetSizeDelta(sizeDelta_ - change);
}

void UIRect::SetOffsetMax(Vec2 offset) {
  Vec2 change = offset - OffsetMax();
  SetAnchoredPosition(anchoredPosition_ + change * pivot_);
  SetSizeDelta(sizeDelta_ + change);
}

std::array<Vec3, 4> UIRect::WorldCorners() const {
  PlaceWithParents();
  Rect area = Area();
  Vec2 min = area.Min(), max = area.Max();
  const SceneObject& object = Owner();
  return {object.ToWorld(Vec3(min, 0)), object.ToWorld({min.x, max.y, 0}), object.ToWorld(Vec3(max, 0)),
          object.ToWorld({max.x, min.y, 0})};
}

Canvas* UIRect::FindCanvas() const { return Owner().GetComponentInParent<Canvas>(); }

Rect UIRect::ScreenArea() const {
  const Canvas* canvas = FindCanvas();
  Vec2 min(1e30f), max(-1e30f);
  for (Vec3 corner : WorldCorners()) {
    Vec2 point = canvas ? canvas->ToScreen(corner) : Vec2(corner);
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vec2 UIRect::FromScreen(Vec2 point) const {
  PlaceWithParents();
  const Canvas* canvas = FindCanvas();
  return Owner().ToLocal(canvas ? canvas->FromScreen(point) : Vec3(point, 0));
}

bool UIRect::ContainsScreenPoint(Vec2 point) const { return Area().Contains(FromScreen(point)); }

UIRect& UIRect::Fill(Insets margin) {
  SetAnchors(Anchor::BottomLeft, Anchor::TopRight);
  SetOffsetMin({margin.left, margin.bottom});
  SetOffsetMax({-margin.right, -margin.top});
  return *this;
}

// The anchor is the pivot too, so at offset 0 a corner lies on the same corner of the parent.
UIRect& UIRect::Pin(Vec2 anchor, Vec2 size, Vec2 offset) {
  SetAnchors(anchor, anchor);
  SetPivot(anchor);
  SetSizeDelta(size);
  SetAnchoredPosition(offset);
  return *this;
}

// Fill applies the margins, then one side is brought to the other's anchor. Left with thickness 60
// and margin 10 runs from 10 to 70; Right runs from -70 to -10, counted from the right edge.
UIRect& UIRect::Dock(Edge edge, float thickness, Insets margin) {
  Fill(margin);
  Vec2 min(0), max(1), offsetMin = OffsetMin(), offsetMax = OffsetMax();
  switch (edge) {
    case Edge::Left:
      max.x = 0;
      offsetMax.x = offsetMin.x + thickness;
      break;
    case Edge::Right:
      min.x = 1;
      offsetMin.x = offsetMax.x - thickness;
      break;
    case Edge::Top:
      min.y = 1;
      offsetMin.y = offsetMax.y - thickness;
      break;
    case Edge::Bottom:
      max.y = 0;
      offsetMax.y = offsetMin.y + thickness;
      break;
  }
  SetAnchors(min, max);
  SetOffsetMin(offsetMin);
  SetOffsetMax(offsetMax);
  return *this;
}

UIRect& UIRect::FitContent(bool width, bool height) {
  auto& fitter = Owner().GetOrAddComponent<SizeFitter>();
  fitter.horizontal = width ? Fit::Preferred : Fit::None;
  fitter.vertical = height ? Fit::Preferred : Fit::None;
  return *this;
}

UIRect& UIRect::StayInParent(float margin) {
  Owner().GetOrAddComponent<SizeFitter>().parentMargin = margin;
  return *this;
}

UIRect& UIRect::Prefer(Vec2 size) {
  auto& element = Owner().GetOrAddComponent<LayoutElement>();
  element.preferredWidth = size.x;
  element.preferredHeight = size.y;
  return *this;
}

UIRect& UIRect::Grow(float horizontal, float vertical) {
  auto& element = Owner().GetOrAddComponent<LayoutElement>();
  element.flexibleWidth = horizontal;
  element.flexibleHeight = vertical;
  return *this;
}

void UIRect::Rebuild() { UILayout::UpdateAround(*this); }

UIRect& UIComponent::Frame() const {
  if (!frame_) frame_ = Owner().GetOrAddComponent<UIRect>();
  return *frame_;
}

}  // namespace Engine
