/*
 * Runs the routines of the deeplink controller and compares the web view events and scene changes
 * they cause with an expected text. The constructor subscribes to those events and appends a short
 * entry for each to one log, so the order of the effects is checked too. EffectOf empties the log,
 * lets a routine run for 1.5 seconds and hands over what was written. Routines that wait for a
 * page or for an answer are still running then, and later entries land in the emptied log.
 */
#include "web/resting/DeeplinkingController.h"

#include <regex>

#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/events/WebviewEvents.h"
#include "core/resting/WebviewEvents.h"
#include "core/state/RequestProject.h"
#include "engine/storage/Preferences.h"
#include "web/HomePage.h"

namespace Mokura::Web {

namespace {

class Deeplinks : public HomePage {
 public:
  Deeplinks() {
    // The flag is static and routines wait for it, so it is set here for the tests and taken back
    // in the destructor.
    GameStatic::WebviewReady = true;
    GameStatic::dynamicStorageServerPath = "https://storage.example.org/";
    RegisterDeeplinks(*app);
    links = CreateObject("links").AddComponent<DeeplinkingController>();
    listening.push_back(
        Listen<WebviewEvent::LoadCustomUrl>([this](auto& e) { log += "load " + e.url + ";"; }));
    listening.push_back(Listen<WebviewEvent::ShowWebViewEvent>([this](auto&) { log += "show;"; }));
    listening.push_back(
        Listen<WebviewEvent::TriggerPWADom>([this](auto& e) { log += "click " + e.url + ";"; }));
    // A loading scene says little by itself, so the entry also tells which scene is to follow it.
    listening.push_back(app->SceneLoaded.Subscribe([this](AppScene& scene, LoadMode) {
      log += scene.Name() + (scene.Name() == "LoadingScene" ? " for " + GameStatic::NextScene : "") + ";";
    }));
  }
  ~Deeplinks() override { GameStatic::WebviewReady = false; }

  std::string EffectOf(Routine routine) {
    log.clear();
    links->StartRoutine(std::move(routine));
    Run(1.5);
    // The exchange leaves the log empty, so a test that reads it later sees just what came after
    // this call.
    return std::exchange(log, "");
  }
  PopUpDeeplink* Prompt() {
    PopUpDeeplink* found = nullptr;
    // The prompt may sit anywhere below a root object. Null means that none is open, which the
    // tests use to see that it has closed.
    for (auto* object : app->ActiveScene().Roots()) {
      if (auto* prompt = object->GetComponentInChildren<PopUpDeeplink>()) found = prompt;
    }
    return found;
  }

  Ref<DeeplinkingController> links;
  std::string log;
  std::vector<Subscription> listening;
};

}  // namespace

TEST_F(Deeplinks, LeadToThePagesThatTheyName) {
  auto& to = *links;
  // The slash belongs to the name and is escaped, or it would start another part of the path.
  EXPECT_EQ(EffectOf(to.OpenProfile("a/b")), "load /PublicProfile/a%2Fb;show;");
  EXPECT_EQ(EffectOf(to.OpenPwaPage("Explore")), "load /Explore;show;");
  EXPECT_EQ(EffectOf(to.OpenPwaPage("")), "");
  EXPECT_EQ(EffectOf(to.OpenOutBound("https://example.org/?a=1")), "load https://example.org/?a=1;show;");
  std::string stored = EffectOf(to.OpenCustomUrl("https://storage.example.org/a?b=1"));
  // An address on the storage server gets a timestamp, joined with & because it has a query
  // already. The time differs with each run, hence the pattern.
  EXPECT_TRUE(std::regex_match(stored, std::regex("load https://storage.example.org/a\\?b=1&timestamp="
                                                  "[0-9T-]+;show;")))
      << stored;
}

TEST_F(Deeplinks, WaitForTheFirstPage) {
  GameStatic::WebviewReady = false;
  // The routine stays alive in the controller without effect, and goes on once the flag is set.
  EXPECT_EQ(EffectOf(links->OpenCreation("p")), "");
  GameStatic::WebviewReady = true;
  Run(1.5);
  EXPECT_EQ(log, "load /Creation/p;show;");
}

TEST_F(Deeplinks, LeadToAProjectWhateverWasOpenBefore) {
  ASSERT_TRUE(StoredProject("p").WriteRecord(RoomDB("p")));
  // Leaves the opposite of what is expected below, edit mode and AR, so the test fails if the
  // deeplink keeps either of them.
  RequestProject({.isViewMode = false, .mode = ProjectRequest::Mode::AR});
  EffectOf(links->OpenDirectCreationViewer("p"));
  EXPECT_EQ(CurrentProject().ID, "p");
  EXPECT_TRUE(GameStatic::isViewMode);
  EXPECT_EQ(GameStatic::CurrentOpenMode, ProjectRequest::Mode::ThreeD);
}

TEST_F(Deeplinks, AskBeforeChangesAreLost) {
  EXPECT_EQ(EffectOf(links->openPopUp("arscan", "page")), "");
  ASSERT_TRUE(Prompt());
  // Button 1 declines: the prompt closes and no page is loaded. Button 0, further down, lets the
  // deeplink go on.
  Prompt()->buttonPanel[1]->Click();
  Run(2);
  EXPECT_FALSE(Prompt());
  EXPECT_EQ(log, "");

  links->StartRoutine(links->openPopUp("ann", "specialcontent"));
  Run(1.5);
  Prompt()->buttonPanel[0]->Click();
  Run(1.5);
  EXPECT_FALSE(Prompt());
  EXPECT_EQ(log, "load /PublicProfile/ann;show;");
  EXPECT_EQ(app->Service<Preferences>().GetFloat("deeplinkSpecialContent"), 1);
}

TEST_F(Deeplinks, PrivateOnesNeedTheServersYes) {
  struct Case {
    const char *answer, *effect;
  };
  // A success with an empty address counts as a refusal, just like an answer that is no JSON.
  for (auto& [answer, effect] :
       {Case{R"({"status": "success", "url": "https://example.org"})", "load https://example.org;show;"},
        Case{R"({"status": "success", "url": ""})", "click invalid-access-token;"},
        Case{"no", "click invalid-access-token;"}}) {
    log.clear();
    links->CheckPrivateUrl(answer);
    Run(1.5);
    EXPECT_EQ(log, effect) << answer;
  }
}

TEST_F(Deeplinks, GoOnAfterTheWayHome) {
  links->OpenSceneFromDeeplink("p", 1);
  Run(5);
  // The controller doesn't survive the change of scene, so links must not be used after this. The
  // page is loaded all the same.
  EXPECT_FALSE(links);
  EXPECT_EQ(log, "WebInterface;load /Creation/p;show;");
}

}  // namespace Mokura::Web
