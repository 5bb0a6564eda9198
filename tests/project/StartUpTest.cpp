/*
 * Tests what happens up to the moment a project is opened: fitting the app to its device, updating
 * the bundles, taking texts from a host app, fetching a project's record and keeping lists of
 * projects on the device. The tests put files on the test server or the device, run the component
 * in question, and then look at preferences, files, scene names and static state. Steps within a
 * test build on each other, since later ones rely on files and records that earlier ones left
 * behind.
 */
#include "backend/Locations.h"
#include "core/device/QualitySettingsManager.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/bundles/Bundle.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/storage/Preferences.h"
#include "project/MokInterface.h"
#include "project/ProjectWorld.h"
#include "project/composition/LoadViewer.h"
#include "project/resting/BuiltInBundles.h"
#include "project/resting/LocalCacher.h"
#include "project/resting/ProjectLoader.h"
#include "project/resting/StartUpManager.h"
#include "project/startup/Splashscreen.h"

namespace Mokura {

using StartUp = ProjectWorld;

namespace {

// Notes which project it is asked to load and never finishes by itself. The test clears
// loadingData, so it decides when loading ends.
struct Loader : Component, IEditorManager {
  std::string loaded;
  void LoadGame(const std::string& roomId) override { loaded = roomId; }
  void OnLoadData(const std::string&, PMOKDataPtr) override {}
};

}  // namespace

TEST_F(StartUp, SetsTheAppUpForItsDevice) {
  app->RegisterScene("Splashscreen", [](AppScene& scene) {
    auto& splash = scene.CreateObject("Splashscreen");
    splash.AddComponent<Splashscreen>().appVersion = splash.AddComponent<Label>();
  });
  struct Case {
    DeviceProfile profile;
    float refreshRate;
    bool isTurned;  // out of landscape
    int frameRateLimit;
  };
  auto& quality = CreateObject("quality");
  quality.AddComponent<QualitySettingsManager>();
  // Every round of the loop loads scenes, and this object has to outlast them all.
  app->KeepAcrossScenes(quality);
  auto& screen = app->Service<Screen>();
  // Declared outside the loop because the Resize callback keeps a reference to it across all
  // devices.
  bool isTurned;
  screen.Resize = [&](int, int) { isTurned = true; };
  for (const Case& device :
       {Case{DeviceProfile::Phone(), 90, true, 60}, Case{DeviceProfile::Tablet(), 60, false, 0},
        Case{DeviceProfile::Desktop(), 144, false, 60}}) {
    const DeviceProfile& profile = device.profile;
    isTurned = false;
    // The screen is one service shared by all cases, so what the previous device left in it is
    // reset first.
    screen.AllowOrientations({});
    // The longer side becomes the width, so every device starts in landscape and a resize means
    // that it was turned out of it.
    screen.Set(std::max(profile.width, profile.height), std::min(profile.width, profile.height), profile.dpi);
    screen.refreshRate = device.refreshRate;
    screen.frameRateLimit = 0;
    app->Service<Device>().SetProfile(profile);
    app->LoadScene("Splashscreen");
    app->Step(0.05f);
    app->Step(0.05f);
    EXPECT_EQ(isTurned, device.isTurned) << profile.name;
    // The limit was set to 0 above, so 0 for the tablet at 60 Hz means that none was imposed,
    // while the screens at 90 and 144 Hz are held to 60.
    EXPECT_EQ(screen.frameRateLimit, device.frameRateLimit) << profile.name;
    app->Run(0.2);
    EXPECT_EQ(app->ActiveScene().Name(), "WebInterface");
  }
  // This is the level after the last case, the desktop.
  EXPECT_EQ(app->Service<Preferences>().GetInt("DeviceLevel"), 2);
}

TEST_F(StartUp, CountsTheBundlesAsUpToDateWhenAllHaveArrived) {
  std::string folder = "storage/" + GameStatic::assetbundleFolderName + "android/";
  BundleWriter list;
  // The list has one bundle per line. The last name climbs out of the folder, and animals/cat is
  // never put on the server.
  list.AddText("AssetBundleManifest", "basic/cube\nbutton/one\nanimals/cat\n../../basic");
  ASSERT_TRUE(Files::Write(OnServer(folder + "android"), *list.Write()));
  // The bundle button/one lacks its manifest in this first round.
  for (const char* name : {"basic/cube", "basic/cube.manifest", "button/one"}) {
    ASSERT_TRUE(Files::Write(OnServer(folder + name), std::string_view("first")));
  }
  auto& bundles = app->Service<BuiltInBundles>();
  auto& preferences = app->Service<Preferences>();
  auto update = [&] {
    // A routine needs a component to run on, and popups is at hand. The result only tells that the
    // routine ended; whether everything arrived is asked through IsUpdateDue.
    auto updating = popups->StartRoutine(bundles.Update());
    return RunUntil([&] { return !updating.IsRunning(); });
  };
  EXPECT_TRUE(bundles.IsUpdateDue());
  EXPECT_FALSE(bundles.IsOnDevice());
  ASSERT_TRUE(update());
  EXPECT_TRUE(bundles.IsUpdateDue()) << "a name leads outside, and a manifest is missing";
  EXPECT_EQ(preferences.GetText("versionapp"), "");

  BundleWriter better;
  better.AddText("AssetBundleManifest", "basic/cube\nbutton/one\nanimals/cat");
  ASSERT_TRUE(Files::Write(OnServer(folder + "android"), *better.Write()));
  for (const char* name : {"basic/cube", "button/one", "button/one.manifest"}) {
    ASSERT_TRUE(Files::Write(OnServer(folder + name), std::string_view("second")));
  }
  ASSERT_TRUE(update());
  // The list is in order now and the button has its manifest. The cat is still missing, yet that
  // does not keep the update from counting as done.
  EXPECT_FALSE(bundles.IsUpdateDue());
  // The server has "second" for both bundles by now, but the cube was already on the device and is
  // not fetched again.
  EXPECT_EQ(Files::ReadText(OnDevice("android/basic/cube")).ValueOr(""), "first");
  EXPECT_EQ(Files::ReadText(OnDevice("android/button/one")).ValueOr(""), "second") << "buttons are renewed";
  EXPECT_FALSE(Files::Exists(OnDevice("android/animals/cat")));

  // The server leaves this request unanswered, so the update hangs with its flag raised until it
  // is stopped.
  server.Tell("/" + folder + "android", {.isSilent = true});
  auto stopped = popups->StartRoutine(bundles.Update());
  app->Run(0.3);
  EXPECT_TRUE(GameStatic::accessAssetBundleManifest);
  stopped.Stop();
  // The flag is static and outlives the routine, so stopping halfway has to lower it too.
  EXPECT_FALSE(GameStatic::accessAssetBundleManifest) << "others need not wait for ever";
}

TEST_F(StartUp, ShowsTheCurrentProjectAlsoWithoutBundles) {
  backend().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>("room"));
  auto& loader = CreateObject("loader").AddComponent<Loader>();
  auto &panel = CreateObject("panel"), &tablet = CreateObject("tablet"), &phone = CreateObject("phone");
  app->Service<Device>().SetProfile(DeviceProfile::Phone());
  app->Service<Screen>().Set(1080, 2340, 440);
  // The fields are filled in the callback because the canvas has been chosen by the time
  // AddComponent returns: the checks below follow without a step between.
  CreateObject("start").AddComponent<StartUpManager>([&](auto& start) {
    start.loadingPanel = panel;
    start.canvasMode = {tablet, phone};
  });
  EXPECT_TRUE(tablet.IsDestroyed());
  EXPECT_TRUE(phone.IsActive());
  ASSERT_TRUE(RunUntil([&] { return loader.loaded == "room"; }));
  // Being asked to load is not enough to hide the panel; it stays until loadingData falls.
  app->Run(0.5);
  EXPECT_TRUE(panel.IsActive());
  loader.loadingData = false;
  app->Run(0.2);
  EXPECT_FALSE(panel.IsActive());
}

TEST_F(StartUp, AHostAppsTextsLeadIntoTheViewer) {
  struct Case {
    const char *project, *setting, *area;
    int settingRead;
    float areaRead;
  };
  auto& host = CreateObject("host").AddComponent<LoadViewer>();
  auto& preferences = app->Service<Preferences>();
  // The area counts only with setting "2": an empty text then gives 1, "0.5" gives 0.5 and an
  // unreadable text gives 0. Preferences are not cleared between rows, so the row with "1" also
  // shows that the 0.5 of the row before is overwritten with 0.
  for (auto [project, setting, area, settingRead, areaRead] : std::initializer_list<Case>{
           {"", "", "", 0, 0},
           {"", "2", "", 2, 1},
           {"", "2", "0.5", 2, 0.5f},
           {"", "1", "0.5", 1, 0},
           {"", "no", "0.5", 0, 0},
           {"p", "2", "no", 2, 0},
       }) {
    // Without this, a scene remembered from an earlier row could pass for the result of this one.
    GameStatic::ResetMenuHistory();
    host.OpenProject(project, setting, area, "user");
    EXPECT_EQ(preferences.GetInt("slamsetting"), settingRead) << setting;
    EXPECT_EQ(preferences.GetFloat("minimumareascanned"), areaRead) << setting << " " << area;
    EXPECT_EQ(GameStatic::PreviousScene(), *project ? "WebInterface" : "");
  }
  // Only the last row names a project, so the scene and room checked below come from it.
  // LoadingScene is empty in these tests, so the app stays there and NextScene tells where it was
  // heading.
  app->Run(0.2);
  EXPECT_EQ(app->ActiveScene().Name(), "LoadingScene");
  EXPECT_EQ(GameStatic::NextScene, "CreationViewerAR");
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->ID, "p");
}

TEST_F(StartUp, AProjectIsOpenedWithItsRecord) {
  SampleProject project;
  project.Write(OnServer(""));
  std::string outcome;
  auto open = [&](const char* id) {
    outcome.clear();
    MokInterface::ViewProject(
        id, true, [&] { outcome = "opened"; }, [&](auto& message) { outcome = message; });
    // A failed ASSERT leaves only this lambda, not the test; the checks after each call then see
    // an empty outcome.
    ASSERT_TRUE(RunUntil([&] { return !outcome.empty(); }));
  };
  open("nobody-knows-it");
  EXPECT_EQ(outcome, "Project does Not Exists");
  open("welcome");
  EXPECT_EQ(outcome, "opened");
  // Only requests of the second opening may count below.
  server.ForgetRequests();
  open("welcome");
  EXPECT_EQ(outcome, "opened");
  EXPECT_TRUE(server.Requests().empty()) << "the device has the record now";
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->HostID, "local-user");
}

TEST_F(StartUp, ListsOfProjectsAndTheirPicturesStayOnTheDevice) {
  ASSERT_TRUE(LocalCacher::SaveProjectList({RoomDB("a"), RoomDB("b")}));
  auto list = Json::Parse(*Files::ReadText(Locations::Instance().Home() + "/ProjectList.txt"));
  EXPECT_EQ((*list)[1]["ID"].AsText(), "b");
  // The second picture goes to the same file, so the width of 20 read below proves that it
  // replaced the first.
  for (int size : {10, 20}) ASSERT_TRUE(LocalCacher::SaveThumbnail("a", Picture(size, size, Color::Red)));
  EXPECT_EQ(DecodePicture(*Files::Read(OnDevice("Creations/a/a.jpg")))->width, 20);
  // An id that leads out of the folder is refused rather than shortened.
  EXPECT_FALSE(LocalCacher::SaveThumbnail("../a", Picture(1, 1)));
}

TEST_F(StartUp, AnOlderListOfProjectsIsKeptUp) {
  auto& loader = ProjectLoader::Instance();
  // Nothing has been saved yet, so the file with its empty list is made by the loader itself.
  EXPECT_EQ(Files::ReadText(loader.GetFileListPath()).ValueOr(""), R"({"RoomList":[]})");
  loader.UpdateLocalRoomDataImmediate({RoomDB("a"), RoomDB("b")});
  loader.UpdateLocalRoomNameImmediate("b", "Castle");
  EXPECT_EQ(loader.GetLocalRoomDB("b")->Name, "Castle");
  // The time depends on when the test runs, so only its length of 19 characters is compared.
  EXPECT_EQ(loader.GetLocalRoomDB("b")->UpdatedTime.size(), strlen("2024-01-31 12:00:00"));
  EXPECT_FALSE(loader.GetLocalRoomDB("c"));

  loader.SaveDeviceProjectData({}, "a");
  // Renaming moves the data: afterwards it is found under "b" and no longer under "a".
  loader.RenameDeviceProjectData("a", "b");
  EXPECT_FALSE(loader.IsProjectDeviceDataExist("a"));
  EXPECT_TRUE(loader.IsProjectDeviceDataExist("b"));
  loader.SaveDeviceProjectData({}, "../outside");
  EXPECT_FALSE(Files::Exists(OnDevice("outside")));
  loader.DeleteAllDeviceProjectData();
  EXPECT_FALSE(loader.IsProjectDeviceDataExist("b"));
  EXPECT_EQ(loader.LoadProjectDataFromDevice("a"), nullptr);

  // A list that can't be read is replaced: the call returns an empty one and also writes it back
  // to the file.
  ASSERT_TRUE(Files::Write(loader.GetFileListPath(), std::string_view("damaged")));
  EXPECT_TRUE(loader.GetProjectListFromFile().RoomList.empty());
  EXPECT_EQ(Files::ReadText(loader.GetFileListPath()).ValueOr(""), R"({"RoomList":[]})");
}

}  // namespace Mokura
