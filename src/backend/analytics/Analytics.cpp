/*
 * Passes each report on to the engines in one static list, which the calls here share. Reports
 * first initialize the engines that aren't ready; setting a user, resetting and stopping don't, so
 * engines may get those calls before Init.
 */
#include "backend/analytics/Analytics.h"

#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"

namespace Mokura {

namespace {

std::string UserOfEvent(const std::string& userID) {
  // The custom user comes before the one the caller names, which comes before the signed-in one.
  if (!GameStatic::customUser.empty()) return GameStatic::customUser;
  if (!userID.empty()) return userID;
  return GameStatic::UserID.empty() ? "Guest" : GameStatic::UserID;
}

}  // namespace

void Analytics::InitializeAnalytics() {
  for (auto& engine : analyticsList) {
    // Asked at each report, so an engine added later, or one whose Init didn't succeed, gets its
    // turn then.
    if (!engine->IsInitialized()) engine->Init();
  }
}

void Analytics::LogScreen(const std::string& menu) {
  InitializeAnalytics();
  // After the menus "Home" and "Editor" this holds "Home", which LogLastScreen reports. The
  // variant with a screen class leaves both names alone, and so does LogLastScreen, so repeating
  // it gives the same name.
  lastLogScreenInfo_ = std::exchange(activeScreen_, menu);
  for (auto& engine : analyticsList) engine->LogScreen(menu);
}

void Analytics::LogScreen(const std::string& screenName, const std::string& screenClass) {
  InitializeAnalytics();
  for (auto& engine : analyticsList) engine->LogScreen(screenName, screenClass);
}

void Analytics::LogLastScreen() {
  InitializeAnalytics();
  for (auto& engine : analyticsList) engine->LogScreen(lastLogScreenInfo_);
}

void Analytics::LogEvent(const std::string& eventCategory, const std::string& eventAction, int64_t value,
                         const std::string& userID) {
  InitializeAnalytics();
  std::string user = UserOfEvent(userID);
  Logger::Info("LogEvent user = " + user);
  for (auto& engine : analyticsList) {
    // Asked again, because Init may have left the engine unready; such an engine misses this
    // event.
    bool isReady = engine->IsInitialized();
    Logger::Info(engine->Name() + " = " + (isReady ? "True" : "False"));
    if (isReady) engine->LogEvent(eventCategory, eventAction, user, value);
  }
}

void Analytics::LogEvent(const std::string& eventName, EventData& eventData, const std::string& userID) {
  InitializeAnalytics();
  // Writes into the caller's map and replaces an "idUser" already there.
  eventData["idUser"] = UserOfEvent(userID);
  for (auto& engine : analyticsList) {
    if (engine->IsInitialized()) engine->LogEvent(eventName, eventData);
  }
}

void Analytics::LogCreateProject(const std::string& projectId, const std::string& app,
                                 const std::string& mode, const std::string& templateName) {
  InitializeAnalytics();
  for (auto& engine : analyticsList) engine->LogCreateProject(projectId, app, mode, templateName);
}

void Analytics::SetUser(const std::string& idUser, const std::string& name, const std::string& pic) {
  const std::string& user = GameStatic::customUser.empty() ? idUser : GameStatic::customUser;
  for (auto& engine : analyticsList) {
    Logger::Info("set user = " + user);
    engine->SetUser(user, name, pic);
  }
}

void Analytics::SetIndetifyId(const std::string& indetifyId) {
  for (auto& engine : analyticsList) {
    Logger::Info("SetIndetifyId = " + indetifyId);
    engine->SetIndetifyId(indetifyId);
  }
}

void Analytics::Reset() {
  for (auto& engine : analyticsList) engine->Reset();
}

void Analytics::SetIMokuraAPI(std::shared_ptr<IMokuraAPI> api) {
  mokuraAPI_ = std::move(api);
  // Reaches the engines that are in the list now; one added later has to be given it separately.
  for (auto& engine : analyticsList) engine->SetMokuraAPI(mokuraAPI_);
}

void Analytics::OnAppQuit() {
  for (auto& engine : analyticsList) engine->Stop();
}

}  // namespace Mokura
