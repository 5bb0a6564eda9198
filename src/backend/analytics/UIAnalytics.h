#pragma once
#include <cstdint>
#include <string>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Beside a control: each of them reports every use of it to Analytics.
template <class T>
class IUIAnalytics {
 public:
  virtual ~IUIAnalytics() = default;
  virtual void OnSwitched(T value) = 0;
};

// Without an action it is the category; `shown` is what the log says in its place.
void ReportUse(const std::string& category, std::string action, std::string shown = "", int64_t value = 0);

class UIAButton : public Component, public IUIAnalytics<bool> {
 public:
  std::string eventCategory, eventAction;  // without an action: the category

  void OnSwitched(bool) override;
  void OnComponentCreated() override;
};

}  // namespace Mokura
