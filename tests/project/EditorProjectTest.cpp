/*
 * Plays the life of a project in the editor: a test writes the file of "room", opens it, changes
 * the live model or the disk, saves, and reads the file back. Describe makes a file comparable as
 * text, so "nothing was changed" is one comparison. Loading and saving take several frames and
 * partly run on the TaskPool, so tests step the app until an event, a callback or a popup tells
 * the end. A full disk and a silent share are imitated for the whole process, through the file
 * size limit and fsync.
 */
#include <signal.h>
#include <sys/resource.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/events/TransformEvents.h"
#include "core/project/ComponentTracker.h"
#include "core/project/FilesBeingRead.h"
#include "core/project/NameUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/TaskPool.h"
#include "project/ProjectManager.h"
#include "project/ProjectWorld.h"
#include "project/RichProject.h"
#include "project/local/LocalProjectLoader.h"

// Atomic because the test sets it while other threads are waiting on it in fsync.
static std::atomic<bool> isShareSilent = false;

// Stands in for the system's: a folder "share" is on another computer.
extern "C" int fsync(int handle) {
  // Linux shows each open handle as a link to its file, which is how the path is found. If that
  // fails the path is empty and the call returns at once.
  std::error_code error;
  std::string path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(handle), error);
  // Holds the calling thread until the share answers again. Nothing is really flushed; the call
  // then reports success.
  while (isShareSilent && path.find("/share/") != path.npos)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  return 0;
}

namespace Mokura {

namespace {

// While it lives, no file can grow.
struct FullDisk {
  FullDisk() {
    getrlimit(RLIMIT_FSIZE, &usual);
    // Writing past the limit raises this signal, which would end the process. When it is ignored,
    // the write fails with an error instead, as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    // Just the soft limit is lowered. The hard one stays, since without it the destructor couldn't
    // raise the limit again.
    rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
  rlimit usual;
};

// Wraps the steps that most tests share: Write puts a project on the disk as "room", Open waits
// until it is loaded, Save tells whether it was stored, and Answer presses a button of a question.
// Write, Open and Answer use fatal checks and so return void; a test goes on after they fail.
class EditorProject : public ProjectWorld {
 protected:
  void Write(PmokLoader::PMOKData project, int version = 1) {
    ASSERT_TRUE(PmokLoader::CreatePmok(version, project, FileOf("room")));
  }
  void Open() {
    OpenEditor("room");
    ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
    app->Run(2);
  }
  // False means that the callback has not come, be it for an error or for a question still open.
  // The first run brings the work to the pool, the wait lets its threads finish, and the last run
  // lets the app take up the result. Tests that need an answer or a longer wait call SaveGame
  // themselves.
  bool Save(int version = 1) {
    bool isSaved = false;
    Get<ProjectManager>().SaveGame([&] { isSaved = true; }, "", version);
    app->Run(0.5);
    app->Service<TaskPool>().WaitUntilIdle();
    app->Run(0.1);
    return isSaved;
  }
  void Answer(const std::string& answer) {
    for (Label* label : app->FindComponents<Label>()) {
      // Other labels may have the same text, so it counts only inside a button; the first such
      // button is pressed.
      Button* button = label->Owner().GetComponentInParent<Button>();
      if (button && label->text == answer) return button->Click();
    }
    FAIL() << "nobody asks";
  }
};

}  // namespace

TEST_F(EditorProject, SavesAllThatItOpened) {
  PmokLoader::PMOKData project = NewProject();
  project.sceneSettings->navMode = PmokLoader::SceneNavMode::PrevNext;  // as our editor offers it
  Write(project);
  // Listens for as long as the variable lives, here to the end of the test.
  auto refusal =
      Listen<ViewerEvents::ProjectCantBeLoaded>([](auto&) { ADD_FAILURE() << "it can't be edited"; });
  std::string before = Describe(FileOf("room"));
  Open();
  EXPECT_EQ(model().CurrentProjectID(), "room");
  // Makes each scene the current one once, so whatever is lost in leaving or entering a scene
  // shows in the comparison below.
  for (const char* scene : {"s1", "s2", "s0"}) {
    model().SetCurrentSceneByFileId("room", scene, false);
    app->Run(2);
  }
  ASSERT_TRUE(Save());
  EXPECT_EQ(Describe(FileOf("room")), before);
  EXPECT_EQ(popups->spinner, "");
  EXPECT_EQ(popups->notice, "");
}

TEST_F(EditorProject, SavesWhatWasChanged) {
  Write(NewProject());
  Open();
  SceneObject& wall = *Get<ComponentTracker>().GetObjectByUID("wall");
  wall.SetLocalPosition({7, 8, 9});
  // Stands for the end of a drag. It comes before the scene is duplicated, so the copy must have
  // the new place as well.
  Raise(TransformEvents::TransformMoveFinishEvent());
  model().Duplicate("s0", DuplicateDirection::Right, "copy", false);
  model().RemoveScene(model().GetSceneByFileId("s2"), false, false);
  ASSERT_TRUE(Save());

  // Leaves the editor, so that what follows comes from the file and not from objects still alive.
  app->LoadScene("WebInterface");
  app->Step(0.05f);
  Open();
  auto& scenes = *model().GetSceneInfoDataList();
  ASSERT_EQ(scenes.size(), 3u);
  const char* ids[] = {"s0", "copy", "s1"};
  // The wall was moved to 7 in s0 and copied from there; s1 was not touched and keeps its 1. Three
  // scenes, one more and one less make three again.
  const char* places[] = {"7", "7", "1"};
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(scenes[i]->SceneInfo->fileId, ids[i]);
    EXPECT_EQ(scenes[i]->SceneInfo->index, i);
    EXPECT_EQ(scenes[i]->SceneData->object3DData.Find("wall")->position.x, places[i]);
  }
  EXPECT_EQ(Get<ComponentTracker>().GetObjectByUID("wall")->LocalPosition(), Vec3(7, 8, 9));
}

TEST_F(EditorProject, TellsWhatItDoesInThisOrder) {
  PmokLoader::PMOKData project = NewProject();
  project.scriptList.files[1]->fileId = "theirs.lua";
  Write(project);
  std::string heard;
  // Declared after the text, so the subscriptions end before the text they write to is gone.
  std::vector<Subscription> listening;
  // The type of an event can't be named plainly when a lambda is called, so an empty type_identity
  // carries it as an argument.
  auto listen = [&]<class Event>(const char* name, std::type_identity<Event>) {
    listening.push_back(Listen<Event>([&heard, name](const Event&) { heard += std::string(name) + "\n"; }));
  };
  listen("scene is loaded", std::type_identity<BuildModeEvents::RecordActivityEvent>());
  listen("close loading popup", std::type_identity<ProjectEvents::CloseLoadingPopup>());
  listen("can't be edited", std::type_identity<ViewerEvents::ProjectCantBeLoaded>());
  listen("current scene", std::type_identity<CurrentSceneSetEvent>());
  listen("project is loaded", std::type_identity<BuildModeEvents::FinishLoadProjectEvent>());
  listen("finished", std::type_identity<ViewerEvents::ProjectFinishLoaded>());
  Open();
  // One line for each of the three scenes comes first. That the project can't be edited doesn't
  // stop the loading: the current scene and both closing events still follow.
  EXPECT_EQ(heard,
            "scene is loaded\nscene is loaded\nscene is loaded\nclose loading popup\ncan't be edited\n"
            "current scene\nproject is loaded\nfinished\n");
  auto& preferences = app->Service<Preferences>();
  // The default of -1 tells a stored 0 from a value that was not stored at all.
  EXPECT_EQ(preferences.GetInt("totalobject3d", -1), 0) << "all are built-in";
  EXPECT_EQ(preferences.GetInt("totalobjectimage"), 1) << "three scenes show one picture";
}

TEST_F(EditorProject, OfTheOldestKindOpensAndIsSavedAsNew) {
  PmokLoader::PMOKData project = NewProject();
  GameSaveManager& scene = *project.sceneList.scenes[0]->data;
  // In this form, the same index in each list means the same object. The lists differ in length:
  // the second object has a position and a name but neither rotation nor uid, and it must be kept
  // all the same.
  scene.positionObject = {{"1", "2", "3"}, {"4", "5", "6"}};
  scene.rotationObject = {{"0", "90", "0"}};
  scene.nameObject = {"12_architectural_01_wall", "12_architectural_02_column"};
  scene.uid = {"old wall"};
  // Leaves the lists above as the one source of these objects.
  scene.object3DData.clear();
  Write(project, 0);
  Open();
  EXPECT_EQ(Get<ComponentTracker>().GetObjectByUID("old wall")->LocalPosition(), Vec3(1, 2, 3));
  ASSERT_TRUE(Save());

  auto saved = *PmokLoader::Read(*Files::Read(FileOf("room")));
  EXPECT_EQ(saved->pmokversion, 1);
  // The oldest form holds a single scene, so the other two of the new project are not there after
  // opening.
  ASSERT_EQ(saved->sceneList.scenes.size(), 1u);
  auto& records = *saved->sceneList.scenes[0]->data;
  // What was spread over the lists is now one record per object: the rotation of 90 is in the
  // first, the column's name in the second.
  EXPECT_TRUE(records.positionObject.empty());
  ASSERT_EQ(records.object3DData.size(), 2u);
  EXPECT_EQ(records.object3DData[0]->rotation.y, "90");
  EXPECT_EQ(records.object3DData[1]->nameObject, "12_architectural_02_column");
  EXPECT_EQ(records.worldTextData[0]->text, "Halo Dunia");
}

TEST_F(EditorProject, OfTheOldestKindTakesNothingOverFromTheOneBefore) {
  Write(NewProject());
  Open();
  model().GetProjectScene()->SceneSettings.navMode = PmokLoader::SceneNavMode::None;
  Write(NewProject(), 0);
  // Loaded into the editor that is still open, where the settings and scenes of the former project
  // could be taken over. They must equal freshly made settings, and one scene name may remain.
  Get<ProjectManager>().LoadData(*PmokLoader::Read(*Files::Read(FileOf("room"))));
  ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
  auto& project = *model().GetProjectScene();
  EXPECT_EQ(ToJson(project.SceneSettings), ToJson(PmokLoader::SceneSettings()));
  EXPECT_EQ(project.GetSceneNames(), std::vector<std::string>{"scene-1"});
}

TEST_F(EditorProject, OfALaterVersionIsNeitherOpenedNorReplaced) {
  ZipWriter file;
  // The text is split because a hexadecimal escape takes in all hexadecimal digits that follow: in
  // one piece, the 2 would belong to the \xBF before it.
  file.Add("pmokversion",
           "\xEF\xBB\xBF"
           "2");
  file.Add("scenes/s", "\xEF\xBB\xBF{}");
  ASSERT_TRUE(Files::Write(FileOf("room"), *file.Write()));
  std::string before = Describe(FileOf("room"));
  OpenEditor("room");
  // Runs for a fixed time, since no event of a finished load is to be expected.
  app->Run(1);
  EXPECT_EQ(model().GetSceneCount("room"), 0);
  EXPECT_FALSE(Save());
  EXPECT_EQ(Describe(FileOf("room")), before);
}

TEST_F(EditorProject, TakenInFromAnotherKeepsItsOwnPictures) {
  const Locations& places = Locations::Instance();
  // The first is the picture that a new project already shows; the second is added to its first
  // scene below. One lies in the other project's folder, the other just on the server.
  std::string onDevice = "0123456789abcdef0123456789abcdef", onServer = "onserver";
  Bytes picture = EncodePng(Picture(4, 4, Color::Red));
  ASSERT_TRUE(Files::Write(*places.ProjectPicture("other", onDevice), picture));
  ASSERT_TRUE(Files::Write(OnServer("storage/UserProject/owner/other/images/onserver.png"), picture));
  Write(NewProject());
  Open();
  auto other = std::make_shared<PmokLoader::PMOKData>(NewProject());
  other->pmokversion = 1;
  *other->metadata = {"other", "owner"};
  auto second = NewRecord<ImageObjectData>("second", "0");
  second->imgHash = onServer;
  other->sceneList.scenes[0]->data->imageData.push_back(second);
  // The editor stays in "room" while it takes in the content of "other", so saving has to bring
  // the pictures over to the folder of "room".
  Get<ProjectManager>().LoadData(other);
  ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
  ASSERT_TRUE(Files::Delete(*places.ProjectPicture("other", onServer)));  // as if it had not arrived yet

  bool isSaved = false;
  Get<ProjectManager>().SaveGame([&] { isSaved = true; });
  // Waits for the callback and not for the fixed time of Save, as there are pictures to gather
  // too.
  ASSERT_TRUE(RunUntil([&] { return isSaved; }));
  for (auto& hash : {onDevice, onServer}) {
    EXPECT_TRUE(Files::Exists(*places.ProjectPicture("room", hash))) << hash;
  }
}

TEST_F(EditorProject, TakesItsOwnPicturesAlongInAFile) {
  const Locations& places = Locations::Instance();
  std::string hash = "0123456789abcdef0123456789abcdef", file = folder.Path() + "/copy.pmok";
  auto path = *places.ProjectPicture("room", hash);
  Write(NewProject());
  Open();
  ASSERT_TRUE(Files::Write(path, "a picture"));
  auto pack = [&] {
    // The first call returns the work as a function, and the second pair of brackets carries it
    // out.
    auto packed = Get<ProjectManager>().PackProject()();
    EXPECT_TRUE(packed && Files::Write(file, packed->content));
    return packed->tooLarge.size();
  };
  EXPECT_EQ(pack(), 0u);
  ASSERT_TRUE(ProjectPictures::Unpack(file, "other"));
  EXPECT_EQ(Files::ReadText(*places.ProjectPicture("other", hash)).ValueOr(""), "a picture");
  // The pictures come after the usual entries, so the description of the plain file is the
  // beginning of this one.
  EXPECT_TRUE(Describe(file).starts_with(Describe(FileOf("room")))) << "other readers find what they know";

  // 17 << 20 is 17825792 bytes. A picture of that size is left out and counted in tooLarge, while
  // the file is still made and can be read.
  ASSERT_TRUE(Files::Write(path, std::string(17 << 20, 'x')));
  EXPECT_EQ(pack(), 1u);
  EXPECT_TRUE(PmokLoader::Read(*Files::Read(file)));
}

TEST_F(EditorProject, IsDuplicatedWithWhatIsNotSavedYet) {
  const Locations& places = Locations::Instance();
  const std::string hash = "0123456789abcdef0123456789abcdef";
  Write(NewProject());
  ASSERT_TRUE(Files::Write(*places.ProjectPicture("room", hash), EncodePng(Picture(4, 4, Color::Red))));
  Open();
  ChangeCurrentProject([](RoomDB& project) { project.Name = "Castle"; });
  ASSERT_TRUE(Save());
  const std::string before = Describe(FileOf("room"));
  // Added after the last save and after the description was taken: the copies must have four
  // scenes, while the file of "room" keeps its three.
  model().AddNewScene("room", false);
  auto all = [] { return *StoredProject::All(); };
  auto duplicate = [&](const std::string& name) {
    // The former notice has to go, or the wait below would end with it.
    popups->notice.clear();
    Get<ProjectManager>().Duplicate(name);
    EXPECT_TRUE(RunUntil([&] { return !popups->notice.empty(); }));
  };
  {
    // Lives for this block alone, so the disk has room again for the copies further down.
    FullDisk disk;
    duplicate("Tower");
    EXPECT_EQ(popups->notice, "The copy can't be stored. Is there room on the disk?");
  }
  EXPECT_EQ(all().size(), 1u);
  EXPECT_EQ(Files::List(places.SaveData() + "Creations").size(), 1u) << "nothing is left of it";
  // A free name is taken as it is. "Castle" is the project's own, so the copy becomes "Castle 2";
  // a blank name falls back on the project's and, with 2 now taken, becomes "Castle 3".
  const std::pair<const char*, const char*> names[] = {
      {"Tower", "Tower"}, {"Castle", "Castle 2"}, {" ", "Castle 3"}};
  for (auto& [wanted, name] : names) {
    duplicate(wanted);
    EXPECT_EQ(popups->notice, "\u201c" + std::string(name) + "\u201d is among your projects now.");
  }
  // The project itself and three copies; the attempt on the full disk doesn't count.
  ASSERT_EQ(all().size(), 4u);
  for (const StoredProject& project : all()) {
    if (project.Id() == "room") continue;
    auto file = *project.Read();
    EXPECT_EQ(file->sceneList.scenes.size(), 4u);
    EXPECT_EQ(file->scriptList.files.size(), 2u);
    // Each copy must name itself inside its file as well, not the project it comes from.
    EXPECT_EQ(file->metadata->projectId, project.Id());
    EXPECT_TRUE(Files::Exists(*places.ProjectPicture(project.Id(), hash)));
  }
  // Duplicating doesn't switch the editor to the copy, and the file on the disk isn't saved on the
  // way.
  EXPECT_EQ(CurrentProject().ID, "room");
  EXPECT_EQ(Describe(FileOf("room")), before);
}

TEST_F(EditorProject, WithoutAListOfItsScenesLosesNone) {
  PmokLoader::PMOKData project = NewProject();
  // The scenes stay in the file and only the list that describes them is emptied; all three must
  // still be found.
  project.sceneSettings->sceneInfos.clear();
  Write(project);
  Open();
  EXPECT_EQ(model().GetSceneCount(), 3);
}

TEST_F(EditorProject, IsWrittenInTheOldestFormWhenAskedFor) {
  Write(NewProject());
  Open();
  ASSERT_TRUE(Save(0));
  auto saved = *PmokLoader::Read(*Files::Read(FileOf("room")));
  EXPECT_EQ(saved->pmokversion, 0);
  auto& records = *saved->sceneList.scenes[0]->data;
  // Here the objects are back in lists by index. Pictures, notes, videos and texts keep records of
  // their own, as checked below.
  ASSERT_EQ(records.positionObject.size(), 1u) << "the unknown object isn't there";
  EXPECT_EQ(records.uid[0], "wall");
  EXPECT_EQ(NameUtility::ExtractInventoryId(records.nameObject[0]), "12_architectural_01_wall");
  EXPECT_EQ(records.BuildMode, "1");
  EXPECT_EQ(records.imageData[0]->imgHash, "0123456789abcdef0123456789abcdef");
  EXPECT_EQ(records.annotationData[0]->pos.y, "0.5");
  EXPECT_EQ(records.videoData.size() + records.worldTextData.size(), 2u);
}

TEST_F(EditorProject, StaysAsItWasWhenItCantBeWritten) {
  Write(NewProject());
  Open();
  std::string before = Describe(FileOf("room"));
  // Makes the model differ from the file, so a file replaced in spite of the error would show.
  model().AddNewScene("room", false);
  {
    FullDisk disk;
    EXPECT_FALSE(Save());
  }
  EXPECT_EQ(Describe(FileOf("room")), before);
  // A failed save goes through the same popups as any other and must take its spinner away.
  EXPECT_EQ(popups->shown, (std::vector<std::string>{"Saving data", "Compressing Project"}));
  EXPECT_EQ(popups->spinner, "");
  EXPECT_TRUE(popups->notice.starts_with("Error Compress\n")) << popups->notice;
  {
    FullDisk disk;
    Get<ProjectManager>().RenameProject("My room", {}, {});
  }
  EXPECT_EQ(popups->notice, "The new name can't be stored. Is there room on the disk?");
  EXPECT_FALSE(Save(7)) << "a version of the future";
  // The failures before must leave nothing behind that blocks the next save.
  EXPECT_TRUE(Save());
}

TEST_F(EditorProject, IsSavedWhenItsChosenFilesHaveBeenRead) {
  Write(NewProject());
  Open();
  for (bool isSilent : {false, true}) {  // as a share may be
    // Counts as a file being read until it is ended or destroyed.
    Subscription reading = app->Service<FilesBeingRead>().Add();
    bool isSaved = false;
    Get<ProjectManager>().SaveGame([&] { isSaved = true; });
    app->Run(10);
    EXPECT_FALSE(isSaved);
    // In the first round the reading ends and the save follows. In the second it doesn't end, and
    // the save must go ahead by itself, somewhere between 10 and 35 seconds after it was asked
    // for.
    isSilent ? app->Run(25) : reading.End();
    EXPECT_TRUE(RunUntil([&] { return isSaved; }));
  }
}

TEST_F(EditorProject, IsFollowedWhateverAnotherWindowDoesWithIt) {
  const Locations& places = Locations::Instance();
  std::string hash = "0123456789abcdef0123456789abcdef";
  ASSERT_TRUE(Files::Write(*places.ProjectPicture("room", hash), EncodePng(Picture(4, 4, Color::Red))));
  Write(NewProject());
  Open();
  ASSERT_TRUE(Save());

  // StoredProject works on the disk past the open editor, as another window would. The next save
  // must keep the name given there.
  ASSERT_TRUE(StoredProject("room").Rename("Theirs"));
  ASSERT_TRUE(Save());
  EXPECT_EQ((*StoredProject("room").Record())->Name, "Theirs");

  StoredProject published("published");
  // The project now has another id on the disk. Saving must follow it there; a file under "room"
  // would make two projects out of one.
  ASSERT_TRUE(StoredProject("room").MoveTo("published"));
  model().AddNewScene("room", false);
  ASSERT_TRUE(Save());
  EXPECT_FALSE(StoredProject("room").HasFile()) << "it stays one project";
  EXPECT_EQ((*published.Read())->sceneList.scenes.size(), 4u);

  ASSERT_TRUE(published.Delete());
  bool isSaved = false;
  Get<ProjectManager>().SaveGame([&] { isSaved = true; });
  // Save isn't used here because a question comes up first, and until it is answered nothing may
  // be written.
  app->Run(0.5);
  EXPECT_FALSE(published.HasFile());
  Answer("Save it again");
  ASSERT_TRUE(RunUntil([&] { return isSaved; }));
  EXPECT_EQ((*published.Read())->sceneList.scenes.size(), 4u);
  EXPECT_TRUE(Files::Exists(*places.ProjectPicture("published", hash)));
  std::string pictures = *places.ProjectFolder("published") + "/images";
  // A plain file takes the place of the folder, so no picture can be stored in it. The save must
  // then fail as a whole.
  ASSERT_TRUE(Files::Delete(pictures) && Files::Write(pictures, std::string_view("in the way")));
  EXPECT_FALSE(Save()) << "it would lack a picture";
}

TEST_F(EditorProject, ThatAnotherWindowHasChangedIsReplacedOnlyOnRequest) {
  Write(NewProject());
  Open();
  ASSERT_TRUE(Save());
  ASSERT_TRUE(Save()) << "what it wrote itself is no change";
  // Counts over the whole test: 0 until "Keep both", then 1, and 2 after "Replace it".
  int saved = 0;
  auto save = [&] { Get<ProjectManager>().SaveGame([&] { ++saved; }); };

  PmokLoader::PMOKData other = NewProject();
  other.sceneSettings->sceneInfos[0]->sceneAlias = "of the other window";
  // A copy of its own, read before the other window writes, so it can be loaded afresh in both
  // rounds.
  const PmokLoader::PMOKData mine = **StoredProject("room").Read();
  for (const char* answer : {"Cancel", "Keep both"}) {
    Write(other);
    Get<ProjectManager>().LoadData(std::make_shared<PmokLoader::PMOKData>(mine));  // from elsewhere
    ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
    std::string theirs = Describe(FileOf("room"));
    save();
    app->Run(0.5);
    // Holds in both rounds before the answer, since the first one ends with "Cancel" and saves
    // nothing.
    EXPECT_EQ(saved, 0);
    Answer(answer);
    // After "Cancel", half a second is given to a save that must not come; after "Keep both", the
    // wait lasts until it has. Either way the file of the other window stays as it is.
    RunUntil([&] { return saved == 1; }, answer == std::string("Cancel") ? 0.5 : patience);
    EXPECT_EQ(Describe(FileOf("room")), theirs);
  }
  EXPECT_EQ(saved, 1);
  // "Keep both" moves the editor to a new project with its own id and name, so from here on saving
  // concerns the copy.
  std::string copy = backend().GameDataModule->CurrentRoom()->ID;
  EXPECT_NE(copy, "room");
  EXPECT_NE((*StoredProject(copy).Record())->Name, (*StoredProject("room").Record())->Name);
  // Now the copy is changed from outside too. Its file has the same content as that of "room"
  // until "Replace it" puts the editor's own there, which is why the two must differ at the end.
  ASSERT_TRUE(PmokLoader::CreatePmok(1, other, FileOf(copy)));
  save();
  app->Run(0.5);
  Answer("Replace it");
  ASSERT_TRUE(RunUntil([&] { return saved == 2; }));
  EXPECT_NE(Describe(FileOf(copy)), Describe(FileOf("room")));
}

TEST_F(EditorProject, ThatCantBeReadIsKeptForRescue) {
  ASSERT_TRUE(Files::Write(FileOf("room"), std::string_view("half a project")));
  // A file that can't be read and one that doesn't exist both lead to a project with one fresh
  // scene that can be saved. The first is kept under another name, so saving can't destroy it.
  for (const char* room : {"room", "new"}) {
    OpenEditor(room);
    ASSERT_TRUE(RunUntil([&] { return model().GetSceneCount(room) == 1; }));
    EXPECT_EQ(model().GetProjectScene(room)->CurrentScene()->SceneInfo->sceneAlias, "scene-1");
    EXPECT_TRUE(Save());
    EXPECT_TRUE(PmokLoader::Read(*Files::Read(FileOf(room))));
  }
  EXPECT_EQ(Files::ReadText(FileOf("room") + ".damaged").ValueOr(""), "half a project");
}

TEST_F(EditorProject, ThatIsNewWaitsForNoOtherWindow) {
  // Held as another window would hold it. It is optional so that it can be let go in the middle of
  // the test.
  auto held = std::make_optional(FolderLock::Take(Locations::Instance().SaveData()));
  OpenEditor("new");
  ASSERT_TRUE(RunUntil([&] { return model().GetSceneCount("new") == 1; }));
  // Has to return while the folder is still locked: the lock is released on the next line, so a
  // call that waited for it here would wait for ever.
  Get<ProjectManager>().RenameProject("My room", {}, {});
  held.reset();
  EXPECT_TRUE(RunUntil([&] { return CurrentProject().Name == "My room"; }));
  EXPECT_EQ((*StoredProject("new").Record())->Name, "My room");
}

TEST_F(EditorProject, ThatIsNewIsNamedAndRecordedAsChangedHere) {
  OpenEditor("new");
  ASSERT_TRUE(RunUntil([&] { return model().GetSceneCount("new") == 1; }));
  auto record = [&] {
    return *FromJson<RoomDB>(*Files::ReadText(*Locations::Instance().ProjectRecord("new")));
  };
  Get<ProjectManager>().RenameProject("My room", {}, {});
  // Read from the disk right after the call, without a frame between, so the name is already
  // stored by then.
  EXPECT_EQ(record().Name, "My room");
  ChangeCurrentProject([](RoomDB& project) { project.Sync = true; });  // as if it came from the servers
  EXPECT_TRUE(Save());
  EXPECT_FALSE(record().Sync);
  EXPECT_EQ(record().Name, "My room");
  // The first ten characters are compared, because the time of day moves on between saving and
  // checking.
  EXPECT_EQ(record().UpdatedTime.substr(0, 10), LocalTimeText().substr(0, 10));
}

TEST_F(EditorProject, TakesInAnotherFileThroughTheDialog) {
  Write(NewProject());
  Open();
  auto& loader = CreateObject("files").AddComponent<LocalProjectLoader>(
      [&](auto& made) { made.projectManager = Get<ProjectManager>(); });
  std::string copy = folder.Path() + "/copy", broken = folder.Path() + "/broken.pmok";
  auto& dialogs = app->Service<FileDialogs>();
  // Sets beforehand what the dialog will answer. The name has no ending; the file is found below
  // with ".pmok" added.
  dialogs.Script(copy);
  loader.CreatePmok();
  EXPECT_TRUE(RunUntil([&] { return popups->progress == "Saving the file"; }));
  bool isOver = false;
  Get<ProjectManager>().AfterSaving([&] { isOver = true; });
  ASSERT_TRUE(RunUntil([&] { return isOver; }));
  EXPECT_EQ(popups->progress + popups->notice, "");
  EXPECT_EQ(Describe(copy + ".pmok"), Describe(FileOf("room")));
  // This folder doesn't exist. The save must fail with a notice, must not create the folder, and
  // must not call what waits for its success.
  dialogs.Script(folder.Path() + "/stick/copy");
  loader.CreatePmok();
  app->Step(0.02f);
  Get<ProjectManager>().AfterSaving([] { ADD_FAILURE() << "the user would leave without what isn't saved"; });
  ASSERT_TRUE(RunUntil([&] { return !popups->notice.empty(); }));
  app->Run(0.2);
  EXPECT_FALSE(Files::Exists(folder.Path() + "/stick")) << "it was pulled out";
  popups->notice.clear();

  ASSERT_TRUE(Files::Write(broken, std::string_view("?")));
  // No path means that the dialog was cancelled, which passes without a word. The broken file
  // brings a notice. In both cases the open project stays.
  for (auto& path : {std::optional<std::string>(), std::optional(broken)}) {
    dialogs.Script(path);
    loader.OpenPmok();
    app->Run(0.2);
    // True at once for the cancelled dialog, as the notice is empty and no path was given; for the
    // broken file it becomes true when the notice appears.
    RunUntil([&] { return popups->notice.empty() != path.has_value(); });
    EXPECT_EQ(model().GetSceneCount("room"), 3);
    EXPECT_EQ(popups->notice.empty(), !path.has_value());
  }
  dialogs.Script(copy + ".pmok");
  loader.OpenPmok();
  ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
  EXPECT_EQ(model().GetSceneCount("room"), 3);
  int walls = 0;
  // Objects already destroyed may still be listed, so they are not counted; the one left belongs
  // to the project just loaded.
  for (auto* data : ComponentMetaData::WithUID("wall")) walls += !data->Owner().IsDestroyed();
  EXPECT_EQ(walls, 1) << "the old objects have gone";
}

TEST_F(EditorProject, IsSavedHereWhileAShareKeepsSilent) {
  Write(NewProject());
  Open();
  std::string share = folder.Path() + "/share";
  ASSERT_TRUE(Files::MakeFolder(share));
  auto& project = Get<ProjectManager>();
  auto save = [&] {
    bool isSaved = false;
    project.SaveGame([&] { isSaved = true; });
    return RunUntil([&] { return isSaved; });
  };
  isShareSilent = true;
  // Every round leaves one more thread waiting in fsync. If these came from the pool that saving
  // needs, the save after the loop would find none free.
  for (size_t attempt = 1; attempt <= 9; ++attempt) {  // there are fewer threads
    project.SaveAsFile(share + "/copy.pmok");
    // Each attempt has its own unfinished file on the share, and none can be cleared away while
    // its thread waits, so their number equals that of the attempts.
    ASSERT_TRUE(RunUntil([&] { return Files::List(share).size() == attempt; }));
    if (attempt == 1) EXPECT_TRUE(save());
    EXPECT_EQ(popups->progress, "Saving the file");
    // Cancelling takes the progress away at once, although the thread behind it is still held.
    popups->cancel();
    EXPECT_EQ(popups->progress, "");
  }
  EXPECT_TRUE(save());
  project.SaveAsFile(share + "/copy.pmok");
  ASSERT_TRUE(RunUntil([&] { return popups->progress == "Saving the file"; }));
  popups->cancel();  // while it is packed
  // Must come before the wait: the held threads end only after this, and the pool might not become
  // idle.
  isShareSilent = false;
  app->Service<TaskPool>().WaitUntilIdle();
  app->Run(0.5);
  // Once they can go on, the cancelled attempts remove their files and leave neither a finished
  // copy nor a notice.
  EXPECT_EQ(Files::List(share), std::vector<std::string>());
  EXPECT_EQ(popups->notice, "");
}

TEST_F(EditorProject, StandsBesideTheObjectsOfATutorial) {
  Write(NewProject());
  std::string tutorial = folder.Path() + "/tutorial.pmok";
  PmokLoader::PMOKData room = NewProject();
  // Objects are looked up by uid, so the tutorial's need others than those of the open room to be
  // told apart.
  for (auto& object : room.sceneList.scenes[0]->data->object3DData) object->uid += " of the tutorial";
  ASSERT_TRUE(PmokLoader::CreatePmok(1, room, tutorial));
  Open();
  std::string before = Describe(FileOf("room"));
  auto loading = Get<ProjectManager>().LoadLocalData(tutorial);
  ASSERT_TRUE(RunUntil([&] { return !loading.IsRunning(); }));
  SceneObject* wall = Get<ComponentTracker>().GetObjectByUID("wall of the tutorial");
  ASSERT_TRUE(wall);
  EXPECT_EQ(wall->GetLayer(), Layer::Default) << "it can be seen";
  EXPECT_TRUE(wall->GetComponent<PlacedObject>());
  EXPECT_EQ(popups->shown.front(), "Loading object \"wall\"");
  EXPECT_EQ(popups->progress + popups->spinner, "");
  // The objects of the tutorial stand in the same world but don't belong to the project, so saving
  // must leave them out.
  ASSERT_TRUE(Save());
  EXPECT_EQ(Describe(FileOf("room")), before);

  LogCapture log;
  // A missing file must end the routine too, with a line in the log, and not keep its caller
  // waiting.
  loading = Get<ProjectManager>().LoadLocalData("/nowhere.pmok");
  ASSERT_TRUE(RunUntil([&] { return !loading.IsRunning(); }));
  EXPECT_TRUE(log.Contains("file /nowhere.pmok error to load"));
}

}  // namespace Mokura
