/*
 * Turns changes of a dropdown, slider or toggle into ReportUse calls under the component's event
 * category.
 */
#include "backend/resting/UIAnalytics.h"

namespace Mokura {

void UIADropdown::OnComponentCreated() {
  auto& dropdown = *GetComponent<Dropdown>();
  dropdown.ValueChanged.Subscribe(*this, [this, &dropdown](int) { OnSwitched(dropdown.SelectedText()); });
}

void UIADropdown::OnSwitched(std::string option) { ReportUse(eventCategory, option); }

// Reports once, on release, with the value the slider has then.
void UIASlider::HandlePointerUp(PointerEvent&) { OnSwitched(GetComponent<Slider>()->Value()); }

void UIASlider::OnSwitched(float value) {
  // The number is cut, not rounded: 0.75 is sent as the text "0.750000" and the integer 0.
  ReportUse(eventCategory, "", std::to_string(value), int64_t(value));
}

void UIAToggle::OnComponentCreated() {
  GetComponent<Toggle>()->ValueChanged.Subscribe(*this, [this](bool isOn) { OnSwitched(isOn); });
}

void UIAToggle::OnSwitched(bool isOn) {
  // Switching on is reported whoever did it; switching off needs a press since the last change.
  bool isReported = isOn || (isFireOnSwitchedOff && touched_);
  touched_ = false;
  if (!isReported) return;
  ReportUse(eventCategory, isOn ? activeAction : inactiveAction);
}

}  // namespace Mokura
