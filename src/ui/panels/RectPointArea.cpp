/*
 * Brings the target's screen position into this element's own space on each late update and moves
 * the arrow there, as far as the ends allow. What the arrow can't cover is handed to the sliding
 * elements.
 */
#include "ui/panels/RectPointArea.h"

#include <algorithm>

namespace Mokura {

namespace {

void MoveAll(const std::vector<Ref<UIRect>>& rects, float x) {
  for (auto& rect : rects) {
    if (rect) rect->SetAnchoredPosition({x, 0});
  }
}

}  // namespace

void RectPointArea::OnLateUpdate() {
  if (!targetPosition || !trianglePoint) return;
  float target = 0;
  if (UpdatePositionToTarget) {
    target = Frame().FromScreen(Vec2(targetPosition->Position())).x;
    MoveAll(followingDirectlyRects, target);
  }
  // Not below 0, or std::clamp would get its bounds in the wrong order. With a width of 300 and 20
  // at the sides the limit is 130: a target at 180 puts the arrow at 130 and moves the sliding
  // elements by 50.
  float most = std::max(Frame().Size().x * 0.5f - OffsetSide, 0.0f);
  float arrow = std::clamp(target, -most, most);
  MoveAll(followingInSlideRects, target - arrow);
  trianglePoint->SetAnchoredPosition({arrow, trianglePoint->AnchoredPosition().y});
}

}  // namespace Mokura
