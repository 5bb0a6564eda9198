// Whose a project is, and that none takes another one's place.
#include <future>

#include "app/Editing.h"
#include "app/SmallProject.h"
#include "assets/objects/DefaultDataCopier.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/GameStatic.h"
#include "engine/device/WindowClosing.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"
#include "project/ProjectManager.h"
#include "site/Accounts.h"
#include "site/Publications.h"
#include "support/local_service/LocalService.h"

namespace Mokura {

TEST_F(Editing, AZipFileWithoutAProjectIsNone) {
  // An empty zip archive is just its end record: the four bytes of the signature and 18 zeros, 22
  // bytes in all. The zeros need a string with a length, since a literal would end at the first of
  // them.
  std::string file = home.Path() + "/photos.pmok", nothing = "PK\x05\x06" + std::string(18, '\0');
  ASSERT_TRUE(Files::Write(file, nothing));
  auto project = ProjectOpener::ReadFile(file);
  ASSERT_FALSE(project);
  EXPECT_EQ(project.Error(), unreadableProject);
}

// Backups, and what a colleague sends back, go by the id of the project here.
TEST_F(Editing, AFileThatDiffersFromTheProjectHereReplacesItOnlyOnRequest) {
  GoHome();
  Site::Accounts accounts(home.Path() + "/Site");
  std::string mira = accounts.Add("Mira")->AuthID, jonas = accounts.Add("Jonas")->AuthID;
  // The edit function below compares each opened record with owner, so owner has to change
  // together with whoever the project should belong to.
  std::string owner = GameStatic::UserID = mira;
  std::string file = home.Path() + "/My project.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  std::string id = (*ProjectOpener::ReadFile(file))->metadata->projectId;
  const Locations& where = Locations::Instance();
  // Opens the file, answers the question if an answer is given, and returns the id of the project
  // that the editor then has. With an empty answer nothing is tapped, so the file is expected to
  // open without a question. It goes home at the end, so that the next call starts from the same
  // place.
  auto edit = [&](const std::string& answer) {
    EXPECT_TRUE(app.Service<ProjectOpener>().EditFile(file));
    app.Run(0.5);  // until a question has come to rest
    if (!answer.empty()) TapButton(answer);
    EXPECT_TRUE(RunUntil([&] { return IsEditing(); })) << answer;
    std::string opened = Backend::Instance().GameDataModule->CurrentRoom()->ID;
    EXPECT_EQ(FromJson<RoomDB>(*Files::ReadText(*where.ProjectRecord(opened)))->HostID, owner);
    GoHome();
    return opened;
  };
  EXPECT_EQ(edit(""), id);
  EXPECT_EQ(edit(""), id) << "it is the same project";

  // The file keeps the id of the stored project but now differs in a scene's name and in a photo,
  // which is what makes the app ask.
  auto changed = *ProjectOpener::ReadFile(file);
  changed->sceneSettings->sceneInfos[0]->sceneAlias = "Elsewhere";
  auto photo = std::make_shared<ImageObjectData>();
  photo->imgHash = "photo";
  changed->sceneList.scenes[0]->data->imageData.push_back(photo);
  ASSERT_TRUE(PmokLoader::CreatePmok(1, *changed, file));
  // The picture lies only with the project here. The file merely names its hash, so a copy can get
  // it from nowhere else.
  ASSERT_TRUE(Files::Write(*where.ProjectPicture(id, "photo"), EncodePng(Picture(4, 4, Color::Red))));
  // Kept to show that adding a copy leaves the first project's file as it was, byte for byte, and
  // that replacing it later does not.
  Bytes mine = *Files::Read(*where.ProjectFile(id));
  std::string copy = edit("Add \u201cMy project 2\u201d");
  EXPECT_NE(copy, id);
  EXPECT_EQ(edit(""), copy) << "it was added already";
  EXPECT_TRUE(Files::Exists(*where.ProjectPicture(copy, "photo"))) << "plain files don't hold them";
  EXPECT_EQ(*Files::Read(*where.ProjectFile(id)), mine);
  // Without the copy, the file again has only the project with its own id to be compared with.
  ASSERT_TRUE(StoredProject(copy).Delete());
  // The file's name becomes the project's name, which is checked after the replacement.
  std::filesystem::rename(file, home.Path() + "/Ben.pmok");  // a class begins with one project
  file = home.Path() + "/Ben.pmok";
  // Makes a person the host of the stored project and sets owner to the same one, or the check
  // inside edit would compare with the host before.
  auto give = [&](const std::string& person) {
    RoomDB record = **StoredProject(id).Record();
    record.HostID = owner = person;
    EXPECT_TRUE(StoredProject(id).WriteRecord(record));
  };
  // Mira is still the user here, yet the record must name the former host after the replacement.
  give("somebody without an account");  // who keeps it
  EXPECT_EQ(edit("Replace \u201cMy project\u201d"), id);
  give(mira);
  EXPECT_NE(*Files::Read(*where.ProjectFile(id)), mine);
  EXPECT_EQ((*StoredProject(id).Record())->Name, "Ben");

  // Packing puts the pictures into the file itself. The stored picture is then deleted, so it can
  // come back only from there, and without a question, as the project is otherwise the same.
  auto whole = ProjectPictures::Pack(*Files::Read(file), id);
  ASSERT_TRUE(whole && Files::Write(file, whole->content));
  ASSERT_TRUE(Files::Delete(*where.ProjectPicture(id, "photo")));
  EXPECT_EQ(edit(""), id);
  EXPECT_TRUE(Files::Exists(*where.ProjectPicture(id, "photo"))) << "the file brings what is missing";
  // The file still carries the former id, and opening it has to lead to the project under its new
  // one.
  ASSERT_TRUE(StoredProject(id).MoveTo("published"));
  EXPECT_EQ(edit(""), "published") << "the file is from before";
  id = "published";

  // Jonas may not get into Mira's project by way of the file, so he has to end up in a project
  // with another id that belongs to him.
  owner = GameStatic::UserID = jonas;
  EXPECT_NE(edit(""), id) << "that one is Mira's";
  // The user is static and would stay signed in for the tests that follow.
  GameStatic::UserID = "";
}

TEST_F(Editing, AHugeFileTakesNoMemory) {
  std::string file = home.Path() + "/disk.pmok";
  ASSERT_TRUE(Files::Write(file, "x"));
  // Only the size of the file grows, to 50 GB, and no content is written. Reading has to fail
  // instead of asking for that much memory.
  std::filesystem::resize_file(file, 50'000'000'000);  // without any room on the disk
  EXPECT_FALSE(ProjectOpener::ReadFile(file));
}

TEST_F(Editing, EverybodyGetsASampleOfTheirOwnUnderAFreeName) {
  GoHome();
  std::string sample = ProjectOpener::Samples().at(0), name = std::filesystem::path(sample).stem();
  std::string id = (*ProjectOpener::ReadFile(sample))->metadata->projectId;
  // A project with the sample's own id and name is stored already. Mira's first copy still has to
  // get the plain name, so this one must not count as taken.
  RoomDB looked(name, "samples");
  looked.ID = id;
  ASSERT_TRUE(StoredProject(id).Write({looked, *Files::Read(sample)}, ""));
  Site::Accounts accounts(home.Path() + "/Site");
  std::string mira = accounts.Add("Mira")->AuthID, jonas = accounts.Add("Jonas")->AuthID;
  // Mira takes the sample twice and gets a 2 on the second, while Jonas gets the plain name,
  // because names are only compared within one person's projects. The first element spells out its
  // type, from which the braces after it take theirs.
  for (auto& [person, expected] : {std::pair(mira, name), {mira, name + " 2"}, {jonas, name}}) {
    GameStatic::UserID = person;
    ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(sample));
    ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
    EXPECT_EQ(Backend::Instance().GameDataModule->CurrentRoom()->Name, expected);
    bool isSaved = false;
    // Saving goes on over several frames, so the round waits for the callback before it leaves the
    // editor.
    app.FindComponent<ProjectManager>()->SaveGame([&] { isSaved = true; });
    ASSERT_TRUE(RunUntil([&] { return isSaved; }));
    GoHome();
  }
  GameStatic::UserID = "";
}

TEST_F(Editing, AFileWithAnIdThatIsNoneHereGetsOneOfItsOwn) {
  std::string file = home.Path() + "/odd.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  auto project = *ProjectOpener::ReadFile(file);
  for (const char* id : {"odd?id", ".1-1.part"}) {  // it would end in addresses; be taken for a temporary one
    // The second round would otherwise start in the editor that the first one opened.
    GoHome();
    project->metadata->projectId = id;
    ASSERT_TRUE(PmokLoader::CreatePmok(1, *project, file));
    ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(file));
    EXPECT_TRUE(RunUntil([&] { return IsEditing(); }));
    EXPECT_NE(Backend::Instance().GameDataModule->CurrentRoom()->ID, id);
  }
}

TEST_F(Editing, ACopyThatWaitsForItsPicturesCanBeCancelled) {
  GoHome();
  LocalService server(home.Path() + "/server");
  // Pictures that are not on the device are now asked of the local server, whose answers the test
  // controls.
  GameStatic::dynamicStorageServerPath = server.At("/storage/");
  // The path is made of the host "Mira", the project "hers" and the hash "far", the same values
  // that the project gets below.
  std::string file = home.Path() + "/Hers.pmok", picture = "/storage/UserProject/Mira/hers/images/far.png";
  ASSERT_TRUE(WriteSmallProject(file));
  auto project = *ProjectOpener::ReadFile(file);
  *project->metadata = {"hers", "Mira"};
  auto photo = std::make_shared<ImageObjectData>();
  photo->imgHash = "far";
  project->sceneList.scenes[0]->data->imageData.push_back(photo);
  ASSERT_TRUE(PmokLoader::CreatePmok(1, *project, file));
  ASSERT_TRUE(Files::Write(home.Path() + "/server" + picture, EncodePng(Picture(4, 4, Color::Red))));
  // The first request for the picture gets no answer and leaves the copy waiting; the second
  // attempt below is answered.
  server.Tell(picture, {.isSilent = true, .times = 1});

  // Default data still being copied would add files between the two listings and make them differ
  // for another reason.
  ASSERT_TRUE(RunUntil([] { return !DefaultDataCopier::IsCopyingDefaultData(); }));
  auto before = Files::ListBelow(Locations::Instance().SaveData());
  ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(file));
  // Cancelling makes sense only once the request has arrived, for then the copy is really waiting
  // for the picture.
  ASSERT_TRUE(RunUntil([&] { return !server.Requests().empty(); }));
  TapButton("Cancel");
  EXPECT_FALSE(FindButton("Cancel"));
  // A cancelled copy leaves no file behind, neither a record nor a part of the project.
  EXPECT_EQ(Files::ListBelow(Locations::Instance().SaveData()), before);
  ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(file));
  ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
  EXPECT_TRUE(Files::Exists(*Locations::Instance().ProjectPicture("hers", "far")));
}

TEST_F(Editing, ACopyHasItsPicturesAlsoWhenTheAppEndsMeanwhile) {
  GoHome();
  const Locations& where = Locations::Instance();
  std::string file = home.Path() + "/My project.pmok";
  ASSERT_TRUE(WriteSmallProject(file));
  auto project = *ProjectOpener::ReadFile(file);
  std::string id = project->metadata->projectId;
  auto photo = std::make_shared<ImageObjectData>();
  photo->imgHash = "photo";
  project->sceneList.scenes[0]->data->imageData.push_back(photo);
  // The picture is stored under the id "packed", from which Pack takes it. The project's own id
  // has no picture here, so the one found at the end must have come out of the file.
  ASSERT_TRUE(Files::Write(*where.ProjectPicture("packed", "photo"), "a photo"));
  auto packed = ProjectPictures::Pack(*PmokLoader::EncodePmok(1, *project), "packed");
  ASSERT_TRUE(packed && Files::Write(file, packed->content));

  // Nothing else should be under way in the pool when its threads are taken up below.
  app.Service<TaskPool>().WaitUntilIdle();
  ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(file));
  std::promise<void> end;
  // The shared future lets every copy of this task wait for the one promise, and the comma gives
  // the task a value to return.
  auto wait = [isOver = std::shared_future(end.get_future())] { return isOver.wait(), 0; };
  // Eight tasks that only wait keep threads of the pool busy, so that work queued behind them can
  // still be open when the routines are stopped.
  for (int thread = 0; thread < 8; ++thread) InBackground(wait);
  ASSERT_TRUE(RunUntil([&] { return !FindButton("Cancel"); })) << "its pictures are there";
  Backend::Instance().StopAllRoutines();  // as the app's end does
  // Has to come before the wait for the pool, which would never be idle while these tasks hold on.
  end.set_value();
  app.Service<TaskPool>().WaitUntilIdle();
  EXPECT_TRUE(StoredProject(id).HasFile());
  EXPECT_EQ(Files::ReadText(*where.ProjectPicture(id, "photo")).ValueOr("nothing"), "a photo");
}

// Samples were once changed in their own place.
TEST_F(Editing, ChangedSamplesBecomeProjectsLikeOthers) {
  app.Service<TaskPool>().WaitUntilIdle();  // the app does the same at its start
  const Locations& where = Locations::Instance();
  std::vector<std::string> samples = ProjectOpener::Samples();
  ASSERT_GE(samples.size(), 2u);
  Site::Publications publications(home.Path() + "/Site", [](auto&) { return false; });
  std::string published;
  // Rebuilds what a changed sample left behind: a record, a project file, a picture and a last
  // view, all under the sample's own id. Only the first of the two is also published, as published
  // is empty just once.
  for (auto& sample : {samples[0], samples[1]}) {
    std::string id = (*ProjectOpener::ReadFile(sample))->metadata->projectId;
    RoomDB record("Mine", "samples");
    record.ID = id;
    record.UpdatedTime = record.CreatedTime;
    ASSERT_TRUE(StoredProject(record.ID).WriteRecord(record));
    ASSERT_TRUE(Files::Copy(sample, *where.ProjectFile(id)));
    for (auto& part : {where.ProjectPicture(id, "picture"), where.ProjectLastView(id)})
      ASSERT_TRUE(Files::Write(*part, "picture"));
    if (published.empty()) published = publications.Publish(id, true, "Mira")->id;
  }
  auto records = [&] { return Files::List(where.SaveData() + "DBrooms"); };
  // The second start finds nothing left to separate, so there must still be two records and not
  // four.
  for (int start = 0; start < 2; ++start) ProjectOpener::SeparateChangedSamples();
  ASSERT_EQ(records().size(), 2u);
  for (auto& record : records()) {
    // A record's file is named after the project's id, and the id inside the project file has to
    // agree with it.
    std::string id = std::filesystem::path(record).stem();
    EXPECT_TRUE(Files::Exists(*where.ProjectPicture(id, "picture")) &&
                Files::Exists(*where.ProjectLastView(id)));
    EXPECT_EQ((*ProjectOpener::ReadFile(*where.ProjectFile(id)))->metadata->projectId, id);
  }
  EXPECT_TRUE(Files::Exists(*where.ProjectFile(published))) << "links to it go on";
  // The samples' ids are free again, so that looking one up leads to the sample and to no changed
  // copy.
  for (auto& sample : samples) {
    std::string id = (*ProjectOpener::ReadFile(sample))->metadata->projectId;
    EXPECT_FALSE(Files::Exists(*where.ProjectFile(id)));
    EXPECT_EQ(StoredProject::Find(id).Id(), id) << "it is the sample's";
  }
}

TEST_F(Editing, ClosingTheWindowAsksForWhatIsNotSaved) {
  MakeProject();
  auto& closing = app.Service<WindowClosing>();
  // Asks to close as the window would, lets the question come to rest and taps an answer; a tap
  // while the app is busy might be lost.
  auto close = [&](const std::string& answer) {
    closing.Request();
    app.Run(0.7);
    ASSERT_TRUE(RunUntil([&] { return !IsBusy(); }));
    TapButton(answer);
  };
  close("Cancel");
  EXPECT_FALSE(app.IsQuitRequested());
  // The question can also come up while the project is being played, and cancelling has to return
  // to the play mode.
  TapNamed("Play");
  close("Cancel");
  EXPECT_TRUE(FindButton("AR")) << "it goes on where it was";
  // Nobody waits for this save, so the app is asked to close while it may still be running.
  app.FindComponent<ProjectManager>()->SaveGame();
  close("Exit without saving");
  EXPECT_TRUE(RunUntil([&] { return app.IsQuitRequested(); }));
  std::string id = Backend::Instance().GameDataModule->CurrentRoom()->ID;
  EXPECT_TRUE(Files::Exists(*Locations::Instance().ProjectFile(id))) << "what was being saved is";
}

// Publishing gives a project another id.
TEST_F(Editing, AProjectThatIsBeingSavedMovesAsAWhole) {
  MakeProject();
  const Locations& where = Locations::Instance();
  Backend& backend = Backend::Instance();
  std::string old = backend.GameDataModule->CurrentRoom()->ID;
  auto& project = *app.FindComponent<ProjectManager>();
  int saved = 0, moved = 0;
  // The first save runs to its end, so that there are files under the old id to be moved.
  project.SaveGame([&] { ++saved; });
  ASSERT_TRUE(RunUntil([&] { return saved == 1; }));
  project.SaveGame([&] { ++saved; });
  // One frame lets the second save begin, and the new id arrives in the middle of it.
  app.Step(0.02f);
  backend.UpdateProjectID(old, "published", 1, [&] { ++moved; }, {});
  // Both callbacks have to come, in whichever order: the save must not be dropped for the move,
  // nor the move for the save.
  ASSERT_TRUE(RunUntil([&] { return saved == 2 && moved == 1; }));
  // A save that went on under the old id would bring one of these files back.
  EXPECT_FALSE(Files::Exists(*where.ProjectFile(old)) || Files::Exists(*where.ProjectRecord(old)));
  EXPECT_TRUE(Files::Exists(*where.ProjectFile("published")));
  EXPECT_EQ(backend.GameDataModule->CurrentRoom()->ID, "published");
}

}  // namespace Mokura
