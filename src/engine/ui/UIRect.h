#pragma once
#include <array>
#include <memory>

#include "engine/events/Signal.h"
#include "engine/math/Geometry.h"
#include "engine/scene/Component.h"

namespace Engine {

struct UINode;
class Canvas;

// Points of a rectangle, from (0, 0) at its bottom left to (1, 1).
namespace Anchor {
inline constexpr Vec2 BottomLeft{0, 0}, Bottom{0.5f, 0}, BottomRight{1, 0};
inline constexpr Vec2 Left{0, 0.5f}, Center{0.5f, 0.5f}, Right{1, 0.5f};
inline constexpr Vec2 TopLeft{0, 1}, Top{0.5f, 1}, TopRight{1, 1};
}  // namespace Anchor

enum class Edge { Left, Right, Top, Bottom };

struct Insets {
  float left = 0, right = 0, top = 0, bottom = 0;

  Insets() = default;
  Insets(float all) : left(all), right(all), top(all), bottom(all) {}
  Insets(float horizontal, float vertical)
      : left(horizontal), right(horizontal), top(vertical), bottom(vertical) {}
  Insets(float left, float right, float top, float bottom)
      : left(left), right(right), top(top), bottom(bottom) {}
  bool operator==(const Insets&) const = default;
};

// The rectangle of a UI element: held by two anchors in its parent's rectangle, sized relative to them,
// turning and growing about its pivot. Every object below a canvas has one. Values read back at once; the
// placement in the world follows with the layout, or when this class is asked for it. An element that is
// moved in the world by other means keeps that place.
class UIRect final : public Component {
 public:
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  Vec2 Pivot() const { return pivot_; }
  Vec2 AnchoredPosition() const;                 // of the pivot, from where the anchors would have it
  Vec2 SizeDelta() const { return sizeDelta_; }  // more than the anchors span; the size where they coincide
  Vec2 OffsetMin() const { return AnchoredPosition() - sizeDelta_ * pivot_; }  // from anchor to corner
  Vec2 OffsetMax() const { return AnchoredPosition() + sizeDelta_ * (Vec2(1) - pivot_); }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2 pivot);
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 size);
  void SetOffsetMin(Vec2 offset);
  void SetOffsetMax(Vec2 offset);

  Vec2 Size() const;
  void SetSize(Vec2 size);  // whatever the anchors
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }
  Rect Area() const;          // in its own space, whose origin is the pivot
  Rect AreaInParent() const;  // from the parent's bottom left corner

  Signal<> Resized;  // after the layout that changed its size

  std::array<Vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
  Rect ScreenArea() const;                   // pixels; the box around the corners
  bool ContainsScreenPoint(Vec2 point) const;
  // Where a screen point lies in this rectangle's own space; on a canvas in the world, on its plane.
  Vec2 FromScreen(Vec2 point) const;
  Canvas* FindCanvas() const;  // the nearest one, from this object upwards

  // Placing in one line: AddButton(panel, "OK").Frame().Pin(Anchor::BottomRight, {120, 44}, {-16, 16}).
  UIRect& Fill(Insets margin = {});  // the whole parent
  UIRect& Pin(Vec2 anchor, Vec2 size, Vec2 offset = {0, 0});
  UIRect& Dock(Edge edge, float thickness, Insets margin = {});  // along the whole edge
  UIRect& FitContent(bool width, bool height);                   // as large as what is in it
  UIRect& StayInParent(float margin);  // however much is in it; for elements that fit their content
  // In a layout group: its wishes, in place of those of its content.
  UIRect& Prefer(Vec2 size);                               // a value below 0 leaves that one to the content
  UIRect& Grow(float horizontal = 1, float vertical = 0);  // its share of free space

  // Layout of this element and of all that depends on it, now rather than at the end of the frame.
  void Rebuild();

 private:
  friend struct UINode;
  friend class UILayout;

  struct Holder {  // what a parent gives its children to hold on to
    Vec2 size{0}, pivot{0};
  };
  const UIRect* Parent() const;
  Holder FindHolder() const;
  Vec2 SizeIn(const Holder& holder) const { return holder.size * (anchorMax_ - anchorMin_) + sizeDelta_; }
  Vec2 AnchorPoint(const Holder& holder) const;  // where the pivot lies at anchored position 0
  void TakeOutsideMove(const Holder& holder) const;
  void Place(const Holder& holder) const;
  void PlaceWithParents() const;
  void FinishResize();
  UINode& Node() const;

  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f}, sizeDelta_{100, 100};
  mutable Vec2 anchoredPosition_{0, 0};
  mutable Vec2 placed_{0, 0};                      // the local position that follows from the values above
  mutable PerLife<std::shared_ptr<UINode>> node_;  // what layout, drawing and picking know of this element
};

}  // namespace Engine
