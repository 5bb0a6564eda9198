#include "backend/analytics/UIAnalytics.h"

#include "backend/analytics/Analytics.h"
#include "engine/base/Logger.h"
#include "engine/ui/Button.h"

namespace Mokura {

namespace {

void Report(const std::string& category, const std::string& action, const std::string& shown,
            int64_t value = 0) {
  Logger::Info("LOG: " + category + "[" + shown + "]");
  Analytics::LogEvent(category, action, value);
}

const std::string& ActionOr(std::string& action, const std::string& category) {
  if (action.empty()) action = category;
  return action;
}

}  // namespace

void UIAButton::OnComponentCreated() {
  GetComponent<Button>()->Clicked.Subscribe(*this, [this] { OnSwitched(true); });
}

void UIAButton::OnSwitched(bool) {
  const std::string& action = ActionOr(eventAction, eventCategory);
  Report(eventCategory, action, action);
}

void UIADropdown::OnComponentCreated() {
  auto& dropdown = *GetComponent<Dropdown>();
  dropdown.ValueChanged.Subscribe(*this, [this, &dropdown](int) { OnSwitched(dropdown.SelectedText()); });
}

void UIADropdown::OnSwitched(std::string option) { Report(eventCategory, option, option); }

void UIASlider::HandlePointerUp(PointerEvent&) { OnSwitched(GetComponent<Slider>()->Value()); }

void UIASlider::OnSwitched(float value) {
  Report(eventCategory, eventCategory, std::to_string(value), int64_t(value));
}

void UIAToggle::OnComponentCreated() {
  GetComponent<Toggle>()->ValueChanged.Subscribe(*this, [this](bool isOn) { OnSwitched(isOn); });
}

void UIAToggle::OnSwitched(bool isOn) {
  bool isReported = isOn || (isFireOnSwitchedOff && touched_);
  touched_ = false;
  if (!isReported) return;
  const std::string& action = ActionOr(isOn ? activeAction : inactiveAction, eventCategory);
  Report(eventCategory, action, action);
}

}  // namespace Mokura
