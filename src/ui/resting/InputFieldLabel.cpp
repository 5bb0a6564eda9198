/*
 * Moves and recolours a label according to whether the text field on the same object is empty, on
 * each change of its text.
 */
#include "ui/resting/InputFieldLabel.h"

#include "engine/ui/TextInput.h"
#include "ui/motion/RectTweens.h"

namespace Mokura {

void InputFieldLabel::OnFirstFrame() {
  // Read once, before CheckInput moves the label. Targets are reckoned from here, so the offset
  // does not add up with every letter.
  initialPosition_ = Label->Frame().AnchoredPosition();
  auto* field = GetComponent<TextInput>();
  if (!field) return;
  field->ValueChanged.Subscribe(*this, [this](const std::string& text) { CheckInput(text); });
  // Text that the field held before the subscription has to be handled here.
  CheckInput(field->Text());
}

void InputFieldLabel::CheckInput(const std::string& text) {
  constexpr float seconds = 0.25f;
  move_->Kill();
  fade_->Kill();
  move_ =
      TweenAnchoredPosition(Label->Frame(), initialPosition_ + (text.empty() ? Vec2(0) : offset), seconds);
  fade_ = TweenColorOf(*Label, text.empty() ? NullColor : ValColor, seconds);
}

}  // namespace Mokura
