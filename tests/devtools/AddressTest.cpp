/*
 * Drives the tools for developers as a person would, by filling fields, clicking rows and pressing
 * keys, in an app that talks to a local server. The fixture points the web and API addresses at
 * that server through the environment, then registers the scenes. A restart is played by throwing
 * the app away and building a new one, which shows what was saved and what was merely held in
 * memory. Clicks take effect over the next frames, so the app runs a little before each result is
 * checked.
 */
#include "backend/BackendFixture.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "devtools/RegisterDevTools.h"
#include "devtools/addresses/WebviewTestHost.h"
#include "devtools/canvas/DevModeCanvas.h"
#include "engine/bundles/Bundle.h"
#include "engine/device/Screen.h"
#include "engine/storage/Preferences.h"
#include "ui/popups/StudioSettings.h"
#include "ui/popups/WidgetProxy.h"
#include "web/RegisterWeb.h"
#include "web/WebCore.h"

namespace Mokura::DevTools {

namespace {

class ForDevelopers : public BackendFixture {
 protected:
  // The base class has made the server and the app by now. The variables are set before the
  // registration and stay for the whole test, so that a new app gets the same addresses.
  ForDevelopers() {
    setenv("MOKURA_PWAAddress", server.At("").c_str(), true);
    setenv("MOKURA_DjangoAPIAddress", server.At("").c_str(), true);
    Register();
  }
  ~ForDevelopers() override {
    unsetenv("MOKURA_PWAAddress");
    unsetenv("MOKURA_DjangoAPIAddress");
    // The flag is static and would otherwise give the next test a canvas.
    MokuraRuntimeSettings::isDevStart = false;
  }
  // Registrations go with the app, so each new app needs them again. The scenes are empty because
  // the tests look at which one is active and not at what is in it.
  void Register() {
    Web::RegisterWeb(*app);
    app->RegisterScene("Splashscreen", [](AppScene&) {});
    app->RegisterScene("WebInterface", [](AppScene&) {});
    app->RegisterScene("CreationViewerAR", [](AppScene&) {});
    RegisterDevTools(*app);
  }
  void StartAnew() {
    // The old app has to end first: assigning the new one directly would build it while the old
    // one still lives.
    app.reset();
    app = std::make_unique<App>();
    RegisterWidgets(*app);
    auto configuration = std::make_shared<ContentConfiguration>(ContentConfiguration::FromSettings());
    app->Bindings().Bind<ContentConfiguration>().ToShared(configuration);
    Register();
  }
  // The host belongs to the scene that was loaded, so a pointer from before a restart must not be
  // used after it.
  WebviewTestHost& OpenAddresses() {
    app->LoadScene("LocalEndpoint");
    app->Run(0.1);
    return *app->FindComponent<WebviewTestHost>();
  }
  // The web address comes first and the API's second, so one comparison covers both.
  std::string InUse() { return Web::MainAddress() + " " + backend().Config.mainDjangoAPIAddress; }
};

TEST_F(ForDevelopers, SavedAddressesHoldUntilTheyAreSetBack) {
  // A second server with a folder of its own gives an address that is sure to differ from the
  // first.
  LocalService other(OnServer("other"));
  const std::string first = server.At("") + " " + server.At(""), second = other.At("") + " " + other.At("");
  WebviewTestHost* host = &OpenAddresses();
  EXPECT_EQ(InUse(), first);
  host->endpointUrl->SetText(other.At(""));
  host->endpointDjangoAPIUrl->SetText(other.At(""));
  host->SaveEndpoint();
  host->SaveDjangoAPIEndpoint();
  EXPECT_EQ(InUse(), second);
  EXPECT_EQ(host->apiInForce->text, "Now " + other.At(""));
  host->StartMokura();
  app->Step(0.05f);
  EXPECT_EQ(app->ActiveScene().Name(), "Splashscreen");

  StartAnew();
  // The environment still names the first server, so the saved addresses take precedence over it.
  EXPECT_EQ(InUse(), second);
  host = &OpenAddresses();
  host->SaveEndpoint();  // an empty field forgets nothing
  EXPECT_EQ(InUse(), second);
  host->EndpointDefault();
  host->DjangoDefaultAPIEndpoint();
  // Setting back works without a restart, and the new app below shows that the saved values are
  // gone too.
  EXPECT_EQ(InUse(), first) << "at once";
  StartAnew();
  EXPECT_EQ(InUse(), first);
}

TEST_F(ForDevelopers, OthersHaveNoCanvas) {
  app->Run(0.1);
  EXPECT_FALSE(app->FindComponent<DevModeCanvasController>(true));
}

TEST_F(ForDevelopers, TheCanvasStaysAndLeadsToTheTools) {
  // Set after the registration but before the first frame, which is early enough for the canvas to
  // appear.
  MokuraRuntimeSettings::isDevStart = true;
  app->Run(0.1);
  auto* canvas = app->FindComponent<DevModeCanvasController>();
  ASSERT_TRUE(canvas);
  EXPECT_GT(app->Service<Screen>().SafeArea().x, 0) << "where the tab is seen beside web pages";
  // Opens the sheet by its tab, then clicks the row with the given name. The tab must show the
  // sheet even if it is open already, as it is at the second press of "Bundles".
  auto press = [&](const char* row) {
    canvas->tab->Click();
    EXPECT_TRUE(canvas->sheet->IsShow());
    canvas->sheet->Owner().FindDescendant(row)->GetComponent<Button>()->Click();
    app->Run(0.1);
  };
  press("Addresses");
  EXPECT_EQ(app->ActiveScene().Name(), "LocalEndpoint");
  EXPECT_FALSE(canvas->sheet->IsShow());
  press("Settings");
  SceneObject& settings = *WidgetProxy::Root().StudioSettings->GetComponent<StudioSettings>()->container;
  EXPECT_TRUE(settings.IsActive());
  auto goBack = [&] {
    // One press is a key down and a key up.
    for (bool isDown : {true, false}) app->Service<Input>().PostKey({.key = "Escape"}, isDown);
    app->Run(0.1);
  };
  // Going back closes what lies on top first: this press hides the settings, and the next one
  // leaves the scene.
  goBack();
  EXPECT_FALSE(settings.IsActive());
  EXPECT_EQ(app->ActiveScene().Name(), "LocalEndpoint");
  goBack();
  EXPECT_EQ(app->ActiveScene().Name(), "WebInterface");
  press("Addresses");
  press("App scenes");
  canvas->scenes->FindDescendant("CreationViewerAR")->GetComponent<Button>()->Click();
  EXPECT_TRUE(WidgetProxy::Root().popupMessage->IsShown()) << "there is no project to show";
  goBack();
  canvas->tab->Click();
  // The list of scenes is still there from before, so the row "App scenes" isn't needed again.
  canvas->scenes->FindDescendant("WebInterface")->GetComponent<Button>()->Click();
  app->Run(0.1);
  EXPECT_EQ(app->ActiveScene().Name(), "WebInterface");
  // Several scenes have been loaded by now, and none of them has brought a second canvas.
  EXPECT_EQ(app->FindComponents<DevModeCanvasController>().size(), 1u);

  press("Bundles");
  // The server has no list of bundles yet. The sheet stays open so that the message can be read.
  EXPECT_TRUE(RunUntil([&] { return canvas->bundleProgress->text == "data not found"; }));
  EXPECT_TRUE(canvas->sheet->IsShow());

  BundleWriter list;
  // The list is itself a bundle, named like its folder, and holds the names of the files to fetch.
  // The file it names is mere text here, since it is fetched and stored but not opened.
  list.AddText("AssetBundleManifest", "materials.mokura");
  std::string folder = "storage/" + GameStatic::assetbundleFolderName + "android/";
  ASSERT_TRUE(Files::Write(OnServer(folder + "android"), *list.Write()));
  ASSERT_TRUE(Files::Write(OnServer(folder + "materials.mokura"), std::string_view("materials")));
  press("Bundles");
  EXPECT_TRUE(RunUntil([&] { return app->ActiveScene().Name() == "Assetbundle"; }));
  EXPECT_FALSE(canvas->sheet->IsShow());
  EXPECT_TRUE(Files::Exists(OnDevice("android/materials.mokura")));
}

}  // namespace

}  // namespace Mokura::DevTools
