/*
 * Switches a panel between two stored places and two stored looks, by tweens or at once. Show and
 * Hide raise the early signal, change the state, start the movement and then raise the late
 * signal, which therefore doesn't wait for the tweens to end. The back key is followed only while
 * the panel is both shown and active.
 */
#include "ui/panels/UIPanel.h"

#include "ui/menus/BackKey.h"

namespace Mokura {

void UIPanel::OnFirstFrame() {
  // A Show or Hide that came before the first frame wins over showAtStart.
  if (std::exchange(isSettled_, true)) return;
  (showAtStart ? OnPreShowDelegate : OnPreHideDelegate).Raise();
  isShow_ = showAtStart;
  MoveTo(isShow_ ? showData : hideData, isShow_ ? showColorData : hideColorData, true);
}

void UIPanel::Show(bool isImmediate) {
  if (isShow_ && isSettled_) return;
  OnPreShowDelegate.Raise();
  isShow_ = isSettled_ = true;
  // Has to come after isShow_ is set, because FollowBackKey does nothing for a hidden panel.
  FollowBackKey();
  MoveTo(showData, showColorData, isImmediate);
  OnShow();
  OnShowDelegate.Raise();
}

void UIPanel::Hide(bool isImmediate) {
  // A new panel counts as not shown but isn't settled yet, so a first Hide still runs and puts it
  // in its hidden place.
  if (!isShow_ && isSettled_) return;
  OnPreHideDelegate.Raise();
  isShow_ = false;
  isSettled_ = true;
  backKey_->End();
  MoveTo(hideData, hideColorData, isImmediate);
  OnHide();
  OnHideDelegate.Raise();
}

void UIPanel::FollowBackKey() {
  backKey_->End();
  if (!isShow_ || !wayOut || !IsActiveAndEnabled()) return;
  *backKey_ = CloseByBackKey(GetApp(), *wayOut);
}

void UIPanel::MoveTo(const PositionData& place, const ColorData& look, bool isImmediate) {
  auto& group = Owner().GetOrAddComponent<CanvasGroup>();
  // Touches follow the new state at once, so a panel that is still fading out can't be pressed.
  // Callers must set isShow_ before they get here.
  group.blocksTouches = isShow_;
  move_->Kill();
  fade_->Kill();
  // When both places are equal the position is left alone, and the panel only fades.
  bool doesMove = glm::distance(showData.position, hideData.position) > 1e-5f;
  if (isImmediate) {
    if (doesMove) Frame().SetAnchoredPosition(place.position);
    group.alpha = look.alpha;
    return;
  }
  if (doesMove) {
    auto where = [this] { return Frame().AnchoredPosition(); };
    auto move = [this](Vec2 position) { Frame().SetAnchoredPosition(position); };
    move_ =
        Tween::To(*this, where, move, place.position, place.time).SetEase(place.easing).SetDelay(place.delay);
  }
  auto alpha = [this] { return GetComponent<CanvasGroup>()->alpha; };
  auto fade = [this](float value) { GetComponent<CanvasGroup>()->alpha = value; };
  fade_ = Tween::To(*this, alpha, fade, look.alpha, look.time).SetEase(look.easing).SetDelay(look.delay);
}

}  // namespace Mokura
