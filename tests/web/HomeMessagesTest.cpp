#include "backend/analytics/Analytics.h"
#include "core/events/GraphicSettingEvents.h"
#include "core/events/WebInterfaceEvents.h"
#include "engine/device/AddressOpener.h"
#include "engine/storage/Preferences.h"
#include "project/IProjectEditing.h"
#include "web/HomePage.h"
#include "web/WebAREvents.h"

namespace Mokura::Web {

namespace {

using Log = std::vector<std::string>;

// Writes the analytics calls that the table expects to the log; the empty methods keep the others
// out of it. It holds a reference to the log and must not be used after the log has gone.
struct Reports : IAnalyticsEngine {
  explicit Reports(Log& log) : log(log) {}
  std::string Name() const override { return "reports"; }
  void SetMokuraAPI(std::shared_ptr<IMokuraAPI>) override {}
  bool IsInitialized() const override { return true; }
  void Init() override {}
  void Stop() override {}
  void LogScreen(const std::string&) override {}
  void LogScreen(const std::string& name, const std::string& kind) override {
    log.push_back("screen " + name + " " + kind);
  }
  void LogEvent(const std::string&, const std::string&, const std::string&, int64_t) override {}
  void LogEvent(const std::string& name, const EventData& data) override {
    // Just the value under "a" is written, enough to show that parameters arrive: event_name=e&a=b
    // becomes "event e b".
    log.push_back("event " + name + " " + (data.contains("a") ? data.at("a").AsText() : ""));
  }
  void LogCreateProject(const std::string&, const std::string&, const std::string&,
                        const std::string&) override {}
  void SetUser(const std::string& id, const std::string& name, const std::string& picture) override {
    log.push_back("user " + id + " " + name + " " + picture);
  }
  void Reset() override {}
  void SetIndetifyId(const std::string& id) override { log.push_back("identity " + id); }
  Log& log;
};

struct Markers : Component, IQRMarkerGenerator {
  // A component is created without arguments, so the log is set afterwards, and has to be before
  // the first marker is asked for.
  Log* log = nullptr;
  void GenerateQRMarker(const std::string& id, const std::string& name) override {
    // Id and name follow each other without a space, so p and "A boat" give "marker pA boat", and
    // a missing name gives "marker p".
    log->push_back("marker " + id + name);
  }
};

struct Editing : IProjectEditing {
  explicit Editing(Log& log) : log(log) {}
  void CreateProject() override { log.push_back("new project"); }
  void EditProject(const std::string& id) override { log.push_back("edit " + id); }
  void ChooseFile() override {}
  Log& log;
};

struct Message {
  const char *text, *effect;
};

// What the app does within 3.5 seconds: first what happens, then what has changed.
const Message messages[] = {
    {"homepageloaded", ""},  // the page is open already
    {"showwebview", "loader page"},
    {"reloadmainurl", "main page"},
    {"reloadpwa", "finished, page: stopProgressLoader"},
    {"realodpwa", "finished, page: stopProgressLoader"},
    {"clearcache", "finished, page: stopProgressLoader"},
    {"ForceUpdateFrame", ""},
    {"endviewer", "page: recalculateScreen"},
    {"endeditor", "page: recalculateScreen"},
    {"startviewer", "page: setQuality 2; isFocus true; recalculateScreen"},
    {"starteditor", "page: setQuality 2"},
    {"renderoutsidesafearea?isrender=True", "outside safe area 1"},
    {"renderoutsidesafearea?isrender=yes", ""},
    {"adjustgraphicqualitysetting?quality=1&shadow=2&texture=3&antiAlias=4", "quality 1234"},
    {"adjustgraphicqualitysetting?quality=1&shadow=2&texture=3", ""},
    {"setlanguage?language=Indonesian", "GameLanguage Indonesian"},
    {"setlanguage?language=indonesian", "GameLanguage English"},
    {"requestunityversion", "page: unity-version 1.0.0"},

    {"VIEW?projectId=p", "screen p view_3d, loading, hidden, LoadingScene for CreationViewerAR p, state 0"},
    {"view?projectId=p&mode=AR&slamsetting=2&arstartsize=0.5&onlyAR=1&customlogo=x",
     "screen p view_ar, loading, hidden, LoadingScene for CreationViewerAR p, state 0, "
     "arstartsize 0.5, minimumareascanned 1, onlyAR 1, slamsetting 2, deeplinkCustomLoader x"},
    {"view?slamsetting=1&minimumareascanned=3", "slamsetting 1"},
    {"view?slamsetting=2&minimumareascanned=no&projectId=p", "slamsetting 2"},
    {"view?projectId=a/b&openwithsafebrowser=true", "hidden, safe browsing /Viewer/a%2Fb"},
    {"view?projectId=p&openwithweb=true&uid=u&mode=ar",
     "finished /Viewer/p?sourceDomain=back&uid=u&distinctId=u&playAR=true, page: stopProgressLoader"},
    {"arview?projectId=p", "safe browsing /Viewer/p?safebrowsingmode=true&playAR=true&sourceDomain=close"},
    {"edit?projectId=p", "edit p, hidden, state 2"},
    {"edit", "new project, hidden, state 2"},
    {"scan", "loading, hidden, LoadingScene for ARMarkerScan nav bar, state 1"},
    {"scanaccess?user=ann&data=d&type=2",
     "loading, hidden, LoadingScene for ARMarkerScan, state 1, link d  ann 2"},
    {"scanaccess?user=", "loading"},
    {"saw?data=d&user=ann&id=i&hideswitchmode=1",
     "hidden, LoadingScene for ARMarkerScan snw, state 1, hideswitchmode 1, link d i ann 2"},
    {"openurl?url=https://www.example.org/a", "opened https://www.example.org/a"},
    {"openurl?url=http://example.org", "opened https://example.org"},
    {"openurl?url=https%3A%2F%2Fexample.org%2F%3Fto%3Dhttps%3A%2F%2Fb.org",
     "opened https://example.org/?to=https://b.org"},
    {"openurl?url=example.org", "opened https://example.org"},
    {"openmail?email=a@example.org", "opened mailto:a@example.org?subject= &body= "},

    {"getlistofflineprojectdata", "page: my-button one,two"},
    {"renamelocalproject?project_id=one&project_name=New", "one is New"},
    {"deletelocalproject?project_id=two", "two has gone"},
    {"generate_qr?project_id=p", "marker p"},
    {"generate_qr?project_id=p&project_name=A%20boat", "marker pA boat"},

    {"startcamera", "AR 1"},
    {"stopcamera", "AR 0"},
    {"placeobject", "AR placed"},
    {"resetobject", "AR reset"},
    {"accesscamera", ""},

    {"pwauid?uid=ann&name=Ann&pic=https://example.org/a.png", "user ann Ann https://example.org/a.png"},
    {"pwauid?uid=ann", ""},
    {"fblogin", "hidden"},
    {"fblink", "hidden"},
    {"googlelogin", "hidden"},
    {"setmixpaneldistinctid?distinctid=i", "identity i"},
    {"analytic?event_name=e&a=b", "event e b"},
    {"analytic?a=b", ""},

    {"loadlocalendpointscene", "LocalEndpoint, hidden"},
    {"logout", ""},
    {"nobody-knows-it", ""},
};

class HomeMessagesTest : public HomePage {
 public:
  HomeMessagesTest() {
    Analytics::analyticsList = {std::make_shared<Reports>(log)};
    app->Bindings().Bind<IProjectEditing>().ToShared(std::make_shared<Editing>(log));
    auto& markers = CreateObject("markers").AddComponent<Markers>();
    // Reset loads a scene for each message, while the shell keeps referring to this component.
    // Without this it would go with the scene it was made in.
    app->KeepAcrossScenes(markers.Owner());
    markers.log = &log;
    shell().SetQRGenerator(Ref<IQRMarkerGenerator>(markers));
    Backend::Instance().GameDataModule->SetCurrentRoom(nullptr);
    // With openwithweb=true the project opens in the shell itself, so its page has to exist. The
    // query that the app adds doesn't matter here.
    engine().Serve(main + "/Viewer/p", document);
    Hear();
  }
  ~HomeMessagesTest() override {
    // The list is static and its entry refers to the log of this fixture, so it has to be emptied
    // before the log is destroyed.
    Analytics::analyticsList.clear();
    GameStatic::ResetMenuHistory();
  }

  template <class Event>
  void Note(std::function<std::string(const Event&)> describe) {
    // Event has to be named at the call, since it can't be deduced from a lambda. The description
    // is copied into the listener, because it is used long after Note has returned.
    listening.push_back(
        Listen<Event>([this, describe](const Event& event) { log.push_back(describe(event)); }));
  }
  void Hear() {
    using namespace WebInterfaceEvents;
    Note<LoaderPageOpenedEvent>([](auto&) { return "loader page"; });
    Note<LoaderMainUrlEvent>([](auto&) { return "main page"; });
    Note<StartLoadingEvent>([](auto&) { return "loading"; });
    Note<PageFinishedEvent>([this](auto& e) {
      // An address below the main page is cut to its path, as the port or host may vary. The main
      // page and the foreign page both give a bare "finished".
      std::string path = e.Url.substr(e.Url.starts_with(main) ? main.size() : 0);
      return path.empty() || e.Url == foreignPage ? "finished" : "finished " + path;
    });
    Note<UIEvents::RenderOutsideSafeArea>(
        [](auto& e) { return "outside safe area " + std::to_string(e.isRender); });
    Note<GraphicSettingEvent::AdjustGraphicSetting>([](auto& e) {
      // The four values become the digits of one number, so 1, 2, 3 and 4 give 1234 and swapped
      // values would show. This holds for values from 0 to 9.
      return "quality " + std::to_string(e.quality * 1000 + e.shadow * 100 + e.texture * 10 + e.antiAlias);
    });
    Note<AREvent::ActiveOnAR>([](auto& e) { return "AR " + std::to_string(e.active); });
    Note<AREvent::PlaceAR>([](auto&) { return "AR placed"; });
    Note<AREvent::ResetAR>([](auto&) { return "AR reset"; });
    listening.push_back(app->SceneLoaded.Subscribe([this](AppScene& scene, LoadMode) {
      std::string text = scene.Name();
      if (text == "LoadingScene") text += " for " + GameStatic::NextScene;
      // These checks look at the text built so far, so they also apply to the scene that follows a
      // loading scene: "LoadingScene for CreationViewerAR" gets the project id. Without a current
      // room nothing is added.
      if (text.ends_with("AR") && Backend::Instance().GameDataModule->CurrentRoom())
        text += " " + Backend::Instance().GameDataModule->CurrentRoom()->ID;
      // The scanner shows where the user came from, as in "LoadingScene for ARMarkerScan snw".
      if (text.ends_with("Scan") && !GameStatic::PreviousScene().empty())
        text += " " + GameStatic::PreviousScene();
      log.push_back(text);
    }));
  }

  // As it is when the user has come home.
  void Reset(const std::string& page) {
    auto& preferences = app->Service<Preferences>();
    preferences.DeleteAll();
    // DeleteAll has removed the device level as well, so it is set again for each message.
    preferences.SetInt("DeviceLevel", 2);
    GameStatic::ResetMenuHistory();
    GameStatic::deeplinkData = GameStatic::deeplinkId = GameStatic::deeplinkUser = "";
    GameStatic::depplinkType = 0;
    // Other messages rename one and delete two, so both files are written anew.
    for (const char* id : {"one", "two"}) {
      (void)Files::Write(OnDevice("DBrooms/" + std::string(id) + ".mokura"),
                         std::string("{\"Name\":\"Old\"}"));
    }
    engine().CloseSafeBrowsing();
    app->LoadScene("WebInterface");
    // Loading takes 1.5 seconds of app time, so it is left out when the page is still open. After
    // a project was opened in the shell, the page is a different one and has to be loaded again.
    if (shell().GetCurrentUrl() != page) Open(page);
    // The shell opens a project or a scene just from its home state, and NoteState reports any
    // other state.
    shell().SetScreenState(WebInterface::ScreenState::Home);
    shell().ForceShow();
    Run(0.1);
    // The list of opened addresses goes on growing, so its length is kept and NoteState reports
    // what comes after it.
    opened = app->Service<AddressOpener>().Opened().size();
    TakeCalls();
    // This comes last, since the steps above load scenes and pages and so write to the log
    // themselves.
    log.clear();
  }

  std::string EffectOf(const std::string& message, const std::string& page) {
    Reset(page);
    Tell(message);
    // Checked right after the message, so that "hidden" stands before the scene that loads later,
    // as in "loading, hidden, LoadingScene for ...".
    if (!shell().IsVisible()) log.push_back("hidden");
    Run(3.5);
    // Catches a shell that is hidden later on, without noting it a second time.
    if (!shell().IsVisible() && std::find(log.begin(), log.end(), "hidden") == log.end())
      log.push_back("hidden");
    NoteState();
    std::string effect;
    for (auto& line : log) effect += (effect.empty() ? "" : ", ") + line;
    return effect;
  }
  // Appends what is no event but can be read afterwards. The order of these steps is the order in
  // which the table lists the changes, so moving one breaks its rows.
  void NoteState() {
    if (auto state = shell().LastOpenedState(); state != WebInterface::ScreenState::Home)
      log.push_back("state " + std::to_string(int(state)));
    auto& preferences = app->Service<Preferences>();
    for (const char* name : {"arstartsize", "minimumareascanned"}) {
      // The usual value also stands for a missing preference, so a setting is noted just when it
      // differs: 1 for arstartsize and 0 for minimumareascanned.
      float usual = std::string(name) == "arstartsize" ? 1 : 0, value = preferences.GetFloat(name, usual);
      if (value != usual) log.push_back(name + (" " + NumberText(value)));
    }
    for (const char* name : {"hideswitchmode", "onlyAR", "slamsetting"}) {
      // Zero and a missing value look the same here, and neither is noted.
      if (int value = preferences.GetInt(name)) log.push_back(name + (" " + std::to_string(value)));
    }
    for (const char* name : {"GameLanguage", "deeplinkCustomLoader"}) {
      if (auto text = preferences.GetText(name); !text.empty()) log.push_back(name + (" " + text));
    }
    if (!GameStatic::deeplinkUser.empty()) {
      // An empty id leaves two spaces in a row, as in "link d  ann 2".
      log.push_back("link " + GameStatic::deeplinkData + " " + GameStatic::deeplinkId + " " +
                    GameStatic::deeplinkUser + " " + std::to_string(GameStatic::depplinkType));
    }
    auto& addresses = app->Service<AddressOpener>().Opened();
    for (size_t i = opened; i < addresses.size(); ++i) log.push_back("opened " + addresses[i]);
    // The viewer address is cut off by its length, so "/Viewer/p?..." remains.
    if (auto& address = engine().SafeBrowsingAddress(); !address.empty())
      log.push_back("safe browsing " + address.substr(WebViewerAddress().size()));
    if (!Files::Exists(OnDevice("DBrooms/two.mokura"))) log.push_back("two has gone");
    // Reset wrote this file with the name Old, and no message of the table deletes it, so there is
    // a text to search.
    if (Files::ReadText(OnDevice("DBrooms/one.mokura"))->find("New") != std::string::npos)
      log.push_back("one is New");
    // Asking the page runs two more frames, so this is done after everything else has been noted.
    if (auto calls = TakeCalls(); !calls.empty()) log.push_back("page: " + calls);
  }
  static std::string NumberText(float value) {
    std::string text = std::to_string(value);
    // Trimming stops at the point: 0.500000 becomes 0.5, and 10.000000 becomes "10." and then 10,
    // without losing the zero of the ten.
    text.erase(text.find_last_not_of("0") + 1);
    return text.ends_with('.') ? text.substr(0, text.size() - 1) : text;
  }

  Log log;
  std::vector<Subscription> listening;
  size_t opened = 0;
};

}  // namespace

TEST_F(HomeMessagesTest, EachMessageHasItsEffect) {
  // Messages can take effect in part. With slamsetting=2&minimumareascanned=no the first setting
  // is kept, but the project isn't opened although its id is given.
  for (auto& message : messages) EXPECT_EQ(EffectOf(message.text, main), message.effect) << message.text;
}

TEST_F(HomeMessagesTest, ThoseOfForeignPagesChangeNothing) {
  // The same table runs from a page outside the main address, and its messages must leave no trace
  // at all.
  for (auto& message : messages) EXPECT_EQ(EffectOf(message.text, foreignPage), "") << message.text;
  // The foreign page is still open and the log still empty after the last row. A token it offers
  // must not reach the one who asks for it.
  Tell("auth?jwt=forged");
  shell().RequestJWT([&](auto& token) { log.push_back(token); });
  EXPECT_TRUE(log.empty());
}

TEST_F(HomeMessagesTest, OneProjectIsOpenedAtATime) {
  Reset(main);
  Tell("view?projectId=one");
  Tell("view?projectId=two&openwithweb=true");
  Run(3);
  // The second message arrives while the first project is being opened, and is dropped rather than
  // queued.
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->ID, "one");
  // Back at once, and on to the next one.
  shell().SetScreenState(WebInterface::ScreenState::Home);
  Tell("view?projectId=two");
  Run(1.5);
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->ID, "two");

  int games = 0;
  app->RegisterScene("ARCollector", [&](AppScene&) { ++games; });
  shell().SetScreenState(WebInterface::ScreenState::Home);
  // Three quick taps: the first one starts the game, and neither its repetition nor the scanner
  // may follow, so the scene is loaded once.
  for (const char* tap : {"play?scene=ARCollector", "play?scene=ARCollector", "scan"}) Tell(tap);
  Run(1.5);
  EXPECT_EQ(games, 1);
  EXPECT_EQ(app->ActiveScene().Name(), "ARCollector");
}

}  // namespace Mokura::Web
