/*
 * Sets out what a service must offer to receive the reports that Analytics passes on. Analytics
 * calls Init while IsInitialized gives false, then sends screens, events and users.
 */
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "backend/api/IMokuraAPI.h"
#include "engine/data/Json.h"

namespace Mokura {

using EventData = std::map<std::string, Json>;

// A service that collects reports on how the app is used.
class IAnalyticsEngine {
 public:
  virtual ~IAnalyticsEngine() = default;
  virtual std::string Name() const = 0;
  virtual void SetMokuraAPI(std::shared_ptr<IMokuraAPI> api) = 0;
  // Asked before each report. While it gives false, Init is called again and events are held back
  // from this engine.
  virtual bool IsInitialized() const = 0;
  virtual void Init() = 0;
  virtual void Stop() = 0;
  virtual void LogScreen(const std::string& menu) = 0;
  virtual void LogScreen(const std::string& screenName, const std::string& screenClass) = 0;
  // The user comes before the value here, the other way round than in Analytics::LogEvent.
  virtual void LogEvent(const std::string& eventCategory, const std::string& eventAction,
                        const std::string& userId, int64_t value) = 0;
  // The user is already in `eventData`, as "idUser".
  virtual void LogEvent(const std::string& eventName, const EventData& eventData) = 0;
  virtual void LogCreateProject(const std::string& projectId, const std::string& app, const std::string& mode,
                                const std::string& templateName) = 0;
  virtual void SetUser(const std::string& idUser, const std::string& name, const std::string& pic) = 0;
  virtual void Reset() = 0;
  virtual void SetIndetifyId(const std::string& indetifyId) = 0;
};

}  // namespace Mokura
