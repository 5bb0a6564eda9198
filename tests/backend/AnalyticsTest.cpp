/*
 * Checks which user, screen and action reach an analytics engine. A recording engine takes the
 * place of the real ones in Analytics::analyticsList, and tests compare its lists with what they
 * expect. That list and the users in GameStatic are shared by the whole process, so the fixture
 * resets them after each test.
 */
#include "backend/analytics/Analytics.h"

#include <gtest/gtest.h>

#include "backend/resting/UIAnalytics.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

namespace {

// `log` takes whichever text a test is about, a screen or a user, in one order of arrival.
// `events` takes category, action and value of the plain events only.
struct Recorder : IAnalyticsEngine {
  std::vector<std::string> log, events;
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
  void LogEvent(const std::string& category, const std::string& action, const std::string& user,
                int64_t value) override {
    log.push_back(user);
    events.push_back(category + " " + action + " " + std::to_string(value));
  }
  void LogEvent(const std::string&, const EventData& data) override {
    // `at` throws when the key is missing. The tests pass data without it, so Analytics has to add
    // the user before the engine is called.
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
  // The recorder exists by now, since members are initialised before the constructor's body runs.
  AnalyticsTest() { Analytics::analyticsList = {recorder}; }
  ~AnalyticsTest() override {
    Analytics::analyticsList.clear();
    GameStatic::UserID = GameStatic::customUser = "";
  }
  std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
};

TEST_F(AnalyticsTest, EventsCountForTheRightUser) {
  // The first that is set counts: the custom user, then the one given with the call, then the one
  // signed in, and "Guest" if all are empty. In the last case "eve" wins over "bob" and "ann".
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
    // The user may already be in the data from the call before, and the result must be the same.
    Analytics::LogEvent("name", data, event.given);  // the same data again
    EXPECT_EQ(recorder->log, std::vector<std::string>(3, event.user));
  }
}

TEST_F(AnalyticsTest, LastScreenIsTheMenuBefore) {
  Analytics::LogScreen("a");
  Analytics::LogScreen("b");
  Analytics::LogScreen("c", "class");
  // The screen with a class doesn't count as a menu. The menus are "a" and "b", so the one before
  // the last is "a".
  Analytics::LogLastScreen();
  EXPECT_EQ(recorder->log, (std::vector<std::string>{"a", "b", "c/class", "a"}));
}

TEST_F(AnalyticsTest, ControlsReportTheirUse) {
  App app;
  Canvas& canvas = AddCanvas(app.CreateObject("Canvas"));
  Button& button = AddButton(canvas, "Scan");
  button.Owner().AddComponent<UIAButton>().eventCategory = "scan";
  // The value is cut towards zero for the report: -2.5 becomes -2.
  Slider& slider = AddSlider(canvas, -10, 10, -2.5f);
  slider.Owner().AddComponent<UIASlider>().eventCategory = "size";
  Dropdown& dropdown = AddDropdown(canvas, {"One", "Two"});
  dropdown.Owner().AddComponent<UIADropdown>().eventCategory = "choice";
  Toggle& toggle = AddSwitch(canvas, "Sound");
  auto& reports = toggle.Owner().AddComponent<UIAToggle>();
  // No action is set for switching on, so the category is reported in its place: "sound sound 0".
  reports.eventCategory = "sound";
  reports.inactiveAction = "off";

  button.Click();
  PointerEvent release;
  // The slider reports when the pointer is let go, not while its value changes, so the handler is
  // called directly.
  slider.GetComponent<UIASlider>()->HandlePointerUp(release);
  // The action is the text of the chosen option, "Two", and not its index.
  dropdown.SetValue(1);
  toggle.SetIsOn(true);
  toggle.SetIsOn(false);  // from code: not reported
  toggle.SetIsOn(true);
  // After a press the switch to off counts as the user's and is reported with the inactive action.
  // Switching on is reported even from code, which gives the two equal entries before it.
  reports.HandlePointerDown(release);
  toggle.SetIsOn(false);
  EXPECT_EQ(recorder->events, (std::vector<std::string>{"scan scan 0", "size size -2", "choice Two 0",
                                                        "sound sound 0", "sound sound 0", "sound off 0"}));
}

}  // namespace

}  // namespace Mokura
