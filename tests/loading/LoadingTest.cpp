// The loading screen, the panel over a project that is being placed, and the project's file on the device.
#include "backend/BackendFixture.h"
#include "backend/Locations.h"
#include "backend/loading/BundleVersions.h"
#include "core/events/EventManager.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "loading/LoadingProject.h"
#include "loading/LoadingScene.h"
#include "loading/LoadingSceneController.h"

namespace Mokura {

namespace {

using Loading = BackendFixture;

TEST_F(Loading, ScreenLeadsFromTheCurrentProjectToTheViewer) {
  SampleProject().Write(OnServer(""));
  RegisterLoadingScene(*app);
  // Empty scenes will do, since only the name of the active scene is looked at.
  for (auto scene : {"CreationViewerAR", "WebInterface"}) app->RegisterScene(scene, [](AppScene&) {});
  backend().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>("welcome"));
  app->Service<Preferences>().SetText("LastSyncRemoteData", "long ago");
  server.Tell("/api/settings/list-app/", {.isSilent = true});  // nobody waits for it
  app->LoadScene("LoadingScene");
  app->Step(0.1f);
  app->Step(0.1f);
  EXPECT_TRUE(app->FindComponent<LoadingSceneController>()->_closeButton->Owner().IsActive());
  EXPECT_TRUE(RunUntil([&] { return app->ActiveScene().Name() == "CreationViewerAR"; }));
  EXPECT_TRUE(Files::Exists(OnDevice("Creations/welcome/welcome.pmok")));
}

TEST_F(Loading, ScreenThatWasLeftOpensNothing) {
  SampleProject().Write(OnServer(""));
  RegisterLoadingScene(*app);
  app->RegisterScene("WebInterface", [](AppScene&) {});
  // The delay keeps the record's answer on its way while the scene is changed.
  server.Tell("/api/v2/creations/welcome", {.delay = 0.1});
  backend().GameDataModule->SetCurrentRoom(std::make_shared<RoomDB>("welcome"));
  app->LoadScene("LoadingScene");
  RunUntil([&] { return !server.Requests().empty(); });
  app->LoadScene("WebInterface");
  // The condition is never met, so this just lets 0.3 seconds pass, longer than the delayed answer
  // needs.
  RunUntil([] { return false; }, 0.3);
  // Only the record was asked for. A screen that went on after being left would have requested the
  // project file too.
  EXPECT_EQ(server.Requests().size(), 1);
}

TEST_F(Loading, PanelFollowsThePlacing) {
  SceneObject& panel = app->CreateObject("Panel");
  auto& loading = app->CreateObject("Loading").AddComponent<LoadingProject>();
  loading.loadingPanel = panel;
  loading._progressPlacingObject = app->CreateObject("Position").AddComponent<Label>();
  app->Step(0.1f);
  auto position = [&] { return loading._progressPlacingObject->text; };

  auto& preferences = app->Service<Preferences>();
  preferences.SetText("previewAsset", "chair");  // one more to place
  // The asset in the preferences raises the total from 5 to 6.
  Raise(ProjectEvents::PlacingObjectProgress("chair", 3, 5));
  EXPECT_EQ(position(), "Placing 3 of 6");
  // An index of -1 shows the count as complete, here 6 of 6.
  Raise(ProjectEvents::PlacingObjectProgress("", -1, 5));
  EXPECT_EQ(position(), "Placing 6 of 6");
  // While previewAsset is set, something is still to be placed, so even a finished 1 leaves the
  // panel up.
  Raise(ProjectEvents::PlacingObjectFinished(1));
  app->Run(2);
  EXPECT_TRUE(panel.IsActive());

  preferences.Delete("previewAsset");
  // Without the asset it is the share that counts: half is not finished.
  Raise(ProjectEvents::PlacingObjectFinished(0.5f));
  app->Run(2);
  EXPECT_TRUE(panel.IsActive());
  // Hiding is put off, and opening the popup in the meantime must call it off. Otherwise the panel
  // would vanish during the next two seconds.
  Raise(ProjectEvents::PlacingObjectFinished(1));
  Raise(ProjectEvents::OpenLoadingPopup());  // newer than the wish to hide
  app->Run(2);
  EXPECT_TRUE(panel.IsActive());
  Raise(ProjectEvents::CloseLoadingPopup());
  app->Run(2);
  EXPECT_FALSE(panel.IsActive());
}

TEST_F(Loading, ProjectFileOfTheDeviceBecomesCurrent) {
  SampleProject project;
  project.Write(OnServer(""));
  Bytes file = Files::Read(OnServer("storage/UserProject/local-user/welcome/welcome.pmok")).Take();
  auto& games = *backend().GameDataModule;
  std::vector<std::string> calls;
  // Caller and subscribers write into one list, so the comparison checks their order as well as
  // what they got.
  auto note = [&](const std::string& who, const PmokLoader::PMOKDataPtr& data) {
    calls.push_back(who + (data ? " project" : " nothing"));
  };
  auto listener = games.OnLoadBuildData.Subscribe([&](const std::string& id, auto data) { note(id, data); });
  // Rows build on each other: "one" becomes current in the first, and the later ones must leave it
  // so. The "_tmp" id loads its project without becoming current, and the failures add an error
  // after both have been told of nothing.
  struct {
    std::string id;
    Bytes file;
    std::vector<std::string> calls;
    std::string currentId;
  } const cases[] = {
      {"one", file, {"caller project", "one project"}, "one"},
      {"two_tmp", file, {"caller project", "two_tmp project"}, "one"},
      {"three", {}, {"caller nothing", "three nothing", "error"}, "one"},
      {"four", ToBytes("no zip"), {"caller nothing", "four nothing", "error"}, "one"},
  };
  for (auto& load : cases) {
    calls.clear();
    // "three" has no bytes and thus no file at all, whereas "four" gets a file that can't be
    // unpacked.
    if (!load.file.empty()) ASSERT_TRUE(Files::Write(*Locations::Instance().ProjectFile(load.id), load.file));
    games.LoadRoomBuildData(
        load.id, {}, [&](auto data) { note("caller", data); }, [&] { calls.push_back("error"); });
    app->Run(0.5);
    EXPECT_EQ(calls, load.calls);
    EXPECT_EQ(games.CurrentRoom()->ID, load.currentId);
    EXPECT_EQ(games.CurrentRoom()->HostID, "local-user");

    // Empty means no answer yet, which a plain bool couldn't tell from a failure.
    std::optional<bool> hasProject;
    backend().GetProjectData(
        load.id, "", false, [&](auto) { hasProject = true; }, [&](auto&) { hasProject = false; });
    ASSERT_TRUE(RunUntil([&] { return hasProject.has_value(); }));
    // Two calls mean that the load succeeded, as a failure adds "error" for a third.
    // GetProjectData must come to the same verdict.
    EXPECT_EQ(*hasProject, load.calls.size() == 2) << load.id;
  }
}

TEST_F(Loading, BundleVersionsAreComparedByKind) {
  const Locations& where = Locations::Instance();
  // The first list has the versions to be had, the second those on the device. The same 3 is
  // written as 3, as 3.0 and as "3" there, and only the whole number matches.
  ASSERT_TRUE(Files::Write(where.BundleVersions(false), R"({"a": 3, "b": 3, "c": 3, "d": 4})"));
  ASSERT_TRUE(Files::Write(where.BundleVersions(true), R"({"a": 3, "b": 3.0, "c": "3", "gone": 1})"));
  BundleVersions versions(where);
  EXPECT_TRUE(versions.IsCurrent("a"));
  EXPECT_FALSE(versions.IsCurrent("b"));
  EXPECT_FALSE(versions.IsCurrent("c"));
  EXPECT_TRUE(versions.IsCurrent("d")) << "nothing is known of the one that is here";
  versions.MarkDownloaded("c");
  versions.Save();
  // Only the marked entry changes, from "3" to 3. The 3.0 keeps its form, "gone" stays although
  // the other list lacks it, and "d" isn't added just because it passed as current.
  EXPECT_EQ(Files::ReadText(where.BundleVersions(true)).ValueOr(""), R"({"a":3,"b":3.0,"c":3,"gone":1})");
}

}  // namespace

}  // namespace Mokura
