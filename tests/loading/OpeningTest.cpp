// A project's way from its id to the event that opens it, through the real pipeline and real requests.
#include "backend/BackendFixture.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "engine/ui/Widgets.h"
#include "loading/ProjectDownloader.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

// The u7 is also the folder below UserComponents that holds the package, on the server and on the
// device alike.
constexpr const char* userPackage = "1_u7_1_mokf-my_chair.mok";
constexpr const char* projectFile = "Creations/welcome/welcome.pmok";

// Puts a project with one user package and one video on the server and gives the downloader its
// panels. Tests break the server's answers or the device's files and then call Open, which turns
// either outcome into one string.
class Opening : public BackendFixture {
 public:
  Opening() {
    project.Place(userPackage);
    project.Scene().videoData.emplace_back()->videoURL = server.At("/storage/Video/clip.mp4");
    // Writing stores the project as it is now, so a test that changes it later has to write it
    // again.
    project.Write(OnServer(""));
    Put("storage/UserComponents/u7/1_u7_1_mokf-my_chair.mok", "PK package");
    Put("storage/Video/clip.mp4", "video");
    Put("storage/Video/clip.jpg", "picture");

    SceneObject& screen = app->CreateObject("Loading");
    downloader = &screen.AddComponent<ProjectDownloader>();
    downloader->connectionErrorPanel = app->CreateObject("Error");
    downloader->panelLoader = app->CreateObject("Downloads");
  }

  void Put(const std::string& name, std::string_view content) {
    ASSERT_TRUE(Files::Write(OnServer(name), content));
  }

  // "opened <id>", or what a popup says.
  std::string Open(const std::string& id) {
    // The result is filled by the event or read from the popup, whichever ends the wait. If
    // neither comes in time, it stays empty and matches no expected text.
    std::string end;
    auto opened = Listen<ProjectEvents::OpenProject>(
        [&](const ProjectEvents::OpenProject& e) { end = "opened " + e.projectID; });
    auto& popups = WidgetProxy::Root();
    auto isPopupShown = [&] { return popups.popupMessage && popups.popupMessage->Owner().IsActive(); };
    // The popup of an earlier attempt has to be gone first, or the wait below would end at once
    // with its old message.
    popups.HidePopup();
    RunUntil([&] { return !isPopupShown(); });
    downloader->LoadProject(id);
    RunUntil([&] { return !end.empty() || isPopupShown(); });
    // A popup wins over the event, so a project that opens along with an error message doesn't
    // count as opened.
    if (isPopupShown()) end = popups.popupMessage->Owner().GetComponentInChildren<Label>()->text;
    return end;
  }

  SampleProject project;
  ProjectDownloader* downloader;
};

// The second line is the zip reader's own reason, appended to the message for the user.
constexpr const char* unreadable =
    "This project can't be opened. Its file is damaged.\nCannot read that as a ZipFile";
constexpr const char* missing = "Project failed to open or project does not exists";

TEST_F(Opening, OnlineThenFromTheDevice) {
  // What follows the question mark is cut off, so the id is "welcome" in the event and in the
  // stored files.
  EXPECT_EQ(Open("welcome?action=scan"), "opened welcome");
  for (auto name : {projectFile, "DBrooms/welcome.mokura", "UserComponents/u7/1_u7_1_mokf-my_chair.mok"}) {
    EXPECT_TRUE(Files::Exists(OnDevice(name))) << name;
  }
  // The project names only the clip, but the picture beside it is fetched too.
  for (auto address : {"/storage/Video/clip.mp4", "/storage/Video/clip.jpg"}) {
    EXPECT_TRUE(Files::Exists(*Locations::Instance().Video(server.At(address)))) << address;
  }

  server.ForgetRequests();
  downloader->initialProgress = app->CreateObject("Start");
  EXPECT_EQ(Open("welcome"), "opened welcome");
  EXPECT_TRUE(downloader->initialProgress->IsActive()) << "something is said until the next screen";
  EXPECT_EQ(server.Requests().size(), 2) << "the record and the project file, nothing that is here already";

  server.Tell("/api/v2/creations/welcome", {.status = 500});
  server.ForgetRequests();
  EXPECT_EQ(Open("welcome"), "opened welcome");
  // Once the record fails, the app turns to the device and doesn't even ask for the project file.
  EXPECT_EQ(server.Requests().size(), 1);
}

TEST_F(Opening, AMessageGoesWithTheNextAttemptAndWithItsScreen) {
  auto isShown = [] { return WidgetProxy::Root().popupMessage->IsShown(); };
  EXPECT_EQ(Open("unknown"), missing);
  EXPECT_TRUE(isShown());
  downloader->LoadProject("welcome");
  // Checked without a step in between: the new attempt takes the message away itself.
  EXPECT_FALSE(isShown());
  EXPECT_EQ(Open("unknown"), missing);
  // Here the message has to go because the downloader's screen does, and the step lets the
  // destruction take effect.
  Destroy(downloader->Owner());
  app->Step(0.1f);
  EXPECT_FALSE(isShown());
}

// Each row breaks one answer. A good file on the device survives it; `fresh` is what happens without one.
TEST_F(Opening, ServerFailsAtEachStep) {
  // The rows cover errors, answers cut in half and answers of status 200 with the wrong content. A
  // failed package or video doesn't stop the project from opening, with or without a stored copy.
  const std::string record = "/api/v2/creations/welcome",
                    mainFile = "/storage/UserProject/local-user/welcome/welcome.pmok",
                    package = "/storage/UserComponents/u7/1_u7_1_mokf-my_chair.mok",
                    video = "/storage/Video/clip.mp4";
  struct {
    std::string path;
    LocalService::Behaviour behaviour;
    std::string cached, fresh;
  } const cases[] = {
      {record, {.status = 500}, "opened welcome", missing},
      {record, {.isHalf = true}, "opened welcome", missing},
      {record, {.status = 200, .body = "<html>"}, "opened welcome", missing},
      {record, {.status = 200, .body = R"({"details": "not found"})"}, "opened welcome", missing},
      {record, {.status = 200, .body = R"({"detail": "Not found."})"}, "opened welcome", missing},
      {mainFile, {.status = 500}, "opened welcome", missing},
      {mainFile, {.isHalf = true}, "opened welcome", missing},
      {mainFile, {.status = 200, .body = "<html>Log in first</html>"}, "opened welcome", unreadable},
      {package, {.status = 500}, "opened welcome", "opened welcome"},
      {video, {.isHalf = true}, "opened welcome", "opened welcome"},
  };
  ASSERT_EQ(Open("welcome"), "opened welcome");
  // Kept as the yardstick: a bad answer must not replace these bytes.
  Bytes good = Files::Read(OnDevice(projectFile)).Take();
  for (auto& step : cases) {
    SCOPED_TRACE(step.path + " " + std::to_string(step.behaviour.status) + step.behaviour.body);
    // The round before deleted this file, so each one starts by putting it back.
    ASSERT_TRUE(Files::Write(OnDevice(projectFile), good));
    // Package and videos are deleted so that they are requested again. If they were still here,
    // the rows that break them would test nothing.
    ASSERT_TRUE(Files::Delete(OnDevice("UserComponents")));
    ASSERT_TRUE(Files::Delete(OnDevice("android/videos")));
    server.Tell(step.path, step.behaviour);
    EXPECT_EQ(Open("welcome"), step.cached);
    EXPECT_EQ(Files::Read(OnDevice(projectFile)).Take(), good);

    // Takes away the file to fall back on, while the server still gives the broken answer.
    ASSERT_TRUE(Files::Delete(OnDevice("Creations/welcome")));
    EXPECT_EQ(Open("welcome"), step.fresh);
    // Clears the broken answer, so that the next row has just its own.
    server.BehaveWell();
  }
  ASSERT_TRUE(Files::Delete(OnDevice("Creations/welcome")));
  // A plain file where the project's folder should be makes storing fail although the download
  // succeeds.
  ASSERT_TRUE(Files::Write(OnDevice("Creations/welcome"), std::string_view("in the way")));
  EXPECT_EQ(Open("welcome"), "The project can't be stored on this device. Is there room on the disk?");
}

// Servers that accept requests and never answer.
TEST_F(Opening, SilentServersHoldUpLittleAndAreAskedOnce) {
  const std::string mainFile = "/storage/UserProject/local-user/welcome/welcome.pmok",
                    package = "/storage/UserComponents/u7/1_u7_1_mokf-my_chair.mok";
  // Fills the device, which the rows with "all" rely on.
  ASSERT_EQ(Open("welcome"), "opened welcome");
  auto& patience = app->Service<Patience>();
  // Half a second of patience keeps the waiting short in each row.
  patience.seconds = patience.shortSeconds = patience.pauseSeconds = 0.5;
  // Both storage addresses now lead to this server, so the requests to the second place are
  // counted as well.
  GameStatic::storageServerPathDigitalOcean = GameStatic::dynamicStorageServerPath;
  // What is deleted stays deleted, so the rows go from a full device to an empty one and can't be
  // reordered. The counts add up in order: the record is 1, the project file 2, the package 3.
  struct {
    std::string silent, onDevice, end;
    int requests;
    bool isHalf = false;
  } const cases[] = {{"/api/v2/creations/welcome", "all", "opened welcome", 1},
                     {mainFile, "all", "opened welcome", 2},
                     {mainFile, "all", "opened welcome", 2, true},
                     {package, "the project", "opened welcome", 3},
                     {mainFile, "nothing", missing, 4}};  // the last two: where classic projects are
  for (auto& step : cases) {
    SCOPED_TRACE(step.silent + " with " + step.onDevice);
    if (step.onDevice != "all") ASSERT_TRUE(Files::Delete(OnDevice("UserComponents")));
    if (step.onDevice == "nothing") ASSERT_TRUE(Files::Delete(OnDevice("Creations")));
    server.BehaveWell();
    server.Tell(step.silent, {.isHalf = step.isHalf, .isSilent = true});
    server.ForgetRequests();
    EXPECT_EQ(Open("welcome"), step.end);
    EXPECT_EQ(server.Requests().size(), step.requests);
  }
}

TEST_F(Opening, TheRecordThatIsReadBecomesCurrent) {
  const std::string record = "/api/v2/creations/welcome";
  auto& games = *backend().GameDataModule;
  auto other = std::make_shared<RoomDB>("other");
  // If a field of the project that was current before leaked into the new record, this text would
  // show up in the checks.
  other->Name = other->HostID = "of another project";
  struct {
    int status;
    std::string name;
  } const cases[] = {{500, ""}, {0, "Welcome"}, {500, "Welcome"}};  // new, the server's, the device's
  // The order matters: the first row finds nothing on the device, the second stores the server's
  // record there, and the third can then read it back despite the error.
  for (auto& step : cases) {
    games.SetCurrentRoom(other);
    server.Tell(record, {.status = step.status});
    // The outcome is ignored, since the first row can't open anything. It is the current record
    // that counts.
    Open("welcome");
    EXPECT_EQ(games.CurrentRoom()->ID, "welcome");
    EXPECT_EQ(games.CurrentRoom()->Name, step.name);
    EXPECT_EQ(games.CurrentRoom()->HostID, step.name.empty() ? "" : "local-user");
  }
}

TEST_F(Opening, WhatWasChangedHereStays) {
  ASSERT_EQ(Open("welcome"), "opened welcome");
  RoomDB record = FromJson<RoomDB>(Files::ReadText(OnDevice("DBrooms/welcome.mokura")).Take()).Take();
  record.Name = "Mine";
  // Sync is cleared along with the new name. It marks the record as changed here, and that is what
  // keeps the server's copies from replacing it.
  record.Sync = false;
  ASSERT_TRUE(Files::Write(OnDevice("DBrooms/welcome.mokura"), ToJson(record)));
  // Makes the server's file differ from the device's, so that an overwritten one would be noticed.
  project.Scene().worldTextData.front()->text = "Theirs";
  project.Write(OnServer(""));
  Bytes mine = Files::Read(OnDevice(projectFile)).Take();
  EXPECT_EQ(Open("welcome"), "opened welcome");
  EXPECT_EQ(Files::Read(OnDevice(projectFile)).Take(), mine);
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->Name, "Mine");
}

TEST_F(Opening, AnIdFromBeforeThePublishingLeadsToTheProject) {
  ASSERT_EQ(Open("welcome"), "opened welcome");
  RoomDB record = **StoredProject("welcome").Record();
  record.Sync = false;
  ASSERT_TRUE(StoredProject("welcome").WriteRecord(record));
  // The project's files now lie under the new id, and the old one must lead there.
  ASSERT_TRUE(StoredProject("welcome").MoveTo("published"));
  server.ForgetRequests();
  EXPECT_EQ(Open("welcome"), "opened published");
  EXPECT_EQ(backend().GameDataModule->CurrentRoom()->ID, "published");
  // The old id is resolved on the device alone.
  EXPECT_TRUE(server.Requests().empty());
  EXPECT_FALSE(Files::Exists(OnDevice(projectFile))) << "it stays one project";
}

// Ids come from web pages and QR codes, names from other people's projects.
TEST_F(Opening, HostileNamesLeadNowhere) {
  // The backend is brought up before the listing, so that files it makes at the start don't count
  // as changes.
  backend();
  // Lies outside the app's own folder and ends like a project file, so a path that climbs out with
  // "../" could hit it.
  std::string outside = folder.Path() + "/home/victim.pmok";
  ASSERT_TRUE(Files::Write(outside, "mine"));
  auto before = Files::ListBelow(folder.Path() + "/home");
  server.ForgetRequests();
  for (std::string id : {"../../victim", "a/b", "..", "", "a\\b", "a\nb"}) {
    // The same ids go through opening, deleting and renaming, since each of these turns an id into
    // a path.
    EXPECT_EQ(Open(id), missing) << id;
    backend().DeleteLocalProject(id);
    backend().UpdateProjectID("welcome", id, 1, {}, {});
  }
  EXPECT_TRUE(server.Requests().empty());
  // The whole folder is compared, so a file that was added is noticed just like one that is
  // missing.
  EXPECT_EQ(Files::ListBelow(folder.Path() + "/home"), before);

  for (std::string name :
       {"1_.._1_mokf-x_y", "1_u_1_mokf-/../../../../x_y", "1_u/../.._1_mokf-x_y", "9_.._1_x_y"}) {
    // Such packages are left out, but the project that lists them still opens.
    project.data.objectList->objects.push_back(name);
  }
  project.Scene().videoData.emplace_back()->videoURL = server.At("/storage/Video/.mp4\\..");
  // This video points to a file on the device itself, which must be neither copied nor changed.
  project.Scene().videoData.emplace_back()->videoURL = "file://" + outside + "?.mp4";
  project.Write(OnServer(""));
  EXPECT_EQ(Open("welcome"), "opened welcome");
  for (const std::string& path : Files::ListBelow(folder.Path() + "/home")) {
    // New files may only appear below the app's own folder. Even there no x_y.mok may turn up, as
    // all the names above end in x_y.
    bool isKnown = std::find(before.begin(), before.end(), path) != before.end();
    EXPECT_TRUE(isKnown || path.starts_with(OnDevice(""))) << path;
    EXPECT_FALSE(path.ends_with("x_y.mok")) << path;
  }
  EXPECT_EQ(Files::ReadText(outside).Take(), "mine");
}

// Files that were not made readable yet: one question to the cloud functions, then one more try.
TEST_F(Opening, AsksForAccessOnce) {
  // The first storage address leads to nothing, so the project file has to come from the second
  // one, where access can be refused.
  GameStatic::dynamicStorageServerPath = server.At("/nowhere/");
  GameStatic::storageServerPathDigitalOcean = server.At("/storage/");
  // With times at -1 the refusal goes on, with 1 only the first request is refused and the second
  // try gets the file. The first row refuses with status 200, so there the body alone gives it
  // away.
  struct {
    int status, times;
    std::string end;
  } const cases[] = {{200, -1, missing}, {403, -1, missing}, {403, 1, "opened welcome"}};
  for (auto& denial : cases) {
    server.ForgetRequests();
    server.Tell("/storage/UserProject/local-user/welcome/welcome.pmok",
                {.status = denial.status, .body = "<Code>AccessDenied</Code>", .times = denial.times});
    EXPECT_EQ(Open("welcome"), denial.end);
    auto requests = server.Requests();
    // One question is asked whether or not it helped, so a lasting refusal can't lead to a loop.
    EXPECT_EQ(std::count(requests.begin(), requests.end(), "POST /app/v2/download"), 1);
  }
}

TEST_F(Opening, WhatCannotBeEditedIsOfferedForViewing) {
  SceneObject& offer = app->CreateObject("Only for viewing");
  SceneObject& button = app->CreateObject("View");
  downloader->velkProjectPanel = offer;
  downloader->viewProjectButton = button.AddComponent<Button>();
  auto script = std::make_shared<PmokLoader::ScriptFile>();
  script->fileId = "made_elsewhere.lua";
  script->script = "local door = 1";
  // This script, which came from elsewhere, is what rules out editing in the rounds where the file
  // decides.
  project.data.scriptList.files.push_back(script);
  project.Write(OnServer(""));
  // The record's editor: "2" is never fetched for editing. Without a network the file decides.
  for (std::string editor : {"1", "offline", "2"}) {
    bool isOffline = editor == "offline";
    // Status 500 makes the record fail, and 0 brings back the normal answer for the next round.
    server.Tell("/api/v2/creations/welcome", {.status = isOffline ? 500 : 0});
    if (!isOffline)
      Put("api/v2/creations/welcome.json", R"({"HostID": "local-user", "BuildMode": ")" + editor + "\"}");
    // Set anew in each round, so that every attempt asks for editing and not for viewing.
    GameStatic::isViewMode = false;
    GameStatic::NextScene = "Editor";
    downloader->LoadProject("welcome");
    EXPECT_TRUE(RunUntil([&] { return offer.IsActive(); }));
    // For "2" the record is enough to refuse, so no file is fetched. In the other rounds the file
    // is on the device.
    EXPECT_EQ(Files::Exists(OnDevice(projectFile)), editor != "2");
    // The file from round "1" is kept because "offline" has nothing else to open. It is deleted
    // after that, or round "2" would find it and couldn't show that none was fetched.
    if (editor != "1") ASSERT_TRUE(Files::Delete(OnDevice("Creations")));
  }

  std::vector<std::string> opened;
  auto listener = Listen<ProjectEvents::OpenProject>(
      [&](const ProjectEvents::OpenProject& e) { opened.push_back(e.projectID); });
  downloader->viewProjectButton->Click();
  downloader->viewProjectButton->Click();  // the second opening takes the place of the first
  RunUntil([&] { return !opened.empty(); });
  // Goes on for three seconds after the first event, so that a second one would be caught in the
  // list.
  app->Run(3);
  EXPECT_EQ(opened, std::vector<std::string>{"welcome"});
  // Choosing to view also takes the offer off the screen.
  EXPECT_FALSE(offer.IsActive());
}

}  // namespace

}  // namespace Mokura
