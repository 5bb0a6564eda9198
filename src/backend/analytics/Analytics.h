#pragma once
#include <memory>
#include <string>
#include <vector>

#include "backend/analytics/IAnalyticsEngine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Screens and events are reported here, and go to every service in the list. The app comes with none: nothing
// leaves the device.
class Analytics : public Component {
 public:
  inline static std::vector<std::shared_ptr<IAnalyticsEngine>> analyticsList;
  inline static std::string ViewerSessionID;

  static void InitializeAnalytics();  // those that are not yet; every report does it first

  static void LogScreen(const std::string& menu);
  static void LogScreen(const std::string& screenName, const std::string& screenClass);
  static void LogLastScreen();  // the menu before the last one

  // Without a `userID` the event counts for the signed-in user, else for "Guest".
  static void LogEvent(const std::string& eventCategory, const std::string& eventAction, int64_t value,
                       const std::string& userID = "");
  static void LogEvent(const std::string& eventName, EventData& eventData, const std::string& userID = "");
  static void LogEvent(const std::string& eventName, EventData&& eventData, const std::string& userID = "") {
    LogEvent(eventName, eventData, userID);
  }
  static void LogCreateProject(const std::string& projectId, const std::string& app, const std::string& mode,
                               const std::string& templateName);

  static void SetUser(const std::string& idUser, const std::string& name, const std::string& pic);
  static void SetIndetifyId(const std::string& indetifyId);
  static void Reset();

  void SetIMokuraAPI(std::shared_ptr<IMokuraAPI> api);
  void OnFirstFrame() override { InitializeAnalytics(); }
  void OnAppQuit() override;

 private:
  inline static std::string activeScreen_, lastLogScreenInfo_;
  std::shared_ptr<IMokuraAPI> mokuraAPI_;
};

}  // namespace Mokura
