/*
 * Moves an element to the place of one of two reference elements. The orientation signal and
 * OnResolutionChanged both lead to ChangeTransformValue, which takes over pivot and anchors at
 * once and tweens position and size. Just the orientation is subscribed to here; a resolution has
 * to be passed in by a caller.
 */
#include "ui/resting/ReactiveUI.h"

#include "core/device/DeviceChange.h"

namespace Mokura {

void ReactiveUI::OnFirstFrame() {
  // Recorded without moving the element, which stays where it is until the first change.
  currentTransform_ = landscapeTransform;
  DeviceChange::OnOrientationChange.Subscribe(
      *this, [this](ScreenOrientation orientation) { OnOrientationChanged(orientation); });
}

void ReactiveUI::OnOrientationChanged(ScreenOrientation orientation) {
  bool isWide =
      orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
  ChangeTransformValue(isWide ? landscapeTransform : portraitTransform);
}

void ReactiveUI::OnResolutionChanged(Vec2 resolution) {
  // A square resolution counts as portrait.
  ChangeTransformValue(resolution.x > resolution.y ? landscapeTransform : portraitTransform);
}

void ReactiveUI::ChangeTransformValue(const Ref<UIRect>& target) {
  currentTransform_ = target;
  UIRect& frame = Frame();
  // Anchored position and size delta are relative to pivot and anchors. These must match the
  // target's before the tween reads its start, or the two places could not be compared.
  frame.SetPivot(target->Pivot());
  frame.SetAnchors(target->AnchorMin(), target->AnchorMax());
  // Packed into one Vec4, x and y for the position, z and w for the size, so a single tween drives
  // both.
  auto place = [](const UIRect& rect) { return Vec4(rect.AnchoredPosition(), rect.SizeDelta()); };
  auto show = [this](Vec4 value) {
    Frame().SetAnchoredPosition({value.x, value.y});
    Frame().SetSizeDelta({value.z, value.w});
  };
  move_->Kill();
  move_ = Tween::Between(*this, place(frame), place(*target), 0.25f, show);
}

}  // namespace Mokura
