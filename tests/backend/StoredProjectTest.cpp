// A project on the device is changed whole or not at all.
#include "backend/projects/StoredProject.h"

#include <gtest/gtest.h>

#include "backend/projects/GuestProject.h"
#include "engine/storage/Files.h"
#include "support/BrokenOff.h"
#include "support/TemporaryHome.h"
#include "support/local_service/SampleProject.h"

namespace Mokura {

namespace {

// Works on real files in a temporary home. Where() and At() build new objects at each call, so a
// test sees what is on the disk and not what an earlier object remembers. Both need home_, so
// BeginAnew() comes first.
class StoredProjectTest : public testing::Test {
 protected:
  // In memory: hundreds of homes would wait for the disk.
  StoredProjectTest() { setenv("TMPDIR", "/dev/shm", 1); }
  ~StoredProjectTest() override { unsetenv("TMPDIR"); }

  Locations Where() const { return Locations(home_->Path(), "", nullptr); }
  StoredProject At(const std::string& id) const { return StoredProject(id, Where()); }

  // A project with one picture, as a plain project file has it.
  static PmokLoader::PMOKData Project(const std::string& id, const std::string& scene) {
    SampleProject sample;
    *sample.data.metadata = {id, "Mira"};
    sample.data.sceneSettings->sceneInfos[0]->sceneAlias = scene;
    sample.Scene().imageData.push_back(std::make_shared<ImageObjectData>());
    sample.Scene().imageData[0]->imgHash = "photo";
    return sample.data;
  }
  static StoredProject::Contents Contents(const std::string& id, const std::string& scene) {
    RoomDB record("Garden", "Mira");
    record.ID = id;
    auto project = Project(id, scene);
    return {record, *PmokLoader::EncodePmok(1, project), ToBytes(std::string_view("its last view"))};
  }
  void BeginAnew() {
    home_ = std::make_unique<TemporaryHome>();
    ASSERT_TRUE(Files::Write(*Where().ProjectPicture("garden", "photo"), "a photo"));
    // The empty version says that the writer knows of no project there; writing over an existing
    // one takes that project's version.
    ASSERT_TRUE(At("garden").Write(Contents("garden", "old"), ""));
  }

  // What a user finds on the home page: "garden: old". A project that isn't whole says so.
  std::vector<std::string> Found() const {
    std::vector<std::string> found;
    // Folders without a project file are passed over, while a project that lacks its picture or
    // record, or can't be read, is listed as broken. The tests compare whole lists, so they also
    // rely on the order, such as "copy" before "garden".
    for (const StoredProject& stored : StoredProject::All(Where()).Take()) {
      if (!stored.HasFile()) continue;
      auto project = stored.Read();
      bool hasPicture =
          Files::ReadText(*Where().ProjectPicture(stored.Id(), "photo")).ValueOr("") == "a photo";
      bool isWhole = project && hasPicture && stored.Record();
      found.push_back(stored.Id() + ": " +
                      (isWhole ? (*project)->sceneSettings->sceneInfos[0]->sceneAlias : "broken"));
    }
    return found;
  }

  std::unique_ptr<TemporaryHome> home_;
};

using States = std::vector<std::vector<std::string>>;

// Breaks off each kind of change at its first step, then at its second and so on, until it runs
// through unbroken. Wherever it ended, the next start must find one of the row's states and
// nothing half done, and repeating the change must lead to the last state.
TEST_F(StoredProjectTest, IsWholeWhereverAChangeEnds) {
  struct {
    const char* title;
    std::function<bool()> change;
    States ends;  // the last one is that of success
  } const rows[] = {
      {"save",
       [&] { return At("garden").Write(Contents("garden", "new"), At("garden").Version()).Ok(); },
       {{"garden: old"}, {"garden: new"}}},
      {"copy",
       [&] {
         RoomDB record("Copy", "Jonas");
         record.ID = "copy";
         // The picture is first placed with the project "guest", from which TakeIn then gets it
         // for the copy.
         return Files::Share(*Where().ProjectPicture("garden", "photo"),
                             *Where().ProjectPicture("guest", "photo")) &&
                At("copy").TakeIn(**At("garden").Read(), record, "guest");
       },
       {{"garden: old"}, {"copy: old", "garden: old"}}},
      {"move", [&] { return At("garden").MoveTo("published").Ok(); }, {{"garden: old"}, {"published: old"}}},
      {"delete", [&] { return At("garden").Delete().Ok(); }, {{"garden: old"}, {}}},
  };
  for (auto& row : rows) {
    for (Break how : {Break::Kill, Break::Refuse}) {
      for (int step = 1;; ++step) {
        // Each step needs a fresh home, since the change before has altered the old one.
        BeginAnew();
        BrokenOff end = BreakOff(how, step, row.change);
        SCOPED_TRACE(std::string(row.title) + (how == Break::Kill ? ", killed" : ", refused") + " at step " +
                     std::to_string(step));
        // A refused change goes on running and can report, so its report has to agree with the
        // files. After a kill there is nobody to report.
        if (how == Break::Refuse) EXPECT_EQ(end.hasSucceeded, Found() == row.ends.back());
        StoredProject::FinishMoves(Where());  // as the next start does
        EXPECT_NE(std::ranges::find(row.ends, Found()), row.ends.end()) << testing::PrintToString(Found());
        if (Found() != row.ends.back()) EXPECT_TRUE(row.change()) << "it is taken up again";
        EXPECT_EQ(Found(), row.ends.back());
        if (end.isBroken) continue;
        // The first unbroken run must come at step 3 or later, so at least two steps were really
        // broken. Otherwise the loop would pass without having tested anything.
        EXPECT_GT(step, 2);
        break;
      }
    }
  }
}

TEST_F(StoredProjectTest, KeepsItsNameWhereNoneTakesItsPlace) {
  RoomDB record("Volcano", "Mira");
  record.ID = "garden";
  auto other = Project("garden", "new");
  bool isBroken = true;
  for (int step = 1; isBroken; ++step) {
    BeginAnew();
    // TakeIn replaces both the contents and the name. When a step is refused, the two must agree:
    // "Volcano" with the new scene or "Garden" with the old one, never a mixture.
    BrokenOff end =
        BreakOff(Break::Refuse, step, [&] { return At("garden").TakeIn(other, record, "").Ok(); });
    isBroken = end.isBroken;
    EXPECT_EQ((*At("garden").Record())->Name, end.hasSucceeded ? "Volcano" : "Garden") << "step " << step;
    EXPECT_EQ(Found(), States{{end.hasSucceeded ? "garden: new" : "garden: old"}}[0]) << "step " << step;
  }
}

TEST_F(StoredProjectTest, IsWrittenOnlyOverTheVersionThatItsWriterKnows) {
  BeginAnew();
  std::string known = At("garden").Version();
  ASSERT_TRUE(At("garden").Rename("My garden"));  // by another window, which then saves
  // Still succeeds with the version read before the rename, so a new name alone doesn't change the
  // version. The record in these contents says "Garden", yet the name given by the user stays.
  std::string theirs = *At("garden").Write(Contents("garden", "theirs"), known);
  // The same known version is used a second time, but the write above has replaced it, so this
  // writer has to be told instead of overwriting.
  EXPECT_TRUE(At("garden").Write(Contents("garden", "mine"), known).Is(Cause::ChangedByOther));
  EXPECT_EQ(Found(), std::vector<std::string>{"garden: theirs"});
  EXPECT_EQ((*At("garden").Record())->Name, "My garden");

  RoomDB servers("Server's garden", "Mira");
  servers.ID = "garden";
  servers.Sync = true;
  ASSERT_TRUE(At("garden").WriteRecord(servers));
  EXPECT_EQ((*At("garden").Record())->Name, "My garden") << "it was changed here";

  ASSERT_TRUE(At("garden").MoveTo("published"));
  EXPECT_EQ(At("garden").WhereMoved(), "published");
  // A move keeps the version, so a window that knew the project under its old id can go on saving
  // under the new one.
  EXPECT_EQ(At("published").Version(), theirs);
  ASSERT_TRUE(At("published").Delete());
  EXPECT_FALSE(At("published").Write(Contents("published", "mine"), theirs)) << "it was deleted";
  // An id becomes part of a path, so one that leads upwards is refused.
  EXPECT_EQ(At("../garden").Write(Contents("garden", "mine"), "").Ok(), false);
}

// From a backup, or by a program that synchronises folders.
TEST_F(StoredProjectTest, KeepsAllThatItHasWhenItsOldFileComesBack) {
  BeginAnew();
  std::string backup = home_->Path() + "/backup", folder = *Where().ProjectFolder("garden"),
              record = *Where().ProjectRecord("garden");
  using std::filesystem::last_write_time;
  // Copying gives a file a new time, while a backup may bring back the old one. comeBack sets this
  // time again, so the returning file looks as old as it is.
  auto time = last_write_time(*Where().ProjectFile("garden"));
  ASSERT_TRUE(Files::Copy(folder, backup) && Files::Copy(record, backup + "/record"));
  ASSERT_TRUE(At("garden").MoveTo("published"));
  auto comeBack = [&](const std::vector<std::string>& names) {
    for (auto& name : names) ASSERT_TRUE(Files::Copy(backup + "/" + name, folder + "/" + name));
    ASSERT_TRUE(Files::Copy(backup + "/record", record));
    last_write_time(folder + "/garden.pmok", time);
    StoredProject::FinishMoves(Where());
  };
  ASSERT_TRUE(Files::Write(*Where().ProjectPicture("published", "another"), "another photo"));
  // The second round shows that the old id is still known as moved after the first return was
  // cleared away. The picture added since the move must survive both.
  for (int times = 0; times < 2; ++times) {
    comeBack({"garden.pmok"});
    EXPECT_EQ(Found(), std::vector<std::string>{"published: old"});
    EXPECT_TRUE(Files::Exists(*Where().ProjectPicture("published", "another")));
  }
  // The returning folder has the photo that the moved project lost. It has to be handed over
  // before the old folder goes.
  ASSERT_TRUE(Files::Delete(*Where().ProjectPicture("published", "photo")));
  comeBack({"garden.pmok", "images"});
  EXPECT_EQ(Found(), std::vector<std::string>{"published: old"}) << "it gets what it lacks";

  std::string file = *Where().ProjectFile("published");
  ASSERT_TRUE(Files::Write(file, "damaged"));
  // With equal times, nothing but its content shows that the published file is damaged. The
  // returned project is then the one readable copy and must stay under its old id.
  last_write_time(file, time);
  comeBack({"garden.pmok", "images"});
  EXPECT_EQ(Found(), (std::vector<std::string>{"garden: old", "published: broken"}));
}

TEST_F(StoredProjectTest, IsFoundByItsEarlierIds) {
  BeginAnew();
  auto find = [&](const std::string& id) { return StoredProject::Find(id, Where()).Id(); };
  // Leaves two notes, garden to second and second to third, and Find has to follow both.
  ASSERT_TRUE(At("garden").MoveTo("second") && At("second").MoveTo("third"));
  EXPECT_EQ(find("garden"), "third");

  // A project that really lies under an id comes before the note of an earlier move. Writing it
  // also ends that note: after the deletion below, "garden" no longer leads to "third".
  ASSERT_TRUE(At("garden").Write(Contents("garden", "another"), ""));
  EXPECT_EQ(find("garden"), "garden");
  ASSERT_TRUE(At("garden").Delete());
  EXPECT_EQ(find("garden"), "garden");

  ASSERT_TRUE(At("third").Delete());
  EXPECT_EQ(find("second"), "third") << "the servers may know it";
  // Now second leads to third and third back to second. Find has to notice the circle and gives
  // back the id it was asked for.
  ASSERT_TRUE(Files::Write(*Where().ProjectFolder("third") + "/moved", R"({"id": "second"})"));
  EXPECT_EQ(find("second"), "second") << "there is no end";
}

// Files that were only looked at when the app crashed, and when another window still shows them.
TEST_F(StoredProjectTest, WhatGuestsHaveLeftGoesAtTheNextStart) {
  BeginAnew();
  // A user's project whose id merely looks like a guest's. It has a record and a project file,
  // unlike the two guests below, which have only pictures and a sound.
  ASSERT_TRUE(At("garden").MoveTo("guest-garden"));
  for (const char* guest : {"guest-1", "guest-2"})
    ASSERT_TRUE(Files::Write(*Where().ProjectPicture(guest, "photo"), "theirs"));
  ASSERT_TRUE(Files::Write(*Where().Sound("guest-1", "sea.ogg", 1), "theirs"));
  {
    // Stands for the window that still shows guest-2. The lock ends with this block, and then the
    // same call deletes the folder that it spared before.
    auto lock = FolderLock::Take(*Where().ProjectFolder("guest-2"));
    GuestProject::DeleteAbandoned(Where());
    EXPECT_FALSE(Files::Exists(*Where().ProjectFolder("guest-1")));
    EXPECT_FALSE(Files::Exists(Where().SaveData() + "guest-1")) << "where its sounds were";
    EXPECT_TRUE(Files::Exists(*Where().ProjectPicture("guest-2", "photo")));
  }
  GuestProject::DeleteAbandoned(Where());
  EXPECT_FALSE(Files::Exists(*Where().ProjectFolder("guest-2")));
  EXPECT_EQ(Found(), std::vector<std::string>{"guest-garden: old"}) << "that is the user's own";
}

}  // namespace

}  // namespace Mokura
