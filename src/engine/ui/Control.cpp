/*
 * Pointer handlers only set flags for hovering and pressing. ShowState, called by the layout once
 * a frame, turns them into one state and fades the picture's tint and the control's alpha towards
 * it. The flags, the alpha and the running fade live together in shown_, which is emptied when the
 * control is disabled.
 */
#include "engine/ui/Control.h"

#include <cmath>

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Theme.h"

namespace Engine {

bool Control::IsInteractable() const {
  return interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Owner());
}

bool Control::HasFocus() const { return GetApp().Service<EventSystem>().Focused() == this; }
void Control::Focus() { GetApp().Service<EventSystem>().SetFocus(this); }

Graphic* Control::Target() const { return target ? target.Get() : GetComponent<Graphic>(); }

void Control::HandlePointerDown(PointerEvent&) { shown_->isPressed = true; }
void Control::HandlePointerUp(PointerEvent&) { shown_->isPressed = false; }
void Control::HandlePointerEnter(PointerEvent&) { shown_->isHovered = true; }
void Control::HandlePointerExit(PointerEvent&) { shown_->isHovered = false; }

void Control::OnComponentDisabled() {
  shown_->fade.Kill();
  *shown_ = {};
}

bool Control::ShowState(bool isAllowed) {
  // The first case that fits wins. A control that is pressed but no longer hovered shows as
  // Normal, and as Pressed again once the pointer is back.
  State now = !interactable || !isAllowed              ? State::Disabled
              : shown_->isPressed && shown_->isHovered ? State::Pressed
              : shown_->isHovered                      ? State::Hovered
                                                       : State::Normal;
  if (now != shown_->state) {
    // Unknown stands until the first call and again after disabling, so a control that appears
    // takes its colours at once.
    bool isFirst = std::exchange(shown_->state, now) == State::Unknown;
    Color tint = now == State::Disabled  ? colors.disabled
                 : now == State::Pressed ? colors.pressed
                 : now == State::Hovered ? colors.hovered
                                         : colors.normal;
    FadeTo(tint, now == State::Disabled ? colors.disabledAlpha : 1, isFirst ? 0 : colors.fadeSeconds);
  }
  return std::exchange(shown_->seenAlpha, shown_->alpha) != shown_->alpha;
}

void Control::FadeTo(Color tint, float alpha, float seconds) {
  Ref<Graphic> graphic = Target();
  Color fromTint = graphic ? graphic->Tint() : tint;
  auto show = [this, graphic, fromTint, tint, fromAlpha = shown_->alpha, alpha](float share) {
    shown_->alpha = std::lerp(fromAlpha, alpha, share);
    if (graphic) graphic->SetTint(Lerp(fromTint, tint, share));
  };
  // The new fade starts from what is shown now: one cut off at alpha 0.8 on its way to 0.6 returns
  // from 0.8, without a jump.
  shown_->fade.Kill();
  if (seconds <= 0) return show(1);
  shown_->fade = Tween::Between(*this, 0.0f, 1.0f, seconds, show).IgnoreTimeScale();
}

void Control::ShowRing(bool isShown) {
  auto* box = dynamic_cast<RoundedRect*>(Target());
  if (box) box->ring = isShown ? CurrentTheme().focus : Color::Clear;
}

// Who touches a control knows where the focus is.
void Control::OnFocusChange(bool hasFocus, bool isByKey) { ShowRing(hasFocus && isByKey); }

}  // namespace Engine
