/*
 * Drives the real GTK window as a user would, with xdotool for mouse and keys, and looks at the
 * display through pictures of it. WindowTest opens the host with a simple scene; its subclasses
 * first set up what must be in place before the window opens, such as a proxy or an input method.
 * Messages, page events and input arrive only while the host's loop runs, so a test acts, waits in
 * WaitFor for a condition and then compares. Environment variables, signal handlers, the keyboard
 * layout and the browser's network process outlast a single test.
 */
#include <gtest/gtest.h>
#include <gtk/gtk.h>
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <iterator>

#include "SlowInputMethod.h"
#include "engine/device/FileDialogs.h"
#include "engine/device/Screen.h"
#include "engine/device/WindowClosing.h"
#include "engine/host/HeadlessHost.h"
#include "engine/host/WindowHost.h"
#include "engine/images/Picture.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/storage/UserFolders.h"
#include "engine/web/WebEngine.h"
#include "engine/web/WebView.h"
#include "support/ChildProcess.h"
#include "support/RunUntil.h"
#include "support/TestServer.h"

namespace Engine {
namespace {

// Opened with this profile the screen starts in portrait, which the test of allowed orientations
// relies on.
const HostOptions options{
    .id = "mokura-test", .shaderFolder = MOKURA_RESOURCES "/shaders", .profile = DeviceProfile::Phone()};

// A blue cube in the lower half of a green picture.
void BuildScene() {
  auto& camera = CreateObject("camera").AddComponent<Camera>();
  camera.clearMode = ClearMode::Color;
  camera.background = Color(0, 1, 0, 1);
  auto& cube = CreateObject("cube").AddComponent<MeshRenderer>();
  cube.mesh = Shapes::Cube();
  cube.SetMaterial(std::make_shared<Material>("Unlit/Color"));
  cube.GetMaterial()->SetColor("_Color", Color(0, 0, 1, 1));
  // Puts the cube where it covers the point at a quarter of the height and leaves the one at a
  // twentieth green. Tests probe both points, counting from the bottom.
  cube.Owner().SetPosition({0, -1.4f, 5});
}

TEST(HeadlessHost, DrawsTheSamePictureIntoMemory) {
  App app;
  auto opened = OpenHeadless(app, options);
  ASSERT_TRUE(opened) << opened.Error();
  BuildScene();
  app.Step(0.02f);
  auto& screen = app.Service<Screen>();
  Picture picture = app.Service<Graphics>().ReadScreen();
  ASSERT_EQ(Vec2(picture.width, picture.height), screen.Size());
  EXPECT_EQ(picture.At(picture.width / 2, picture.height / 4), Color(0, 0, 1, 1));
  EXPECT_EQ(picture.At(picture.width / 2, picture.height / 20), Color(0, 1, 0, 1));
}

// The browser's, which this program shares among its windows; false without one.
bool EndNetworkProcess() {
  int process = ChildProcess("WebKitNetwork");
  // Zero must be ruled out first, since kill with process 0 would hit this program's whole process
  // group.
  return process != 0 && kill(process, SIGKILL) == 0;
}

// The real window, on the test's display, and a user at it.
class WindowTest : public testing::Test {
 protected:
  // Has to be declared before screen and input, which are taken from it when they are initialised.
  App app;
  WindowHost* host = nullptr;
  Screen& screen = app.Service<Screen>();
  Input& input = app.Service<Input>();

  void SetUp() override {
    auto opened = WindowHost::Open(app, options);
    ASSERT_TRUE(opened) << opened.Error();
    host = *opened;
    BuildScene();
    // Some frames must have passed before a test sends input or looks at the display.
    ASSERT_TRUE(WaitFor([&] { return app.Time().Frame() > 2; }));
  }

  // Runs the host's loop meanwhile; a plain sleep would hold up the very events that are waited
  // for. The result tells whether the condition came true in time.
  bool WaitFor(std::function<bool()> isDone) { return host->RunUntil(isDone, patience); }
  // Blocks the app until the tool has ended, unless the command itself ends in &. The command goes
  // through the shell, which is what lets tests chain tools with &&.
  static void Use(const std::string& tool) { EXPECT_EQ(std::system(tool.c_str()), 0) << tool; }

  // In pixels of the app's screen. The window lies in the display's top left corner.
  std::string MoveTo(Vec2 place) {
    // The app counts y from the bottom and the display from the top, so on a screen 1000 high y
    // 200 becomes 800.
    return " mousemove " + std::to_string(int(place.x)) + " " +
           std::to_string(int(screen.Size().y - place.y));
  }
  void Click(Vec2 place) { Use("xdotool" + MoveTo(place) + " click 1"); }
  Color Shown(Vec2 place) {
    // The process number keeps test programs that run side by side from using one file.
    std::string file = testing::TempDir() + "mokura-window-" + std::to_string(getpid()) + ".png";
    Use("import -window root '" + file + "'");
    std::ifstream stream(file, std::ios::binary);
    Bytes bytes(std::istreambuf_iterator<char>(stream), {});
    std::remove(file.c_str());
    auto picture = DecodePicture(bytes).ValueOr({});
    // A picture that cannot be read counts as Clear, which matches none of the colours tested, so
    // a caller in WaitFor simply tries again.
    if (picture.IsEmpty()) return Color::Clear;
    // Rows count from the bottom, but the window hangs at the top of the display, so the
    // difference in height is added. On a display 1200 high with a screen of 1000, y 250 is row
    // 450.
    return picture.At(int(place.x), picture.height - int(screen.Size().y) + int(place.y));
  }
};

TEST_F(WindowTest, ShowsATransparentPageOverThePictureAndReceivesItsMessage) {
  app.Service<WebEngine>().pagesFolder = MOKURA_TEST_DATA;
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::vector<std::string> log;
  view.PageFinished.Subscribe(view, [&](auto&, int status, auto& address) {
    // Keeps the status and the last part of the address, which gives "200/link.html?app" for the
    // page below.
    log.push_back(std::to_string(status) + address.substr(address.rfind('/')));
  });
  view.PageFailed.Subscribe(view,
                            [&](auto&, int code, auto&) { log.push_back("failed " + std::to_string(code)); });
  view.MessageReceived.Subscribe(view, [&](auto&, const WebMessage& message) {
    log.push_back(message.path + " " + message.arguments.at("Name"));
  });
  auto waitForLog = [&](const std::string& last) {
    return WaitFor([&] { return !log.empty() && log.back() == last; });
  };

  view.AddScheme("mokura");
  view.SetBackground(Color::Clear);
  view.Load("file://" MOKURA_TEST_DATA "/link.html?app");
  view.Show();
  ASSERT_TRUE(waitForLog("200/link.html?app")) << testing::PrintToString(log);
  Vec2 link = screen.Size() * Vec2(0.5f, 0.75f), cube = screen.Size() * Vec2(0.5f, 0.25f);
  Vec2 besideCube = screen.Size() * Vec2(0.5f, 0.05f);
  EXPECT_TRUE(WaitFor([&] { return Shown(link) == Color(1, 0, 0, 1); }));
  // Cube and background show through the page, whose own background was set to Clear.
  EXPECT_EQ(Shown(cube), Color(0, 0, 1, 1));
  EXPECT_EQ(Shown(besideCube), Color(0, 1, 0, 1));
  Click(link);
  EXPECT_TRUE(waitForLog("sayHello World")) << testing::PrintToString(log);

  std::vector<std::string> answers;
  for (const char* script : {"location.search", "var i = 0; while (i < 1e6) ++i; i", "missing()", "1"}) {
    view.Evaluate(script,
                  [&](const WebScriptResult& result) { answers.push_back(result.code + result.data); });
  }
  EXPECT_TRUE(answers.empty());
  ASSERT_TRUE(WaitFor([&] { return answers.size() == 4; }));
  EXPECT_EQ(answers[0], "0?app");
  // This is code 0 followed by the value 1000000. The slow script keeps its place among the
  // answers, and the failure of missing(), with code 1, does not stop the script after it.
  EXPECT_EQ(answers[1], "01000000");
  EXPECT_EQ(answers[2][0], '1');
  EXPECT_EQ(answers[3], "01");

  view.Load("http://127.0.0.1:59991/");
  EXPECT_TRUE(waitForLog("failed -1004")) << testing::PrintToString(log);
  // The file lies outside pagesFolder and is refused, while link.html inside it was loaded.
  view.Load("file:///etc/hostname");
  EXPECT_TRUE(waitForLog("failed -1")) << testing::PrintToString(log);
}

TEST_F(WindowTest, HearsNoForeignFrameWithinAnOwnPage) {
  TestServer own, foreign;
  auto serve = [](TestServer& server, const char* path, const std::string& page) {
    server.Get(path, [page](auto&, auto& response) { response.set_content(page, "text/html"); });
  };
  // Such a page sends its message as soon as it loads, by going to an address of the registered
  // scheme.
  auto say = [](const std::string& name) { return "<script>location.href='mokura://" + name + "'</script>"; };
  auto frame = [](const std::string& address) { return "<iframe src='" + address + "'></iframe>"; };
  serve(own, "/frame", say("own"));
  serve(foreign, "/", say("foreign") + "<p>");
  // Both frames lie within an own page, so the address of the frame itself must decide, not that
  // of the page around it.
  serve(own, "/", frame(foreign.At("/")) + frame(own.At("/frame")));

  app.Service<WebEngine>().IsOwnPage = [&](const std::string& page) { return page.starts_with(own.At("/")); };
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::string heard;
  bool isLoaded = false;
  view.PageFinished.Subscribe(view, [&](auto&, int, auto&) { isLoaded = true; });
  view.MessageReceived.Subscribe(view,
                                 [&](auto&, const WebMessage& message) { heard += message.path + " "; });
  view.AddScheme("mokura");
  view.Load(own.At("/"));
  view.Show();
  // Waits for the page as well as for a first message, so that the foreign frame has had its
  // chance to speak.
  EXPECT_TRUE(WaitFor([&] { return isLoaded && !heard.empty(); }));
  EXPECT_EQ(heard, "own ");
}

TEST_F(WindowTest, PagesTakeNoDropsAndNoScriptOfAFrameForAWindow) {
  TestServer server;
  // Atomic, because the server's handlers set them from other threads.
  std::atomic<bool> isDragged = false, isOpened = false;
  auto serve = [&](const char* path, const std::string& page) {
    server.Get(path, [page](auto&, auto& response) { response.set_content(page, "text/html"); });
  };
  auto fill = [](const std::string& link) {
    // The link covers its whole page, so a click or a drag that starts anywhere on the page takes
    // hold of it.
    return "<a style='position:fixed;inset:0;font-size:50vh' " + link + ">link</a>";
  };
  // The request to /drag tells the test that a drag has really begun; /open is what neither a drop
  // nor the frame may reach.
  serve("/stranger", "<body ondragstart='fetch(`/drag`)'>" + fill("href='/open'"));
  serve("/own", "<iframe style='position:fixed;inset:0;width:100%;height:100%' src='/frame'></iframe>");
  serve("/frame", fill("target=_blank href='javascript:void(top.location=`/open`)'"));
  server.Get("/drag", [&](auto&, auto&) { isDragged = true; });
  server.Get("/open", [&](auto&, auto&) { isOpened = true; });

  int loaded = 0;
  for (int i : {0, 1}) {
    auto& view = CreateObject("web").AddComponent<WebView>();
    view.PageFinished.Subscribe(view, [&](auto&&...) { ++loaded; });
    // As y counts from the bottom, the stranger's page gets the lower half and the own page the
    // upper one.
    view.Follow([this, i] {
      Vec2 half = screen.Size() * Vec2(1, 0.5f);
      return Rect{0, half.y * float(i), half.x, half.y};
    });
    view.Load(server.At(i == 0 ? "/stranger" : "/own"));
    view.Show();
  }
  ASSERT_TRUE(WaitFor([&] { return loaded == 2; }));
  Vec2 middle = screen.Size() / 2.0f, below = middle * Vec2(1, 0.5f), above = middle * Vec2(1, 1.5f);
  // Runs in the background, since the app has to handle the movement while the button is down. The
  // short way of 20 pixels starts the drag, and the button is released over the other page.
  Use("xdotool" + MoveTo(below) + " mousedown 1" + MoveTo(below + Vec2(20, 20)) + " sleep 0.2" +
      MoveTo(above) + " sleep 0.2" + MoveTo(above + Vec2(5, 5)) + " sleep 0.5 mouseup 1 &");
  // Without a drag that has begun, the missing request to /open would prove nothing.
  ASSERT_TRUE(WaitFor([&] { return bool(isDragged); }));
  // Here the wait is meant to run its full time, because something that does not happen gives no
  // sign.
  host->RunUntil([&] { return bool(isOpened); }, 2);
  EXPECT_FALSE(isOpened) << "by a drop";
  Click(above);
  host->RunUntil([&] { return bool(isOpened); }, 1);
  EXPECT_FALSE(isOpened) << "by a frame";
}

TEST_F(WindowTest, PagesHaveTheirCookieAlsoAfterTheBrowserHasLostIt) {
  TestServer server;
  std::atomic<int> known = 0;
  server.Get("/.*", [&](const httplib::Request& request, httplib::Response& response) {
    if (request.get_header_value("Cookie") == "key=1") ++known;
    response.set_content("<a style='position:fixed;inset:0' href='/next'></a>", "text/html");
  });
  auto& engine = app.Service<WebEngine>();
  // Sets the cookie again whenever a page is about to load, so it does not depend on what the
  // browser still remembers.
  engine.BeforeLoading = [&] { engine.SetCookie(server.At("/"), "key=1; Path=/"); };
  auto& view = CreateObject("web").AddComponent<WebView>();
  bool isLoaded = false;
  view.PageFinished.Subscribe(view, [&](auto&&...) { isLoaded = true; });
  view.Load(server.At("/"));
  view.Show();
  ASSERT_TRUE(WaitFor([&] { return isLoaded && known == 1; }));
  // The browser's cookies go with this process. The click then loads /next, and the count of 2
  // shows that this request had the cookie again.
  ASSERT_TRUE(EndNetworkProcess());
  Click(screen.Size() / 2.0f);
  EXPECT_TRUE(WaitFor([&] { return known == 2; }));
}

TEST_F(WindowTest, AStrangersNewWindowBringsNoKey) {
  TestServer server;
  // The starting value tells a request without a cookie, which leaves an empty text, from no
  // request at all.
  std::string sent = "nothing";
  std::atomic<bool> isAsked = false;
  server.Get("/stranger", [&](auto&, auto& response) {
    response.set_content(
        "<a style='position:fixed;inset:0' target=_blank href='" + server.At("/own") + "'></a>", "text/html");
  });
  server.Get("/own", [&](const httplib::Request& request, auto&) {
    sent = request.get_header_value("Cookie");
    // Set after sent, so that the test reads the text only once it is complete.
    isAsked = true;
  });
  app.Service<WebEngine>().SetCookie(server.At("/"), "key=1; Path=/; SameSite=Strict");
  auto& view = CreateObject("web").AddComponent<WebView>();
  bool isLoaded = false;
  view.PageFinished.Subscribe(view, [&](auto&&...) { isLoaded = true; });
  view.Load("http://localhost" + server.At("/stranger").substr(std::string("http://127.0.0.1").size()));
  view.Show();
  ASSERT_TRUE(WaitFor([&] { return isLoaded; }));
  Click(screen.Size() / 2.0f);
  ASSERT_TRUE(WaitFor([&] { return bool(isAsked); }));
  EXPECT_EQ(sent, "");
}

TEST_F(WindowTest, DownloadsTakeFreeNamesAndReplaceNoFile) {
  const std::string folder = app.Service<UserFolders>().downloads =
      testing::TempDir() + "mokura-downloads-" + std::to_string(getpid());
  ASSERT_TRUE(Files::Write(folder + "/a.txt", "the user's"));
  TestServer server;
  server.Get("/", [](auto&, auto& response) {
    // Longer than the 255 bytes that common file systems allow for a name, so it has to be
    // shortened before it can be saved.
    std::string longName(400, 'b');
    response.set_content(
        "<iframe src='/1/a.txt'></iframe><iframe src='/2/a.txt'></iframe><iframe src='/3/" + longName + "'>",
        "text/html");
  });
  // Matches /1/a.txt as well as /2/a.txt, two downloads that ask for the same name. The header
  // below makes the browser save the answer instead of showing it.
  server.Get("/./.*", [](auto&, auto& response) {
    response.set_header("Content-Disposition", "attachment");
    response.set_content("a stranger's", "text/plain");
  });
  auto& view = CreateObject("web").AddComponent<WebView>();
  view.Load(server.At("/"));
  view.Show();
  // Goes by content, so neither the user's file nor an unfinished download is counted.
  auto countSaved = [&] {
    return std::ranges::count_if(
        Files::List(folder), [](auto& path) { return Files::ReadText(path).ValueOr("") == "a stranger's"; });
  };
  EXPECT_TRUE(WaitFor([&] { return countSaved() == 3; })) << testing::PrintToString(Files::List(folder));
  EXPECT_EQ(Files::ReadText(folder + "/a.txt").ValueOr(""), "the user's");
  // The user has a.txt, so the first download moves on to the next free name.
  EXPECT_TRUE(Files::Exists(folder + "/a 2.txt"));
  EXPECT_TRUE(WaitFor([&] { return bool(Files::Delete(folder)); })) << "the browser may still tidy up there";
}

TEST_F(WindowTest, WhenMemoryRunsOutPagesEndBeforeTheApp) {
  auto& view = CreateObject("web").AddComponent<WebView>();
  bool isLoaded = false;
  view.PageFinished.Subscribe(view, [&](auto&&...) { isLoaded = true; });
  view.Load("data:text/html,page");
  ASSERT_TRUE(WaitFor([&] { return isLoaded; }));
  auto score = [](int process) {
    int value = 0;
    std::ifstream("/proc/" + std::to_string(process) + "/oom_score") >> value;
    return value;
  };
  // Linux keeps only fifteen characters of a process name, hence the cut-off ending.
  int page = ChildProcess("WebKitWebProces");
  ASSERT_NE(page, 0);
  // When memory runs out Linux tends to end the process with the highest score, so the page's must
  // lie clearly above the app's.
  EXPECT_GT(score(page), score(getpid()) + 100);
}

class CtrlCTest : public WindowTest {
 protected:
  CtrlCTest() { std::signal(SIGINT, SIG_DFL); }  // what is started in the background has it ignored
};

TEST_F(CtrlCTest, AsksTheAppAndEndsNoPage) {
  auto& view = CreateObject("web").AddComponent<WebView>();
  bool isLoaded = false;
  std::string answer;
  view.PageFinished.Subscribe(view, [&](auto&&...) { isLoaded = true; });
  view.Load("data:text/html,<script>typed = 'text'</script>");
  ASSERT_TRUE(WaitFor([&] { return isLoaded; }));
  int asked = 0;
  auto asking = app.Service<WindowClosing>().AskFirst([&] { ++asked; });
  // Ctrl+C in a terminal reaches all processes in the foreground, so the page's process gets the
  // signal as well as the app.
  ASSERT_EQ(kill(ChildProcess("WebKitWebProces"), SIGINT), 0);
  ASSERT_EQ(kill(getpid(), SIGINT), 0);
  ASSERT_TRUE(WaitFor([&] { return asked == 1; }));
  // The variable exists only in the loaded page, so reading it back shows that its process lived
  // on.
  view.Evaluate("typed", [&](const WebScriptResult& result) { answer = result.code + result.data; });
  ASSERT_TRUE(WaitFor([&] { return !answer.empty(); }));
  EXPECT_EQ(answer, "0text");
}

class WindowBehindProxyTest : public WindowTest {
 protected:
  TestServer proxy;
  WindowBehindProxyTest() {
    setenv("http_proxy", proxy.At("").c_str(), true);
    // The process takes its environment from the moment it starts, so a new one has to start after
    // the variable is set.
    EndNetworkProcess();  // one of an earlier test knows no proxy
  }
  ~WindowBehindProxyTest() override { unsetenv("http_proxy"); }
};

TEST_F(WindowBehindProxyTest, AsksItForPagesFromElsewhereOnly) {
  TestServer own;
  own.Get("/", [](auto&, auto& response) { response.set_content("own", "text/html"); });
  proxy.Get(".*", [](auto&, auto& response) { response.set_content("proxy", "text/html"); });
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::string shown;
  view.PageFinished.Subscribe(view, [&](auto&&...) {
    view.Evaluate("document.body.textContent", [&](const WebScriptResult& result) { shown = result.data; });
  });
  // The first address is this machine and is asked directly. Names under .example are reserved and
  // lead nowhere, so an answer to the second can only come from the proxy.
  for (auto& [address, answer] : {std::pair{own.At("/"), "own"}, {"http://elsewhere.example/", "proxy"}}) {
    view.Load(address);
    EXPECT_TRUE(WaitFor([&] { return shown == answer; })) << address << " is answered by " << shown;
  }
}

TEST_F(WindowTest, GivesEscapeToThePageFirstAndLeavesNoFirstPage) {
  auto& engine = app.Service<WebEngine>();
  engine.pagesFolder = MOKURA_TEST_DATA;
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::vector<std::string> log;
  view.PageFinished.Subscribe(view, [&](auto&, int, auto& address) { log.push_back(address); });
  view.MessageReceived.Subscribe(
      view, [&](auto&, const WebMessage& message) { log.push_back(message.path + " of " + message.page); });
  // Would leave "close" in the log if Escape ever asked to close this view, which the test expects
  // not to happen.
  view.ShouldClose = [&](WebView&) {
    log.push_back("close");
    return false;
  };
  auto press = [&](const std::string& expected) {
    Use("xdotool key Escape");
    EXPECT_TRUE(WaitFor([&] { return log.back() == expected; })) << testing::PrintToString(log);
  };
  const std::string loader = "file://" MOKURA_TEST_DATA "/link.html", first = "data:text/html,first";
  // This page takes the first key it gets and says so, and leaves later ones to others.
  const std::string second =
      "data:text/html,<script>onkeydown=event=>{if(!window.taken){taken=true;event.preventDefault();"
      "location.href='mokura:taken'}}</script>";
  view.AddScheme("mokura");
  view.Show();
  for (auto& address : {loader, first, second}) {
    view.Load(address);
    ASSERT_TRUE(WaitFor([&] { return !log.empty() && log.back() == address; }))
        << testing::PrintToString(log);
  }
  bool isPressed = false;
  auto frame = app.On(Phase::Gestures, [&] { isPressed |= input.WasKeyPressed("Escape"); });
  // The first Escape belongs to the page. The second finds no use there and goes back in the
  // history to the page before.
  press("taken of " + second);
  press(first);
  EXPECT_FALSE(isPressed);

  size_t count = log.size();
  Use("xdotool key Escape");
  // Nothing is expected to be logged, so half a second of real time is allowed to pass before
  // looking.
  WaitFor([&, start = app.Time().RealNow()] { return app.Time().RealNow() > start + 0.5; });
  EXPECT_EQ(log.size(), count) << log.back();
  // Reads the flag and clears it, so that the check with the popup below starts afresh.
  EXPECT_TRUE(std::exchange(isPressed, false)) << "neither the page nor its history had a use for it";

  // A popup hides the page and gets the keys.
  engine.HasSomethingAbove = [] { return true; };
  // Gives the host a few frames to notice that something lies above the page.
  WaitFor([&, shown = app.Time().Frame()] { return app.Time().Frame() > shown + 3; });
  Use("xdotool key Escape");
  EXPECT_TRUE(WaitFor([&] { return isPressed; }));
}

TEST_F(WindowTest, TabGoesRoundInAPageAndNoKeyLeadsOutOfIt) {
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::string focused, text;
  view.PageFinished.Subscribe(view, [&](auto&&...) { focused = "none"; });
  view.MessageReceived.Subscribe(view, [&](auto&, const WebMessage& message) {
    (message.scheme == "focus" ? focused : text) = message.path;
  });
  view.AddScheme("focus");
  view.AddScheme("text");
  // The page reports by going to an address: "focus" with the id of the field that got the focus,
  // "text" with what was typed.
  view.Load(
      "data:text/html,<input id=a><input id=b><script>oninput = event => location = 'text:' + "
      "event.target.value;"
      "addEventListener('focusin', event => location = 'focus:' + event.target.id)</script>");
  view.Show();
  ASSERT_TRUE(WaitFor([&] { return focused == "none"; }));
  // One Tab leads to a and the next to b. From b two are needed to reach a again, and two
  // backwards lead from a to b.
  for (const char* keys : {"Tab", "Tab", "Tab Tab", "shift+Tab shift+Tab"}) {  // between b and a is the page
    std::string next = focused == "a" ? "b" : "a";
    Use(std::string("xdotool key --delay 200 ") + keys);
    ASSERT_TRUE(WaitFor([&] { return focused == next; })) << keys;
  }
  // The keys between the letters could open a menu or a chooser that swallows what follows; "xyzw"
  // shows that each letter still reached the field.
  Use("xdotool key x F7 Menu y shift+F10 z ctrl+period w");
  EXPECT_TRUE(WaitFor([&] { return text == "xyzw"; })) << text;
}

TEST_F(WindowTest, EscapeClosesSafeBrowsingOnceThePageHasNoUseForIt) {
  TestServer server;
  std::atomic<int> keys = 0;
  server.Get("/", [](auto&, auto& response) {
    response.set_content(
        "<script>fetch('/key'); onkeydown = event => {"
        "if (!window.taken) { taken = true; event.preventDefault(); } fetch('/key') }</script>",
        "text/html");
  });
  server.Get("/key", [&](auto&, auto&) { ++keys; });
  bool isClosed = false;
  app.Service<WebEngine>().OpenSafeBrowsing(server.At("/"), [&] { isClosed = true; });
  // The page asks for /key once when it loads and once for each key, so 1 means loaded and 2 that
  // the first Escape has reached it.
  ASSERT_TRUE(WaitFor([&] { return keys == 1; })) << "it is loaded";
  Use("xdotool key Escape");
  ASSERT_TRUE(WaitFor([&] { return keys == 2; }));
  EXPECT_FALSE(isClosed);
  Use("xdotool key Escape");
  EXPECT_TRUE(WaitFor([&] { return isClosed; }));
}

TEST_F(WindowTest, HandsMouseAndKeysToTheApp) {
  std::vector<Vec2> touched;
  std::string typed;
  Vec2 scrolled(0);
  auto frame = app.On(Phase::Gestures, [&] {
    for (const Touch& touch : input.Touches()) {
      // Counts only the beginning of a touch, so a click gives one place and not a second one when
      // the button is released.
      if (touch.phase == TouchPhase::Began) touched.push_back(touch.position);
    }
    for (const KeyPress& key : input.KeyPresses()) typed += key.key + ":" + key.text + " ";
    scrolled += input.Scroll();
  });
  Click({100, 200});
  // Buttons 4 and 5 are the wheel up and down, and 7 is to the right: two up and one down leave 1,
  // with 1 to the right.
  Use("xdotool click 4 click 4 click 5 click 7");
  Use("xdotool key a shift+b Escape ctrl+z");
  EXPECT_TRUE(WaitFor([&] { return typed.ends_with("z: "); })) << typed;
  // Modifiers arrive as keys of their own without text. Shift changes the text of b but not its
  // name, and with Ctrl the z has no text.
  EXPECT_EQ(typed, "a:a Shift_L: b:B Escape: Control_L: z: ");
  EXPECT_EQ(touched, std::vector<Vec2>{Vec2(100, 200)});
  EXPECT_EQ(scrolled, Vec2(1, 1)) << "right and up";
}

TEST_F(WindowTest, NamesKeysByLatinLettersOnEachKeyboard) {
  std::string pressed;
  auto frame = app.On(Phase::Gestures, [&] {
    for (const KeyPress& key : input.KeyPresses()) pressed = key.key + ":" + key.text;
  });
  struct Case {
    const char *layouts, *keyCode, *pressed;
  };
  // Codes name places on the keyboard, and the text comes from the first layout. The name does too
  // if that layout is Latin; otherwise a Latin one further on gives it, or the US layout if there
  // is none. Place 24 is thus a with "ru,fr" but q with "ru" alone.
  for (auto& [layouts, keyCode, expected] : std::vector<Case>{{"ru,fr", "24", "a:\u0439"},
                                                              {"ru", "24", "q:\u0439"},
                                                              {"gr", "24", "q:;"},
                                                              {"il,us", "25", "w:'"},
                                                              {"ara", "54", "c:\u0624"},
                                                              {"ru,fr", "11", "2:2"},
                                                              {"fr,us", "38", "q:q"},
                                                              {"fr,us", "11", "eacute:\u00e9"},
                                                              {"de,fr", "47", "odiaeresis:\u00f6"}}) {
    Use(std::string("setxkbmap ") + layouts);
    Use(std::string("xdotool key ") + keyCode);
    EXPECT_TRUE(WaitFor([&] { return pressed == expected; })) << layouts << " " << pressed;
  }
  // The layout belongs to the display and would otherwise stay for the tests that follow.
  Use("setxkbmap us");
}

class SlowMethodTest : public WindowTest {
 protected:
  void SetUp() override {
    // Has to come before the window opens, since GTK chooses the input method when the window
    // first needs it.
    UseSlowInputMethod(0.05);
    WindowTest::SetUp();
    input.SetKeysTaken(true);
    // Lets a few frames pass, so that the taken keys have reached the window before anything is
    // typed.
    ASSERT_TRUE(WaitFor([&, first = app.Time().Frame()] { return app.Time().Frame() > first + 2; }));
  }
  void TearDown() override { unsetenv("GTK_IM_MODULE"); }
  void TypeAndClick(const std::string& text) {
    Use("xdotool type --delay 5 " + text + " && xdotool mousemove 100 100 click 1");
    EXPECT_TRUE(WaitFor([&] { return typed.ends_with("!"); }));
    EXPECT_EQ(typed, text + "!");
  }

  std::string typed, keys;
  double clicked = 0;
  // Declared after the fields it uses, so it is destroyed first and never called with them gone.
  // It notes a click as "!" among the letters, which makes their order visible.
  Subscription frame = app.On(Phase::Gestures, [&] {
    EXPECT_TRUE(app.Service<Graphics>().isSeen);
    for (const KeyPress& key : input.KeyPresses()) typed += key.text, keys += key.key;
    for (const Touch& touch : input.Touches()) {
      if (touch.phase != TouchPhase::Began) continue;
      typed += "!";
      clicked = app.Time().RealNow();
    }
    // Frames take longer than the gap between two keys, so that several keys pile up and could get
    // out of order.
    usleep(60'000);
  });
};

TEST_F(SlowMethodTest, TypesLettersInTurnAndBeforeTheClickThatFollows) {
  TypeAndClick("thequickbrownfox");
  // The release of the last letter must also have arrived, though its press was held up by the
  // method.
  EXPECT_FALSE(input.IsKeyDown("x"));
}

TEST_F(SlowMethodTest, AWordIsTypedByTheKeyThatConfirmsItOrByAClickElsewhere) {
  // The method already runs in the window, so this call only makes it compose.
  UseSlowInputMethod(0.05, true);
  Use("xdotool key --delay 5 n i Return k a && xdotool mousemove 100 100 click 1 && xdotool key o Return");
  EXPECT_TRUE(WaitFor([&] { return typed.ends_with("o"); }));
  // Return confirms "ni", the click ends "ka" before it counts itself, and the second Return
  // confirms "o".
  EXPECT_EQ(typed, "nika!o");
  EXPECT_EQ(keys, "");
  EXPECT_EQ(input.Composition(), "");
}

TEST_F(SlowMethodTest, WhoGoesElsewhereInAWordTakesTheMethodAlong) {
  UseSlowInputMethod(0.05, true);
  Use("xdotool key k a");
  ASSERT_TRUE(WaitFor([&] { return input.Composition() == "ka"; }));
  // The list hands out a reference of its own, which g_autoptr gives back at the end.
  g_autoptr(GtkWindow) window = GTK_WINDOW(g_list_model_get_item(gtk_window_get_toplevels(), 0));
  GtkWidget* picture = gtk_window_get_focus(window);
  gtk_window_set_focus(window, nullptr);
  // The method forgets its word on losing the focus and commits nothing, so the host must type the
  // letters it last showed.
  EXPECT_TRUE(WaitFor([&] { return typed == "ka"; }));
  EXPECT_FALSE(HasSlowInputMethod());
  gtk_widget_grab_focus(picture);
  EXPECT_TRUE(WaitFor([] { return HasSlowInputMethod(); }));
}

TEST_F(SlowMethodTest, TypesWithoutAMethodThatKeepsSilent) {
  UseSlowInputMethod(4);
  double start = app.Time().RealNow();
  TypeAndClick("fox");
  // The method thinks for four seconds, so a click noted before three means that the host did not
  // wait for it.
  EXPECT_LT(clicked, start + 3);
  WaitFor([&] { return app.Time().RealNow() > start + 6; });
  EXPECT_EQ(typed, "fox!") << "its answers come too late";
}

TEST(WindowHost, TakesOverWhatAnOlderAppKeptOfPagesAndNothingOfTheUsers) {
  struct Case {
    std::vector<std::string> before;
    bool isMoved;
  };
  // The folder web is moved to pages when it has the browser's cookies directly in it, no
  // index.html of the user's, and nothing is in the way at pages. Each further case breaks one of
  // these conditions and must leave all files where they are.
  for (auto& [before, isMoved] : std::vector<Case>{{{"web/cookies.sqlite", "web/storage/salt"}, true},
                                                   {{"web/index.html", "web/old/cookies.sqlite"}, false},
                                                   {{"web/index.html", "web/cookies.sqlite"}, false},
                                                   {{"pages/a.txt", "web/cookies.sqlite"}, false}}) {
    const std::string home = testing::TempDir() + "mokura-pages-" + std::to_string(getpid());
    for (auto& file : before) ASSERT_TRUE(Files::Write(home + "/" + file, "content"));
    {
      // App and window end with this block, before the files are looked at and the folder is
      // deleted.
      App app;
      app.SetService<Storage>(std::make_shared<Storage>(home));
      HostOptions forgetful = options;
      forgetful.remembersPages = false;
      ASSERT_TRUE(WindowHost::Open(app, forgetful));
    }
    for (auto& file : before) EXPECT_NE(Files::Exists(home + "/" + file), isMoved) << file;
    EXPECT_EQ(Files::Exists(home + "/pages/cookies.sqlite"), isMoved);
    EXPECT_TRUE(Files::Delete(home));
  }
}

TEST_F(WindowTest, TheToolkitFinishesItsWorkForADialogThoughFramesAreSlow) {
  auto frame = app.On(Phase::Gestures, [] { usleep(30'000); });
  GtkWidget* dialog = gtk_window_new();
  gtk_window_present(GTK_WINDOW(dialog));
  bool isDone = false;
  // Sets the flag and returns false, which tells GLib to call it just once.
  auto finish = +[](void* isDone) -> gboolean { return !(*static_cast<bool*>(isDone) = true); };
  // Idle work comes after GTK's drawing in priority, so slow frames that leave no pause between
  // them would keep it from running.
  g_idle_add(finish, &isDone);
  host->RunUntil([&] { return isDone; }, 10);
  EXPECT_TRUE(isDone);
  gtk_window_destroy(GTK_WINDOW(dialog));
}

TEST_F(WindowTest, ADoubleClickOpensOneFileDialogAndNoKeyADebugger) {
  int answers = 0;
  // Two requests in a row, as from a double click. One of them is answered without a path, and a
  // single dialog stands beside the app's window.
  for (int click : {1, 2}) {
    app.Service<FileDialogs>().Show({.title = std::to_string(click)}, [&](auto path) {
      EXPECT_FALSE(path);
      ++answers;
    });
  }
  GListModel* windows = gtk_window_get_toplevels();
  EXPECT_TRUE(WaitFor([&] { return answers == 1; }));
  EXPECT_EQ(g_list_model_get_n_items(windows), 2u);
  // The first combination is GTK's for its inspector, whose window would spoil the count below;
  // Escape then closes the dialog.
  Use("xdotool key ctrl+shift+d Escape");
  EXPECT_TRUE(WaitFor([&] { return answers == 2; }));
  EXPECT_EQ(g_list_model_get_n_items(windows), 1u);
}

TEST_F(WindowTest, GoesOnWhileItIsMinimisedAndComesBackToAsk) {
  int asked = 0;
  auto asking = app.Service<WindowClosing>().AskFirst([&] { ++asked; });
  Use("xdotool search --onlyvisible --name '^Mokura$' windowunmap %@");
  ASSERT_TRUE(WaitFor([&] { return !app.Service<Graphics>().isSeen; }));
  auto start = app.Time().Frame();
  // The app has to go on with its frames though its picture is not seen.
  EXPECT_TRUE(WaitFor([&] { return app.Time().Frame() > start + 5; }));
  EXPECT_FALSE(app.Service<Graphics>().isSeen);
  std::raise(SIGTERM);  // the session ends
  // While somebody wants to be asked, the signal does not quit but brings the window back. Once
  // the asking has ended, the next one does request it.
  EXPECT_TRUE(WaitFor([&] { return asked == 1 && app.Service<Graphics>().isSeen; }));
  EXPECT_FALSE(app.IsQuitRequested());
  asking.End();
  std::raise(SIGTERM);
  EXPECT_TRUE(WaitFor([&] { return app.IsQuitRequested(); }));
  // Returns because quitting has been requested. A further signal after it must not end the
  // program either.
  host->Run();
  std::raise(SIGTERM);  // what is being written is finished
  // Lets these signals end the program again for the tests that follow.
  for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, SIG_DFL);
}

TEST_F(WindowTest, TurnsWithTheOrientationThatTheAppAllows) {
  ASSERT_TRUE(screen.IsPortrait());
  screen.AllowOrientations({ScreenOrientation::LandscapeLeft});
  EXPECT_TRUE(WaitFor([&] { return !screen.IsPortrait(); }));
}

TEST_F(WindowTest, KeepsToTheFrameRateLimit) {
  screen.frameRateLimit = 10;
  auto first = app.Time().Frame();
  double start = app.Time().RealNow();
  WaitFor([&] { return app.Time().RealNow() > start + 1; });
  auto frames = app.Time().Frame() - first;
  // Ten frames are allowed in the second, and two more leave room for those at its edges.
  EXPECT_LE(frames, 12);
  EXPECT_GE(frames, 3);  // a busy machine may be slower
}

}  // namespace
}  // namespace Engine
