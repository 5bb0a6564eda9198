/*
 * Checks how the app behaves when another app starts it with an intent and takes the user back
 * later. Host plays that other app: it offers the intent a test has put in it and remembers what
 * it is called with. Start loads the bridge scene, which reads the intent, and sums up the outcome
 * in one line. The binding of the host is left to the tests, because one of them needs the app
 * without it.
 */
#include "backend/Backend.h"
#include "backend/projects/CurrentProject.h"
#include "core/state/GameStatic.h"
#include "core/state/NativeBridge.h"
#include "engine/device/WindowFocus.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "web/HomePage.h"
#include "web/IHostApp.h"
#include "web/NativeBridgeScene.h"

namespace Mokura::Web {

namespace {

struct Host : IHostApp {
  HostIntent intent;
  std::string taken;
  HostIntent Intent() override { return intent; }
  void ShowMainActivity(const std::string& argument) override { taken = argument; }
};

class HostApp : public HomePage {
 public:
  HostApp() {
    app->RegisterScene("NativeBridge", [](AppScene& scene) {
      Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
      canvas.Owner().AddComponent<NativeBridgeScene>().textNativeData = AddLabel(canvas, "");
    });
  }
  ~HostApp() override { GameStatic::ResetMenuHistory(); }
  std::string Start(const std::string& action, const std::string& config) {
    // The intent has to be in place before the scene is loaded, and what an earlier start left
    // behind is cleared, so the result can't show an old project or user. The preferences stay as
    // they are.
    host->intent = {"", action, config};
    GameStatic::NextScene = GameStatic::UserID = "";
    Backend::Instance().GameDataModule->SetCurrentRoom(nullptr);
    app->LoadScene("NativeBridge");
    Run(0.3);
    auto& preferences = app->Service<Preferences>();
    // The last three values stand together without spaces: 211 means slamsetting 2,
    // minimumareascanned 1 and open mode 1. Empty parts leave their spaces behind.
    return app->ActiveScene().Name() + " " + GameStatic::NextScene + " " + CurrentProject().ID + " " +
           GameStatic::UserID + " " + std::to_string(preferences.GetInt("slamsetting")) +
           std::to_string(int(preferences.GetFloat("minimumareascanned"))) +
           std::to_string(int(GameStatic::CurrentOpenMode));
  }
  // Shared with the binding, so a test can still change the intent after the app has been given
  // the host.
  std::shared_ptr<Host> host = std::make_shared<Host>();
};

}  // namespace

TEST_F(HostApp, GetsWhatItAsksForAndTheUserBack) {
  app->Bindings().Bind<IHostApp>().ToShared(host);
  // The rows build on each other. "view" without readable JSON still shows the 210 of the row
  // before, and the next scan brings the settings back to 0. The minimum of 3 isn't taken over
  // with slamsetting 1, and "Scan" with a capital letter starts nothing.
  struct {
    const char *action, *config, *result;  // scene, what comes next, project, user, options
  } const cases[] = {
      {"view", R"({"projectId": "p", "uuid": "ann", "mode": "AR", "slamsetting": 2})",
       "LoadingScene CreationViewerAR p ann 211"},
      {"view", R"({"projectId": "p", "slamsetting": "1", "minimumareascanned": 3})",
       "LoadingScene CreationViewerAR p  100"},
      {"view", R"({"slamsetting": 2})", "NativeBridge    210"},
      {"view", "no JSON", "NativeBridge    210"},
      {"scan", "", "LoadingScene ARMarkerScan   000"},
      {"scan", R"({"uuid": "ann", "type": "one"})", "LoadingScene ARMarkerScan  ann 000"},
      {"scan", "no JSON", "LoadingScene ARMarkerScan   000"},
      {"Scan", "", "NativeBridge    000"},
  };
  for (auto& [action, config, result] : cases) {
    // Start doesn't reset the open mode, so the AR of the first row would otherwise show up in
    // later ones.
    GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
    EXPECT_EQ(Start(action, config), result) << action << " " << config;
  }
  NativeBridge::BackToNativeBridge();
  Run(0.2);
  EXPECT_EQ(host->taken, "yellow");
}

TEST_F(HostApp, MaySendSomethingElseMeanwhile) {
  app->Bindings().Bind<IHostApp>().ToShared(host);
  // An empty action leads nowhere, so the app waits in the bridge scene.
  Start("", "");
  auto& focus = app->Service<WindowFocus>().Changed;
  host->intent = {"", "view", R"({"projectId": "p"})"};
  focus.Raise(true);  // that belongs to the start
  Run(0.3);
  EXPECT_EQ(app->ActiveScene().Name(), "NativeBridge");
  // Focus has to be lost first; when it then returns, the intent is read again and the project
  // opens.
  focus.Raise(false);
  focus.Raise(true);
  Run(0.3);
  EXPECT_EQ(app->ActiveScene().Name(), "LoadingScene");
}

TEST_F(HostApp, WithoutOneTheUserComesHome) {
  // No host is bound in this test, so there is nobody to hand the user back to and the home scene
  // is loaded instead.
  NativeBridge::BackToNativeBridge();
  Run(0.2);
  EXPECT_EQ(app->ActiveScene().Name(), "WebInterface");
}

}  // namespace Mokura::Web
