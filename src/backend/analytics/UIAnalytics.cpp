/*
 * Logs each use under its category and passes it to Analytics; UIAButton reports one for every
 * click of the Button beside it.
 */
#include "backend/analytics/UIAnalytics.h"

#include "backend/analytics/Analytics.h"
#include "engine/base/Logger.h"
#include "engine/ui/Button.h"

namespace Mokura {

void ReportUse(const std::string& category, std::string action, std::string shown, int64_t value) {
  if (action.empty()) action = category;
  Logger::Info("LOG: " + category + "[" + (shown.empty() ? action : shown) + "]");
  Analytics::LogEvent(category, action, value);
}

void UIAButton::OnComponentCreated() {
  // The Button has to be on the same object before this runs.
  GetComponent<Button>()->Clicked.Subscribe(*this, [this] { OnSwitched(true); });
}

void UIAButton::OnSwitched(bool) { ReportUse(eventCategory, eventAction); }

}  // namespace Mokura
