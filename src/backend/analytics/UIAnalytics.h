#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"

namespace Mokura {

// Beside a control: each of them reports every use of it to Analytics.
template <class T>
class IUIAnalytics {
 public:
  virtual ~IUIAnalytics() = default;
  virtual void OnSwitched(T value) = 0;
};

class UIAButton : public Component, public IUIAnalytics<bool> {
 public:
  std::string eventCategory, eventAction;  // without an action: the category

  void OnSwitched(bool) override;
  void OnComponentCreated() override;
};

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
