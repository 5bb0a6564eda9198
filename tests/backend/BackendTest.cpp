/*
 * Runs the backend against the fixture's local server and looks at what reaches the callbacks, the
 * device's folders and the server's list of requests. A typical test writes files below the
 * server's folder or tells the server how to behave, starts an operation, steps the app until a
 * callback has reported and then compares. The files have to be there before the operation starts.
 * Tests that go through several cases clear the request list or delete files in between, since
 * answers kept on the device would otherwise serve the next case.
 */
#include <chrono>
#include <thread>

#include "BackendFixture.h"
#include "backend/Answer.h"
#include "backend/IFileSharing.h"
#include "backend/Locations.h"
#include "backend/projects/StoredProject.h"
#include "backend/records/ListMarkerData.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/base/LocalTime.h"
#include "engine/images/Picture.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

namespace {

using BackendTest = BackendFixture;

TEST_F(BackendTest, IsMadeOnceWithItsFolders) {
  SceneObject& placed = app->CreateObject("Placed");
  Backend& first = placed.AddComponent<Backend>();
  // The component was placed by hand, so Instance() has to find it rather than make another.
  EXPECT_EQ(&backend(), &first);
  app->CreateObject("Second").AddComponent<Backend>();
  // Two components have been added by now. They are counted after a step of the app, by which time
  // one must be left.
  app->Step(0.1f);
  EXPECT_EQ(app->FindComponents<Backend>().size(), 1);
  EXPECT_EQ(backend().saveDataPath, OnDevice(""));
  for (auto name : {"localFiles", "Image", "UserComponents", "android", "DBrooms", "Creations", "Temp"}) {
    EXPECT_TRUE(Files::Exists(OnDevice(name))) << name;
  }
}

TEST_F(BackendTest, DevelopersAddressReplacesTheConfiguredOne) {
  // Written before the first call of backend() in this test, so the preference is already there
  // when the backend sets up its configuration.
  app->Service<Preferences>().SetText("LocalDjangoAPIEndpoint", "http://mine");
  EXPECT_EQ(backend().Config.mainDjangoAPIAddress, "http://mine");
  EXPECT_EQ(Locations::Instance().Api("/x"), "http://mine/x");
}

TEST_F(BackendTest, WithoutAnOpenProjectThereIsNoneToLoad) {
  int told = 0;
  // The result is kept in a variable so that the subscription lasts until the event comes. An
  // empty id together with a null project is how "nothing to load" is told; listeners have to
  // expect both.
  auto listening = backend().GameDataModule->OnLoadBuildData.Subscribe([&](auto& id, auto project) {
    EXPECT_TRUE(id.empty() && !project);
    ++told;
  });
  backend().GameDataModule->LoadRoomBuildData();
  EXPECT_TRUE(RunUntil([&] { return told > 0; }));
}

// What each kind of request says when it goes wrong.
TEST_F(BackendTest, RequestsReportEveryEnd) {
  ASSERT_TRUE(Files::Write(OnServer("storage/text"), "some text"));
  ASSERT_TRUE(Files::Write(OnServer("storage/picture"), EncodePng(Picture(2, 1, Color::White))));
  // The space and the percent sign have to be escaped in an address: "a%20b%25.txt" below leads to
  // this file only if it is decoded exactly once.
  ASSERT_TRUE(Files::Write(OnDevice("a b%.txt"), "local"));
  server.Tell("/storage/slow", {.isSilent = true});
  server.Tell("/storage/half", {.isHalf = true});
  ASSERT_TRUE(Files::Write(OnServer("storage/half"), "some text"));

  Backend& requests = backend();
  using Start = std::function<Routine(HttpRequest uri, Outcome & end)>;
  // The fifth argument hears of a time-out. Here it is the same callback as for errors, so the
  // count of calls would show a request that reports both.
  const Start plain = [&](HttpRequest uri, Outcome& end) {
    return requests.GetRequest(uri, end.Finished(), end.Failed(), 1, end.Failed());
  };
  // With no callback for the time-out, a silent server must still lead to a report, which then
  // comes through the error callback.
  const Start withoutTimeOut = [&](HttpRequest uri, Outcome& end) {
    return requests.GetRequest(uri, end.Finished(), end.Failed(), 1);
  };
  const Start texture = [&](HttpRequest uri, Outcome& end) {
    return requests.GetTextureRequest(uri, end.Finished(), end.Failed());
  };
  const Start asset = [&](HttpRequest uri, Outcome& end) {
    return requests.DownloadAssetRequest(uri, end.Finished(), end.Failed(), OnDevice("Temp/asset"));
  };
  // Rows run one after the other and the order of the last two matters: both write to Temp/asset,
  // first a transfer that breaks off, then a whole one. The same device address stands in two
  // rows: wrapped in FromApp it is read, as a bare text it is refused.
  struct {
    Start start;
    HttpRequest uri;
    std::string end;  // how the report begins
  } const cases[] = {
      {plain, server.At("/storage/text"), "finished"},
      {plain, server.At("/storage/none"), "HTTP Error: "},
      {plain, server.At("/storage/slow"), "Error: Request timed out!"},
      {withoutTimeOut, server.At("/storage/slow"), "Error: "},
      {plain, FromApp(requests.getSaveDataPath + "a%20b%25.txt"), "finished"},
      {plain, FromApp(FileAddress(OnDevice("none"))), "HTTP Error: "},
      {plain, requests.getSaveDataPath + "a%20b%25.txt", "Error: "},  // for a project
      {texture, server.At("/storage/picture"), "finished"},
      {texture, server.At("/storage/text"), "Error: "},
      {asset, server.At("/storage/half"), "ConnectionError"},
      {asset, server.At("/storage/text"), "finished"},
  };
  for (auto& request : cases) {
    Outcome end;
    requests.StartRoutine(request.start(request.uri, end));
    EXPECT_TRUE(RunUntil([&] { return end.calls > 0; })) << request.uri.address;
    EXPECT_TRUE(end.text.starts_with(request.end)) << request.uri.address << ": " << end.text;
    // The wait ends at the first report, so this catches an operation that reports success and
    // failure in the same step.
    EXPECT_EQ(end.calls, 1);
  }
  // Had the broken transfer's beginning stayed in the file and the next one been appended, there
  // would be more than "some text" here.
  EXPECT_EQ(Files::ReadText(OnDevice("Temp/asset")).ValueOr(""), "some text");
}

TEST_F(BackendTest, StorageAddressesAreFetchedEveryThreeHours) {
  // The first entry carries the address. The empty path and the bare number after it must neither
  // replace that address nor make the whole answer unreadable.
  const std::string answer =
      R"([{"value": {"StoragePath": "http://new"}}, {"value": {"StoragePath": ""}}, 3])";
  // A fetch noted just now is not repeated; one from 2020 is, and so is one whose time can't be
  // read. In the last row the server is asked but sends no list, so the old address stays.
  struct {
    std::string lastFetch, answer, address;
    bool isFetched;
  } const cases[] = {{LocalTimeText(), answer, "http://old/", false},
                     {"2020-01-01 00:00:00", answer, "http://new/", true},
                     {"yesterday", answer, "http://new/", true},
                     {"2020-01-01 00:00:00", "<html>", "http://old/", true}};
  auto& preferences = app->Service<Preferences>();
  for (auto& start : cases) {
    preferences.SetText("LastSyncRemoteData", start.lastFetch);
    preferences.SetText("dynamicStorageServerPath", "http://old/");
    ASSERT_TRUE(Files::Write(OnServer("api/settings/list-app.json"), start.answer));
    server.ForgetRequests();
    Outcome end;
    backend().StartRoutine(backend().GetRemoteConfigData(end.Finished()));
    EXPECT_TRUE(RunUntil([&] { return end.calls == 1; }));
    EXPECT_EQ(GameStatic::dynamicStorageServerPath, start.address) << start.lastFetch << start.answer;
    EXPECT_EQ(!server.Requests().empty(), start.isFetched);
    // The time is noted only together with a new address. After the unreadable answer it stays at
    // 2020, so the next run of the app asks again instead of waiting three hours.
    bool isNoted = preferences.GetText("LastSyncRemoteData") != start.lastFetch;
    EXPECT_EQ(isNoted, start.address == "http://new/");

    backend().StartRoutine(backend().GetRemoteConfigData(end.Finished()));
    // Checked without stepping the app: a repeated call has to report before StartRoutine returns.
    EXPECT_EQ(end.calls, 2) << "once for a run of the app";
    // The next row needs a backend that hasn't fetched yet. The step lets the destruction take
    // effect before backend() is called again.
    Destroy(backend().Owner());
    app->Step(0.1f);
  }
}

TEST_F(BackendTest, ServerRecordFillsItsGaps) {
  // The name looks like the text of an error but belongs to a real record, so a reply can't be
  // judged by its name. The empty ID is filled from the id asked for, and viewer_config arrives as
  // an object but is kept as JSON text.
  ASSERT_TRUE(Files::Write(OnServer("api/v2/creations/p.json"),
                           R"({"Name": "details not found", "ID": "", "viewer_config": {"hide": true}})"));
  Answer<RoomDBPtr> record;
  backend().GetOnlineDBrooms("p", false, record.OnFinished(), record.OnError());
  ASSERT_TRUE(RunUntil(record.Wait().condition));
  ASSERT_TRUE(*record);
  RoomDB& room = ***record;
  EXPECT_EQ(room.ID, "p");
  EXPECT_EQ(room.BuildMode, "2");
  EXPECT_EQ(room.ViewerConfig, R"({"hide":true})");
  EXPECT_TRUE(room.Sync);
  // The second argument was false, so the record is handed over without being stored. The calls
  // below pass true and find their result in this file.
  EXPECT_FALSE(Files::Exists(OnDevice("DBrooms/p.mokura")));

  // What a reply doesn't say stays as the device knows it; another server's words are no record.
  room.HostID = "ann";
  ASSERT_TRUE(Files::Write(OnDevice("DBrooms/p.mokura"), ToJson(room)));
  struct {
    std::string reply, name;
  } const replies[] = {{R"({"detail": "Not found."})", "details not found"}, {R"({"Name": "Zoo"})", "Zoo"}};
  // The first reply has no field of a record, so the stored name stays. The second one names only
  // "Zoo": the name changes, while HostID "ann" is kept from the device. Either callback ends the
  // wait, as the stored file is what counts.
  for (auto& [reply, name] : replies) {
    ASSERT_TRUE(Files::Write(OnServer("api/v2/creations/p.json"), reply));
    Outcome end;
    backend().GetOnlineDBrooms("p", true, end.Finished(), end.Failed());
    ASSERT_TRUE(RunUntil([&] { return end.calls > 0; }));
    auto kept = FromJson<RoomDB>(Files::ReadText(OnDevice("DBrooms/p.mokura")).Take()).Take();
    EXPECT_EQ(kept.Name, name);
    EXPECT_EQ(kept.HostID, "ann");
  }
}

// Goes through one move step by step: refused without a project file, harmless onto its own id,
// refused where another project lies, and done at last. Version 1 writes the new id and the owner
// into the file and removes the old record; version 0 leaves the file's id at "old" and keeps the
// old record.
TEST_F(BackendTest, ProjectMovesToItsNewId) {
  SampleProject project;
  project.id = "old";
  project.Write(OnServer(""));
  for (int version : {1, 0}) {
    SCOPED_TRACE(version);
    backend();
    RoomDB room("old");
    room.HostID = "local-user";
    ASSERT_TRUE(Files::Write(OnDevice("DBrooms/old.mokura"), ToJson(room)));
    ASSERT_TRUE(Files::Write(OnDevice("Creations/old/images/a.mokura"), "picture"));
    ASSERT_TRUE(Files::Write(OnDevice("Creations/old/old.jpg"), "its last view"));

    Outcome end;
    backend().UpdateProjectID("old", "new", 1, end.Finished(), end.Failed());
    EXPECT_NE(end.text, "finished") << "there is no project file yet";
    EXPECT_FALSE(Files::Exists(OnDevice("DBrooms/new.mokura")));
    EXPECT_TRUE(Files::Exists(OnDevice("Creations/old/images/a.mokura")));

    project.data.metadata->hostId = "";  // files of new projects don't say whose they are
    ASSERT_TRUE(PmokLoader::CreatePmok(1, project.data, OnDevice("Creations/old/old.pmok")));
    // Source and target are the same here. A move that cleared the target first or deleted the
    // source afterwards would lose the project.
    backend().UpdateProjectID("old", "old", version, end.Finished(), end.Failed());
    EXPECT_TRUE(Files::Exists(OnDevice("Creations/old/old.pmok")));
    const std::string record = OnDevice("DBrooms/new.mokura"), file = OnDevice("Creations/new/new.pmok");
    for (auto& part : {record, file}) ASSERT_TRUE(Files::Write(part, "another project"));
    // The text is compared without stepping the app, so UpdateProjectID has to report before it
    // returns.
    backend().UpdateProjectID("old", "new", version, end.Finished(), end.Failed());
    EXPECT_EQ(end.text, "The project can't be stored. Another project has its place already.");
    for (auto& part : {record, file}) EXPECT_EQ(*Files::ReadText(part), "another project");
    // Record and file together make a project that blocks the place; one of them alone doesn't.
    // Version 0 leaves the record "another project" behind and version 1 the file, and in both
    // cases the move replaces it.
    ASSERT_TRUE(Files::Delete(version == 0 ? file : record));  // a part is left over from a move that ended
    backend().UpdateProjectID("old", "new", version, end.Finished(), end.Failed());
    EXPECT_EQ(end.text, "finished");
    EXPECT_EQ(backend().GameDataModule->CurrentRoom()->ID, "new");
    EXPECT_TRUE(Files::Exists(OnDevice("Creations/new/images/a.mokura")));
    EXPECT_TRUE(Files::Exists(OnDevice("Creations/new/new.jpg")));
    EXPECT_FALSE(Files::Exists(OnDevice("Creations/old/old.pmok")));
    EXPECT_EQ(Files::Exists(OnDevice("DBrooms/old.mokura")), version == 0);
    auto moved = PmokLoader::Read(Files::Read(OnDevice("Creations/new/new.pmok")).Take());
    ASSERT_TRUE(moved);
    EXPECT_EQ((*moved)->metadata->projectId, version == 0 ? "old" : "new");
    if (version > 0)
      EXPECT_EQ((*moved)->metadata->hostId, "local-user") << "its pictures are found by their owner";
    // The second pass uses the same ids, and what the first one moved to "new" would stand in its
    // way.
    for (auto part : {"Creations/new", "DBrooms/new.mokura", "Creations/old"})
      ASSERT_TRUE(Files::Delete(OnDevice(part)));
  }
}

TEST_F(BackendTest, AnotherWindowThatHangsHoldsUpNobodyForLong) {
  RoomDB room("p");
  ASSERT_TRUE(StoredProject("p").WriteRecord(room));
  // Plays the other window by holding the lock on the save folder. It is optional so that the test
  // can let go of it at a chosen moment.
  auto held = std::make_optional(FolderLock::Take(Locations::Instance().SaveData()));
  EXPECT_TRUE(StoredProject("p").Rename("")) << "that is its name";
  // Called directly, the rename comes back with HeldByOther although the lock is never released
  // meanwhile. Through the backend the same rename waits without blocking the app.
  auto refused = StoredProject("p").Rename("New");
  ASSERT_TRUE(refused.Is(Cause::HeldByOther));
  EXPECT_EQ(ExplainUnwritten("No.", refused.AsFailure()), "No. " + refused.Error());

  Outcome end;
  backend().UpdateLocalProjectName("p", "New", end.Finished(), end.Failed());
  app->Run(0.1);
  EXPECT_EQ(end.calls, 0) << "it waits in the background";
  std::string told;
  auto rename = [&](const char* name, std::function<void()> next = {}) {
    auto tell = [&told, name, next] {
      told += name;
      if (next) next();
    };
    backend().UpdateLocalProjectName("p", name, tell, {});
  };
  // The answer to "a" asks for "d" while "b" and "c" are already waiting. "abcd" therefore shows
  // that renames run in the order of their requests and that a callback may add another one.
  rename("a", [&] { rename("d"); });
  for (const char* name : {"b", "c"}) rename(name);
  held.reset();
  EXPECT_TRUE(RunUntil([&] { return told == "abcd"; })) << told;
  EXPECT_EQ(end.text, "finished");
  EXPECT_EQ((*StoredProject("p").Record())->Name, "d");

  // Copied while the app exists, because the stored record is read after the app is gone.
  const Locations where = Locations::Instance();
  held.emplace(FolderLock::Take(where.SaveData()));
  for (const char* name : {"e", "f"}) backend().UpdateLocalProjectName("p", name, {}, {});
  app->Run(0.1);
  // Ending the app waits for the two renames, and they wait for the lock that this test holds.
  // Another thread has to release it, or app.reset() below would wait for something that only
  // comes after it.
  std::thread other([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    held.reset();
  });
  app.reset();
  other.join();
  EXPECT_EQ((*StoredProject("p", where).Record())->Name, "f") << "the app's end waits for both";
}

TEST_F(BackendTest, ClassicProjectsComeFromThreeSources) {
  const std::string scene = R"({"FileVersion": 0, "skyDome": true})";
  // In each row at most one place has a reply, so the search must go on past places without the
  // project. The third reply is valid JSON and still no project, so it counts as not found.
  struct {
    std::string place, reply, end;
  } const cases[] = {{"storage/BuildData/c.json", scene, "finished"},
                     {"api/build-data/c.json", scene, "finished"},
                     {"api/build-data/c.json", R"({"details": "not found"})", "Project file not found"},
                     {"", "", "Project file not found"}};
  for (auto& source : cases) {
    if (!source.place.empty()) ASSERT_TRUE(Files::Write(OnServer(source.place), source.reply));
    Outcome end;
    backend().StartRoutine(backend().GetClassicProjectData("c", "u", end.Finished(), end.Failed()));
    ASSERT_TRUE(RunUntil([&] { return end.calls > 0; }));
    EXPECT_EQ(end.text, source.end);
    // What was found is kept as a project file on the device; a refused reply must leave none,
    // since it would pass for the project later.
    EXPECT_EQ(Files::Exists(OnDevice("Creations/c/c.pmok")), end.text == "finished");
    ASSERT_TRUE(Files::Delete(OnDevice("Creations/c")));
    if (!source.place.empty()) ASSERT_TRUE(Files::Delete(OnServer(source.place)));
  }
}

TEST_F(BackendTest, MarkerColumnsKeepTogether) {
  ASSERT_TRUE(
      Files::Write(OnServer("api/marker/marker-bundle/zoo.json"),
                   R"({"12": {"path": "a", "fixed_layout": "True"}, "7": {"title": "fixed_layout"}})"));
  Answer<std::string> list;
  backend().GetMarkerData("zoo", list.OnFinished(), list.OnError());
  ASSERT_TRUE(RunUntil(list.Wait().condition));
  auto markers = FromJson<ListMarkerData>(**list).Take();
  EXPECT_EQ(markers.marker_id, (std::vector<std::string>{"12", "7"}));
  EXPECT_EQ(markers.path, (std::vector<std::string>{"a", ""}));
  EXPECT_EQ(markers.title, (std::vector<std::string>{"", "fixed_layout"}));
  EXPECT_EQ(markers.fixed_layout, (std::vector<bool>{true, false}));
  EXPECT_EQ(markers.multi_marker, (std::vector<bool>{false, false}));
}

TEST_F(BackendTest, WhatIsNoListOfMarkersTakesThePlaceOfNone) {
  for (const char* bundle : {"zoo", "MokuraMarker"}) {
    for (const char* reply : {"<html>Log in first</html>", R"({"detail": "Not found."})"}) {
      // Status 200 makes these replies look like successes, so only their content can give them
      // away. Both addresses answer alike, so it doesn't matter which one a bundle is fetched
      // from.
      for (auto path : {"/api/marker/marker-bundle/zoo", "/api/marker/default/marker/data/"})
        server.Tell(path, {.status = 200, .body = reply});
      Answer<std::string> list;
      backend().GetMarkerData(bundle, list.OnFinished(), list.OnError());
      ASSERT_TRUE(RunUntil(list.Wait().condition));
      EXPECT_FALSE(*list) << bundle << " " << reply;
      EXPECT_FALSE(Files::Exists(*Locations::Instance().MarkerList(bundle)));
    }
  }
}

TEST_F(BackendTest, TexturesComeFromLibraryThenStorageThenCache) {
  const std::string id = "1_u7_1_mokf-chair";
  // The folder "u7" is the second part of the id, and the file's name joins the texture's name and
  // its size, 512.
  ASSERT_TRUE(Files::Write(OnServer("storage/UserComponents/u7/" + id + "/my wood-512.png"),
                           EncodePng(Picture(4, 2))));
  // In the first round two requests are made, and the storage has the file. In the second none is
  // allowed: the copy on the device, which ends in .mokura instead of .png, has to serve.
  for (int requests : {2, 0}) {
    server.ForgetRequests();
    int width = 0;
    auto take = [&](TexturePtr texture) { width = texture->Width(); };
    backend().StartRoutine(
        backend().RequestTextureBaseOnQuality("my wood", id, 512, 70, take, {}, false, false));
    EXPECT_TRUE(RunUntil([&] { return width > 0; }));
    EXPECT_EQ(width, 4);
    EXPECT_EQ(server.Requests().size(), requests);
  }
  EXPECT_TRUE(Files::Exists(OnDevice("UserComponents/u7/" + id + "/my wood-512.mokura")));
}

TEST_F(BackendTest, SharedFilesNeverReplaceTheAppsOwn) {
  struct Sharing : IFileSharing {
    void Share(const std::string& path, const std::string&) override { shared.push_back(path); }
    std::vector<std::string> shared;
  } sharing;
  app->Bindings().Bind<IFileSharing>().ToInstance(sharing);
  // What the home held before the downloads. New paths are compared with this list at the end and
  // have to lie below Shared.
  auto before = Files::ListBelow(folder.Path() + "/home");
  for (auto name : {"poster 1.png", "device-id", "preferences.json", "AssetData"}) {
    ASSERT_TRUE(Files::Write(OnServer(std::string("storage/") + name), "data"));
  }
  // The first three names are those of the app's own files and its folder, and ".." names no file
  // at all. The slash in the last address belongs to the query, so the file's name has to be
  // "poster 1.png" and not "b".
  for (auto address : {"/storage/device-id", "/storage/preferences.json", "/storage/AssetData", "/storage/..",
                       "/storage/poster%201.png?key=a/b"}) {
    backend().DownloadAndShare(server.At(address));
  }
  backend().DownloadAndShare(FileAddress(OnServer("storage/poster 1.png")));
  EXPECT_TRUE(RunUntil([&] { return sharing.shared.size() == 4; }));
  for (const std::string& path : Files::ListBelow(folder.Path() + "/home")) {
    bool isOwn = std::find(before.begin(), before.end(), path) != before.end();
    EXPECT_TRUE(isOwn || path.starts_with(folder.Path() + "/home/Shared/")) << path;
  }
}

TEST_F(BackendTest, ShortLinksAreRememberedOnTheDevice) {
  backend().MokuraAPI->SetToken("Bearer x");
  Answer<std::string> hash;
  backend().MokuraAPI->GetShortenLink("my project", hash.OnFinished(), hash.OnError());
  ASSERT_TRUE(RunUntil(hash.Wait().condition));
  ASSERT_TRUE(*hash);
  // The first round asks the server once, the second not at all. The link's host "short" is never
  // contacted: its last part, the hash, is looked up on the fixture's server.
  for (int requests : {1, 0}) {
    server.ForgetRequests();
    Answer<std::string> address;
    backend().MokuraAPI->GetProjectURL("http://short/links/" + **hash, address.OnFinished(),
                                       address.OnError());
    ASSERT_TRUE(RunUntil(address.Wait().condition));
    EXPECT_EQ(**address, server.At("/Viewer/my%20project?action=scan"));
    EXPECT_EQ(server.Requests().size(), requests);
  }
  // An unknown hash, an empty one and a path upwards have to end in the error callback, or the
  // wait would run out.
  for (auto link : {"http://short/unknown", "http://short/", ".."}) {
    Answer<std::string> address;
    backend().MokuraAPI->GetProjectURL(link, address.OnFinished(), address.OnError());
    ASSERT_TRUE(RunUntil(address.Wait().condition));
    EXPECT_FALSE(*address) << link;
  }
}

TEST_F(BackendTest, FindsUsers) {
  ASSERT_TRUE(Files::Write(OnServer("api/user-profile/u7.json"), R"({"AuthID": "u7", "Name": "Ann & Co"})"));
  std::vector<UserProfileResults> found;
  Outcome end;
  // Outcome's own callback drops its arguments, so this one copies the users first and then
  // reports.
  auto take = [&](const auto& users) {
    found = users;
    end.Take("finished");
  };
  // Unescaped, the "&" would end the search text within the address.
  backend().MokuraAPI->SearchUser("Ann &", take, end.Failed());
  ASSERT_TRUE(RunUntil([&] { return end.calls > 0; }));
  ASSERT_EQ(found.size(), 1);
  EXPECT_EQ(found[0].results.AuthID, "u7");
}

}  // namespace

}  // namespace Mokura
