/*
 * Joins a slider with a text field for typing its value; listeners hear the number when the slider
 * changes and when a drag begins.
 */
#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// A slider and a field with its number.
class SliderInput final : public BaseUI {
 public:
  Wired<TextInput> value{"value"};
  Wired<Engine::Label> label{"label"};
  Wired<Slider> slider{"slider"};
  Signal<float> onSliderValueChanged, onSliderBeginDrag;

  // Fills slider and field, whether or not the slider reports a change.
  void SetValue(float value);
  void SetLabel(const std::string& text) { label->text = text; }

  void OnComponentCreated() override;

 private:
  void ShowNumber(float number);
};

}  // namespace Mokura::InteractionEditor::Widgets
