/*
 * Keeps a slider and its number field in step: a moved slider raises its signal and then rewrites
 * the field, while text whose editing ends goes to the slider if it parses as a number.
 */
#include "interaction_editor/resting/SliderInput.h"

#include "engine/math/Math.h"
#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

void SliderInput::OnComponentCreated() {
  slider->ValueChanged.Subscribe(*this, [this](float number) {
    Ref<SliderInput> self(this);  // a listener may destroy it
    onSliderValueChanged.Raise(number);
    if (self) ShowNumber(number);
  });
  slider->Owner().GetOrAddComponent<DragSignals>().Began.Subscribe(
      *this, [this](auto&) { onSliderBeginDrag.Raise(slider->Value()); });
  value->EndEdit.Subscribe(*this, [this](const std::string& text) {
    float number = 0;
    if (ParseNumber(text, number)) slider->SetValue(number);
  });
}

void SliderInput::SetValue(float number) {
  slider->SetValue(number);
  ShowNumber(number);
}

// Short: ".5", and nothing for 0.
void SliderInput::ShowNumber(float number) {
  std::string text = NumberText(number, 3);
  // Steps over the minus sign, so that -0.25 loses the zero at index 1 and shows as "-.25", while
  // 12.5 stays whole.
  const size_t first = number < 0 ? 1 : 0;  // digit
  if (text == "0")
    text.clear();
  else if (text.compare(first, 2, "0.") == 0)
    text.erase(first, 1);
  value->SetTextQuietly(text);
}

}  // namespace Mokura::InteractionEditor::Widgets
