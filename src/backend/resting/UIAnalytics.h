#pragma once
#include <string>

#include "backend/analytics/UIAnalytics.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"

namespace Mokura {

class UIADropdown : public Component, public IUIAnalytics<std::string> {
 public:
  std::string eventCategory;  // the action is the option's text

  void OnSwitched(std::string option) override;
  void OnComponentCreated() override;
};

class UIASlider : public Component, public IUIAnalytics<float>, public PressHandler {
 public:
  std::string eventCategory;

  void OnSwitched(float value) override;
  void HandlePointerUp(PointerEvent&) override;  // not each value on the way
};

class UIAToggle : public Component, public IUIAnalytics<bool>, public PressHandler {
 public:
  std::string eventCategory;
  bool isFireOnSwitchedOff = true;           // by the user: from code it is never reported
  std::string activeAction, inactiveAction;  // without one: the category

  void OnSwitched(bool isOn) override;
  void HandlePointerDown(PointerEvent&) override { touched_ = true; }
  void OnComponentCreated() override;

 private:
  bool touched_ = false;
};

}  // namespace Mokura
