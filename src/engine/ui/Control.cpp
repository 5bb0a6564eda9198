#include "engine/ui/Control.h"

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

void Control::HandlePointerDown(PointerEvent&) { isPressed_ = true; }
void Control::HandlePointerUp(PointerEvent&) { isPressed_ = false; }
void Control::HandlePointerEnter(PointerEvent&) { isHovered_ = true; }
void Control::HandlePointerExit(PointerEvent&) { isHovered_ = false; }

void Control::OnComponentDisabled() {
  isPressed_ = isHovered_ = false;
  state_ = State::Unknown;
}

void Control::ShowState(bool isAllowed) {
  State now = !interactable || !isAllowed ? State::Disabled
              : isPressed_ && isHovered_  ? State::Pressed
              : isHovered_                ? State::Hovered
                                          : State::Normal;
  if (now == state_) return;
  bool isFirst = std::exchange(state_, now) == State::Unknown;
  Graphic* graphic = Target();
  if (!graphic) return;
  Color tint = now == State::Disabled  ? colors.disabled
               : now == State::Pressed ? colors.pressed
               : now == State::Hovered ? colors.hovered
                                       : colors.normal;
  fade_->Kill();
  if (isFirst || colors.fadeSeconds <= 0) return graphic->SetTint(tint);
  *fade_ = Tween::To(
               *graphic, [graphic] { return graphic->Tint(); },
               [graphic](Color value) { graphic->SetTint(value); }, tint, colors.fadeSeconds)
               .IgnoreTimeScale();
}

void Control::ShowRing(bool isShown) {
  auto* box = dynamic_cast<RoundedRect*>(Target());
  if (box) box->ring = isShown ? CurrentTheme().focus : Color::Clear;
}

// Who touches a control knows where the focus is.
void Control::OnFocusChange(bool hasFocus, bool isByKey) { ShowRing(hasFocus && isByKey); }

}  // namespace Engine
