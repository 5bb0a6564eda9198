/*
 * Tests the web view on a page without a window, from parsing the messages in addresses to
 * navigation, scripts, permissions and fading. Pages come from the engine's Serve() or from its
 * folder of pages. The fixture writes page events and messages into a log, which a test takes
 * after running the app for a moment, since nothing is to be reported from inside the calls
 * themselves. One test brings its own engine, whose pages record where they are placed.
 */
#include "engine/web/WebView.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/web/HeadlessWebPage.h"
#include "engine/web/WebEngine.h"

namespace Engine {
namespace {

TEST(WebMessage, ReadsAddressesAsPagesWriteThem) {
  struct Case {
    const char *address, *scheme, *path;
    // A repeated name joins its values with a comma, so a=1&a=2 gives "1,2", and a name without
    // "=" is left out. A value ends at a further "=" or "?", and "://" inside it disappears, which
    // is why the address in the third case comes out so short. Broken escapes such as %zz stay as
    // written.
    std::map<std::string, std::string> arguments;
  };
  for (const Case& c : std::vector<Case>{
           {"mokura://view?projectId=a%20b&mode=ar",
            "mokura",
            "view",
            {{"projectId", "a b"}, {"mode", "ar"}}},
           {"mokura://startCamera/", "mokura", "startCamera", {}},
           {"mokura://openurl?url=https://www.example.org/a?b=c",
            "mokura",
            "openurl",
            {{"url", "httpswww.example.org/a"}}},
           {"mokura:/x?a=1&a=2&none&b=1=2", "mokura", "x", {{"a", "1,2"}, {"b", "1"}}},
           {"mokura:x?bad=%zz%4", "mokura", "x", {{"bad", "%zz%4"}}},
       }) {
    auto message = WebMessage::Parse(c.address);
    EXPECT_EQ(message.scheme, c.scheme) << c.address;
    EXPECT_EQ(message.path, c.path) << c.address;
    EXPECT_EQ(message.arguments, c.arguments) << c.address;
  }
}

class WebViewTest : public testing::Test {
 protected:
  // Has to stand before the engine and the view, as members are initialised in this order and both
  // need the app.
  App app;
  WebEngine& engine = app.Service<WebEngine>();
  WebView& view = CreateObject("view").AddComponent<WebView>();
  std::vector<std::string> log;

  void SetUp() override {
    view.PageStarted.Subscribe(view, [this](auto&, auto& address) { log.push_back("started " + address); });
    view.PageFinished.Subscribe(view, [this](auto&, int status, auto& address) {
      log.push_back("finished " + std::to_string(status) + " " + address);
    });
    view.PageFailed.Subscribe(
        view, [this](auto&, int code, auto&) { log.push_back("failed " + std::to_string(code)); });
    view.MessageReceived.Subscribe(
        view, [this](auto&, auto& message) { log.push_back("message " + message.path); });
  }
  std::vector<std::string> RunAndTakeLog() {
    app.Run(0.1);
    // Leaves the log empty, so the next call returns only newer entries.
    return std::exchange(log, {});
  }
  std::string Evaluate(const std::string& script) {
    std::string answer = "none";
    view.Evaluate(script, [&](const WebScriptResult& result) { answer = result.code + ":" + result.data; });
    // Proves that the callback hasn't run inside Evaluate; the answer arrives during the run that
    // follows.
    EXPECT_EQ(answer, "none");
    app.Run(0.05);
    return answer;
  }
};

using Log = std::vector<std::string>;

TEST_F(WebViewTest, TurnsNavigationToARegisteredSchemeIntoAMessage) {
  engine.Serve("https://example.org/home", R"(
    <a id=link href="mokura://view?projectId=1">view</a>
    <script>setTimeout(() => { window.location = 'mokura://ready'; }, 20)</script>)");
  view.AddScheme("mokura");
  view.Load("https://example.org/home?version=1");
  EXPECT_TRUE(log.empty());
  // The page was served without a query, but is found with one. The brackets around the list keep
  // its commas from splitting the macro's arguments.
  EXPECT_EQ(RunAndTakeLog(), (Log{"started https://example.org/home?version=1",
                                  "finished 200 https://example.org/home?version=1", "message ready"}));
  Evaluate("document.getElementById('link').click()");
  EXPECT_EQ(RunAndTakeLog(), Log{"message view"});
  // A message is not a navigation: the page stays, and there is no start or finish for it.
  EXPECT_EQ(view.Address(), "https://example.org/home?version=1");
  // Nothing is served at this address, so loading it fails, with the code as the sole entry.
  view.Load("https://elsewhere.example.org");
  EXPECT_EQ(RunAndTakeLog(), Log{"failed -1004"});
}

TEST_F(WebViewTest, AnswersScriptsInOrderAndNeverInsideTheCall) {
  engine.Serve("https://example.org", "<input id='token' value='abc' onclick=\"this.value += '!'\">");
  view.Load("https://example.org");
  app.Run(0.1);
  // Declaring a function succeeds with code 0 and no data. It stays in the page for the next call.
  EXPECT_EQ(Evaluate("function getToken() { document.getElementById('token').click();"
                     "return document.getElementById('token').value; }"),
            "0:");
  // The click's handler runs before the value is read, so the mark it adds is already there.
  EXPECT_EQ(Evaluate("getToken()"), "0:abc!");
  EXPECT_EQ(Evaluate("1 + 1"), "0:2");
  // A script that throws answers with code 1; the message behind it depends on the script engine,
  // so it isn't compared.
  EXPECT_EQ(Evaluate("document.getElementById('missing').click()").substr(0, 2), "1:");
  // Objects come back as JSON text.
  EXPECT_EQ(Evaluate("({a: [1]})"), "0:{\"a\":[1]}");
  log.clear();
  for (int i = 0; i < 3; ++i) {
    view.Evaluate(std::to_string(i), [this](const WebScriptResult& result) { log.push_back(result.data); });
  }
  EXPECT_EQ(RunAndTakeLog(), (Log{"0", "1", "2"}));
}

TEST_F(WebViewTest, ShowsNoLocalFilesButTheAppsOwnPages) {
  // The name contains spaces, so the paths and addresses built from it have to cope with them.
  auto folder = std::filesystem::temp_directory_path() / "mokura web test";
  std::filesystem::create_directories(folder / "pages");
  // Lies beside the folder of pages, not in it. The stream is a temporary, so the file is written
  // and closed by the end of the line.
  std::ofstream(folder / "secret.html") << "secret";
  std::ofstream(folder / "pages/loader.html") << "<script src=\"loader.js\"></script>";
  std::ofstream(folder / "pages/loader.js") << "var edition = location.search";
  engine.pagesFolder = folder / "pages";
  std::string pages = "file://" + engine.pagesFolder;

  view.Load(pages + "/loader.html?edu");
  app.Run(0.1);
  // The page's script was loaded from the same folder and saw the query, though that isn't part of
  // the file's name.
  EXPECT_EQ(Evaluate("edition"), "0:?edu");
  log.clear();
  // The path starts with the allowed folder but leads out of it again, so it has to fail like a
  // page that doesn't exist.
  view.Load(pages + "/../secret.html");
  EXPECT_EQ(RunAndTakeLog().back(), "failed -1004");
  std::filesystem::remove_all(folder);
}

TEST_F(WebViewTest, GrantsCaptureByRuleThenByTrustedDomain) {
  view.MediaCaptureRule = [](const std::string& host) {
    // Ask passes the decision on to the trusted domains, while Deny is final, even for a host that
    // they include.
    return host == "bad.example.org" ? WebPermission::Deny : WebPermission::Ask;
  };
  view.AddTrustedDomain("*.example.org");
  EXPECT_EQ(view.MayCapture("play.example.org"), WebPermission::Grant);
  EXPECT_EQ(view.MayCapture("bad.example.org"), WebPermission::Deny);
  // The pattern wants a dot before "example.org", so a name that merely ends in the same letters
  // doesn't match.
  EXPECT_EQ(view.MayCapture("notexample.org"), WebPermission::Ask);
}

TEST(WebView, MovesInAndOutOfSightAlsoWhenItIsDisabledMeanwhile) {
  struct Placement {
    Rect area;
    // Below any real opacity, so a page that was never placed can't pass for a hidden one.
    float opacity = -1;
  } last;
  struct Page : HeadlessWebPage {
    Page(App& app, WebEngine& engine, WebPageListener& listener, Placement& last)
        : HeadlessWebPage(app, engine, listener), last(last) {}
    void Place(Rect area, float opacity) override { last = {area, opacity}; }
    Placement& last;
  };
  struct Pages : WebEngine {
    Pages(App& app, Placement& last) : WebEngine(app), last(last) {}
    std::unique_ptr<WebPage> MakePage(WebPageListener& listener) override {
      return std::make_unique<Page>(app_, *this, listener, last);
    }
    Placement& last;
  };
  App app;
  // The engine has to be replaced before the view is added, so that the view gets its page from
  // this one.
  app.SetService<WebEngine>(std::make_shared<Pages>(app, last));
  app.Service<Screen>().Set(400, 800, 100);
  auto& view = CreateObject("view").AddComponent<WebView>();

  int done = 0;
  view.Follow([] { return Rect{0, 100, 400, 600}; });
  view.Show(true, WebEdge::Bottom, 0.2f, [&] { ++done; });
  app.Step(0.1f);
  EXPECT_NEAR(last.opacity, 0.5f, 0.01f);
  // Halfway through its 0.2 seconds the view is half opaque and still below its place, as y grows
  // upwards.
  EXPECT_LT(last.area.y, 100);
  app.Step(0.1f);
  EXPECT_EQ(last.area, (Rect{0, 100, 400, 600}));
  EXPECT_EQ(last.opacity, 1);
  EXPECT_EQ(done, 1);

  view.Hide(true, WebEdge::None, 0.2f);
  view.SetEnabled(false);
  app.Step(0.1f);
  // Being disabled must not cut the running fade short: after half its time the opacity is half,
  // not 0.
  EXPECT_NEAR(last.opacity, 0.5f, 0.01f);
  view.SetEnabled(true);
  // Without animation this replaces the unfinished fade, and the view is fully there after the
  // next step.
  view.Show();
  app.Step(0.02f);
  EXPECT_EQ(last.opacity, 1);
  view.SetEnabled(false);
  app.Step(0.02f);
  // Disabling a view that isn't fading hides it right away, without a call to Hide.
  EXPECT_EQ(last.opacity, 0);
}

TEST_F(WebViewTest, EndsWhenBackIsPressedOnlyIfAskedTo) {
  int asked = 0;
  // Refuses the first time and agrees the second, so the two presses below take both ways.
  view.ShouldClose = [&](WebView&) { return ++asked == 2; };
  Ref<WebView> remembered = view;
  view.PressBack();
  EXPECT_TRUE(remembered);
  view.PressBack();
  app.Step(0.02f);
  // The Ref turns empty once the view is gone; the fixture's plain reference must not be used from
  // here on.
  EXPECT_FALSE(remembered);
}

}  // namespace
}  // namespace Engine
