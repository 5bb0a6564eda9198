/*
 * Checks what the studio's page can make the app do. The fixture serves a page that records calls,
 * builds the manager as its scene would, and logs scene loads and events. EffectOf sends one
 * message and joins whatever came of it into a single text, so a case is just a message with its
 * expected effect. Since a message may leave the scene and destroy the manager, Begin has to be
 * called again before the page is used after that.
 */
#include "core/events/GraphicSettingEvents.h"
#include "engine/device/AddressOpener.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "web/HomePage.h"
#include "web/resting/StudioRequests.h"

namespace Mokura::Web {

namespace {

class Studio : public HomePage {
 public:
  // Hides the fixture's own document. The script gathers calls in an array, which Ask reads and
  // empties with splice(0).
  static constexpr const char* document = R"html(<script>
      var calls = [], note = name => (...values) => { calls.push([name, ...values].join(' ')); };
      var localStorage = {getItem: () => 'ann'};
      startMainLoader = note('startMainLoader'); alert = note('alert');
      document.exitFullscreen = note('exitFullscreen');
    </script><input id="unity-version" onclick="note(this.id)(this.value)">
    <input id="loading-panel" onclick="note(this.id)()"><input id="get-token" onclick="this.value = 'a token'">)html";

  Studio() {
    for (const char* page : {"", "/Creation/p", "/enterprise/big"}) engine().Serve(home + page, document);
    engine().Serve(main + "/Viewer/p", document);
    GameStatic::ResetMenuHistory();
    listening.push_back(app->SceneLoaded.Subscribe([this](AppScene& scene, LoadMode) {
      if (scene.Name() == "WebInterface") return;
      // LoadingScene is only a stop on the way, so the scene that it leads to is logged with it.
      log += scene.Name() + (scene.Name() == "LoadingScene" ? " for " + GameStatic::NextScene : "") + ";";
    }));
    // The two values are added so that one number checks both: quality 1 and antiAlias 4 give
    // "quality 5".
    listening.push_back(Listen<GraphicSettingEvent::AdjustGraphicSetting>(
        [this](auto& e) { log += "quality " + std::to_string(e.quality + e.antiAlias) + ";"; }));
    listening.push_back(Listen<AREvent::PlaceAR>([this](auto&) { log += "placed;"; }));
    listening.push_back(Listen<AREvent::ResetAR>([this](auto&) { log += "reset;"; }));
    Begin();
  }
  ~Studio() override {
    // These are static and outlive the fixture, so a page or user left here would change how the
    // next test starts.
    GameStatic::WebviewReady = false;
    GameStatic::LastPageUrl = GameStatic::UserID = GameStatic::deeplinkId = GameStatic::deeplinkUser = "";
    GameStatic::ResetMenuHistory();
  }

  // As its app scene does.
  void Begin() {
    // Loading the scene anew gets rid of an earlier studio, and the step lets the load take place
    // before objects are put into the scene.
    app->LoadScene("WebInterface");
    app->Step(0.05f);
    Canvas& canvas = AddCanvas(CreateObject("Canvas"));
    studio = CreateObject("Studio").AddComponent<WebviewManager>([&](WebviewManager& made) {
      made.cam3D = CreateObject("Picture");
      made.reloadButton = AddButton(canvas, "Again");
      made.errorPanel = AddElement(canvas, "Error").Owner();
      made.startUpPanel = AddElement(canvas, "StartUp").Owner();
      made.errorPanel->SetActive(false);
    });
    Run(1);
  }
  std::string Ask(const std::string& script) {
    std::string value;
    studio->webView->Evaluate(script, [&](const WebScriptResult& result) { value = result.data; });
    app->Step(0.05f);
    app->Step(0.05f);
    return value;
  }
  std::string EffectOf(const std::string& message) {
    // Opened addresses pile up over the whole test, so the count so far marks where this message's
    // own begin.
    size_t opened = app->Service<AddressOpener>().Opened().size();
    std::string page = studio->webView->Address();
    log.clear();
    Ask("location.href = " + Quoted("mokura://" + message));
    Run(4);
    std::string effect = std::exchange(log, "");
    auto& addresses = app->Service<AddressOpener>().Opened();
    for (; opened < addresses.size(); ++opened) effect += "opened " + addresses[opened] + ";";
    if (auto& safe = engine().SafeBrowsingAddress(); !safe.empty()) effect += safe.substr(main.size()) + ";";
    engine().CloseSafeBrowsing();
    Run(0.1);
    // With the scene gone there is no web view left to ask, so the effect ends with what the app
    // itself logged.
    if (!studio) return effect;
    // A page change is reported without main in front, so a new address is expected to begin with
    // it.
    if (studio->webView->Address() != page) effect += studio->webView->Address().substr(main.size()) + ";";
    return effect + Ask("calls.splice(0).join(';')");
  }

  const std::string home = main + "/studio";
  Ref<WebviewManager> studio;
  std::string log;
  std::vector<Subscription> listening;
};

}  // namespace

TEST_F(Studio, EachMessageHasItsEffect) {
  struct Case {
    const char *message, *effect;
  };
  auto& preferences = app->Service<Preferences>();
  // This is what turns into arcoresupport=true in the viewer's address below.
  preferences.SetInt("isSupportARCore", 1);
  // Pairs of cases show the limits: view and scanaccess do nothing without their id or user,
  // adjustgraphicqualitysetting needs its other values too, and placeObject is sensitive to
  // capitals. The slash in "a/b" is escaped so that the id stays one part of the path.
  for (auto& [message, effect] : {
           Case{"view?projectId=p&mode=vr&slamsetting=2", "LoadingScene for CreationViewerAR;"},
           Case{"view?mode=ar", ""},
           Case{"view?projectId=p&openwithweb=true&mode=AR&uid=u",
                "/Viewer/p?sourceDomain=back&arcoresupport=true&uid=u&distinctId=u&playAR=true;"},
           Case{"arview?projectId=a/b",
                "/Viewer/a%2Fb?safebrowsingmode=true&playAR=true&sourceDomain=close;exitFullscreen"},
           Case{"scan", "LoadingScene for ARMarkerScan;"},
           Case{"scanaccess?user=ann&data=d&type=2", "LoadingScene for ARMarkerScan;"},
           Case{"scanaccess?user=", ""},
           Case{"openurl?url=https://www.example.org/a", "opened https://www.example.org/a;"},
           Case{"openmail?email=a@example.org", "opened mailto:a@example.org?subject= &body= ;"},
           Case{"placeObject", "placed;"},
           Case{"placeobject", ""},
           Case{"resetObject", "reset;"},
           Case{"requestunityversion", "unity-version 1.0.0"},
           Case{"adjustgraphicqualitysetting?quality=1&shadow=2&texture=3&antiAlias=4", "quality 5;"},
           Case{"adjustgraphicqualitysetting?quality=1", ""},
           Case{"logout?customlogo=x", ""},
       }) {
    Begin();
    EXPECT_EQ(EffectOf(message), effect) << message;
  }
  // The logout case had no visible effect, but its logo was stored for the next start.
  EXPECT_EQ(preferences.GetText("deeplinkCustomLoader"), "x");
  EXPECT_EQ(preferences.GetFloat("minimumareascanned"), 0);
  EXPECT_EQ(GameStatic::UserID, "ann");
}

TEST_F(Studio, TheUserComesBackToThePageThatWasLeft) {
  Raise(WebviewEvent::LoadCustomUrl{"/Creation/p"});
  Run(1);
  EXPECT_EQ(studio->webView->Address(), home + "/Creation/p");
  EXPECT_EQ(EffectOf("view?projectId=p"), "LoadingScene for CreationViewerAR;");
  // The message replaced the scene, so the reference has become empty by itself.
  EXPECT_FALSE(studio);
  Begin();
  EXPECT_EQ(studio->webView->Address(), home + "/Creation/p");
  // The page is remembered for one return; a second start without leaving from a page goes home
  // again.
  Begin();
  EXPECT_EQ(studio->webView->Address(), home);
}

TEST_F(Studio, AForeignPageCantDoAnything) {
  engine().Serve("https://example.org", document);
  Raise(WebviewEvent::LoadCustomUrl{"https://example.org"});
  Run(1);
  EXPECT_EQ(EffectOf("openmail?email=a@example.org"), "");
  // Starts as "none" to tell an empty answer from no answer: the caller has to be called back even
  // when the token is refused.
  std::string token = "none";
  studio->StartRoutine(studio->GetAuthFromPWA(0, [&](auto& answer) { token = answer; }));
  Run(2);
  EXPECT_EQ(token, "");
}

TEST_F(Studio, APageThatCantBeLoadedGivesWayToAButton) {
  // The failure is raised by hand while the server still has the page, so the button's reload can
  // succeed.
  studio->webView->PageFailed.Raise(*studio->webView, -1004, "Could not connect to the server");
  Run(0.1);
  EXPECT_TRUE(studio->errorPanel->IsActive());
  EXPECT_FALSE(studio->webView->IsShown());
  studio->reloadButton->Click();
  Run(0.5);
  EXPECT_FALSE(studio->errorPanel->IsActive());
  EXPECT_TRUE(studio->webView->IsShown());
}

TEST_F(Studio, HearsTheAppsRequests) {
  studio->Owner().AddComponent<StudioRequests>();
  Run(0.1);
  Raise(WebviewEvent::TriggerPWADom{"loading-panel"});
  Raise(WebviewEvent::AddAlertInWeb{"it's"});
  Run(0.5);
  // The alert comes first although it was raised second.
  EXPECT_EQ(Ask("calls.splice(0).join(';')"), "alert it's;loading-panel");
  Raise(WebviewEvent::AddUrlFromMainUrl{"/enterprise/big"});
  Run(0.5);
  // Sent for its side effects alone: afterwards the enterprise page's last part is the deeplink id
  // and the history names that page's menu.
  EffectOf("scan");
  EXPECT_EQ(GameStatic::deeplinkId, "big");
  EXPECT_EQ(GameStatic::PreviousScene(), "exclusive content");
}

}  // namespace Mokura::Web
