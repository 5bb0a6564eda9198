#include "backend/analytics/Analytics.h"

#include <gtest/gtest.h>

#include "core/state/GameStatic.h"

namespace Mokura {

namespace {

struct Recorder : IAnalyticsEngine {
  std::vector<std::string> log;
  bool isReady = false;

  std::string Name() const override { return "recorder"; }
  void SetMokuraAPI(std::shared_ptr<IMokuraAPI>) override {}
  bool IsInitialized() const override { return isReady; }
  void Init() override { isReady = true; }
  void Stop() override {}
  void LogScreen(const std::string& menu) override { log.push_back(menu); }
  void LogScreen(const std::string& name, const std::string& kind) override {
    log.push_back(name + "/" + kind);
  }
  void LogEvent(const std::string&, const std::string&, const std::string& user, int64_t) override {
    log.push_back(user);
  }
  void LogEvent(const std::string&, const EventData& data) override {
    log.push_back(data.at("idUser").AsText());
  }
  void LogCreateProject(const std::string&, const std::string&, const std::string&,
                        const std::string&) override {}
  void SetUser(const std::string& id, const std::string&, const std::string&) override { log.push_back(id); }
  void Reset() override {}
  void SetIndetifyId(const std::string&) override {}
};

class AnalyticsTest : public testing::Test {
 public:
  AnalyticsTest() { Analytics::analyticsList = {recorder}; }
  ~AnalyticsTest() override {
    Analytics::analyticsList.clear();
    GameStatic::UserID = GameStatic::customUser = "";
  }
  std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
};

TEST_F(AnalyticsTest, EventsCountForTheRightUser) {
  struct {
    std::string custom, given, signedIn, user;
  } const cases[] = {{"", "", "", "Guest"},
                     {"", "", "Guest", "Guest"},
                     {"", "", "ann", "ann"},
                     {"", "bob", "ann", "bob"},
                     {"eve", "bob", "ann", "eve"}};
  for (auto& event : cases) {
    GameStatic::customUser = event.custom;
    GameStatic::UserID = event.signedIn;
    recorder->log.clear();
    Analytics::LogEvent("category", "action", 1, event.given);
    EventData data;
    Analytics::LogEvent("name", data, event.given);
    Analytics::LogEvent("name", data, event.given);  // the same data again
    EXPECT_EQ(recorder->log, std::vector<std::string>(3, event.user));
  }
}

TEST_F(AnalyticsTest, LastScreenIsTheMenuBefore) {
  Analytics::LogScreen("a");
  Analytics::LogScreen("b");
  Analytics::LogScreen("c", "class");
  Analytics::LogLastScreen();
  EXPECT_EQ(recorder->log, (std::vector<std::string>{"a", "b", "c/class", "a"}));
}

}  // namespace

}  // namespace Mokura
