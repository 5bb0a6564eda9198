/*
 * Tests path checks, file operations and preferences in a temporary home folder, with two system
 * calls replaced for the whole test program. The fsync defined here records its calls while
 * diskCalls holds a list, and fails while isDiskBroken is set; the fchmod refuses every call. Both
 * switches are globals, so the test that uses them puts them back before it ends. The preferences
 * tests create a new App for each run, so a later run begins with a service of its own and has to
 * find its values in the file.
 */
#include "engine/storage/Storage.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <optional>

#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/TaskPool.h"
#include "support/TemporaryHome.h"

using namespace Engine;

namespace {
std::optional<std::vector<std::string>> diskCalls;  // what was brought to the disk
bool isDiskBroken = false;
}  // namespace

// Stands in for the system's: nothing here can cut the power.
extern "C" int fsync(int handle) {
  struct stat status;
  // Only a descriptor arrives here, so fstat has to tell whether a folder or a file is being
  // synced.
  if (diskCalls && fstat(handle, &status) == 0)
    diskCalls->push_back(S_ISDIR(status.st_mode) ? "folder" : "file");
  // errno means something only after a return of -1, so it can be set on success too.
  errno = EIO;
  return isDiskBroken ? -1 : 0;
}
// As on sticks and shares that keep no rights.
extern "C" int fchmod(int, mode_t) {
  errno = EPERM;
  return -1;
}

TEST(Storage, PathsStayBelowTheRoot) {
  Storage storage("/data/");
  EXPECT_EQ(*storage.Path({"Creations", "a b.é", "a b.é.pmok"}), "/data/Creations/a b.é/a b.é.pmok");
  EXPECT_EQ(*storage.NestedPath("android/animals/cat.mokura"), "/data/android/animals/cat.mokura");

  using namespace std::string_view_literals;
  // The sv literals carry their length: "a\0b" arrives as three characters, where a plain C string
  // would end after the a.
  for (auto name : {""sv, "."sv, ".."sv, "../x"sv, "a/b"sv, "/"sv, "a\\b"sv, "a\nb"sv, "a\0b"sv, "a\x7f"sv}) {
    EXPECT_FALSE(storage.Path({"Creations", name})) << name;
  }
  // Here a slash separates parts, so a/b would pass, unlike in Path; an empty part, a dot part or
  // a leading or closing slash is still refused.
  for (auto name : {""sv, "/etc"sv, "a//b"sv, "a/"sv, "a/../b"sv, "a/./b"sv, "a/b\\c"sv}) {
    EXPECT_FALSE(storage.NestedPath(name)) << name;
  }
}

TEST(Storage, BelongsToItsUserAlone) {
  TemporaryHome home;
  // The first round finds a folder with rights 0755 that must be narrowed, the second finds none
  // and must create it; both have to end at 0700.
  for (bool isNew : {false, true}) {
    if (isNew) ASSERT_TRUE(Files::Delete(home.Path()));
    if (!isNew) ASSERT_EQ(chmod(home.Path().c_str(), 0755), 0);
    App app;
    app.Service<Storage>();
    EXPECT_EQ(std::filesystem::status(home.Path()).permissions(), std::filesystem::perms::owner_all);
  }
}

TEST(Files, AreWrittenWholeMovedCopiedAndDeleted) {
  TemporaryHome home;
  std::string folder = home.Path() + "/project", file = folder + "/images/a.png";
  ASSERT_TRUE(Files::Write(file, "first"));
  ASSERT_TRUE(Files::Write(file, "second"));
  ASSERT_TRUE(Files::Copy(folder, home.Path() + "/copy"));
  ASSERT_TRUE(Files::Move(folder, home.Path() + "/new/place"));
  EXPECT_FALSE(Files::Exists(folder));

  std::vector<std::string> all{home.Path() + "/copy/images/a.png", home.Path() + "/new/place/images/a.png"};
  // The list holds files and no folders, in sorted order, so copy comes before new.
  EXPECT_EQ(Files::ListBelow(home.Path()), all) << "nothing temporary is left";
  for (auto& path : all) EXPECT_EQ(*Files::ReadText(path), "second");

  EXPECT_TRUE(Files::Delete(home.Path() + "/copy"));
  // Deleting what is already gone counts as success.
  EXPECT_TRUE(Files::Delete(home.Path() + "/copy"));
  // Unlike ListBelow, List stays on one level and names folders too.
  EXPECT_EQ(Files::List(home.Path()), std::vector{home.Path() + "/new"});
}

TEST(Files, WhatALinkLeadsToIsShared) {
  TemporaryHome home;
  ASSERT_TRUE(Files::Write(home.Path() + "/file", "x"));
  // The target is relative: a link that was itself carried to elsewhere would look for
  // elsewhere/file, and the read below would give "nothing".
  std::filesystem::create_symlink("file", home.Path() + "/link");
  ASSERT_TRUE(Files::Share(home.Path() + "/link", home.Path() + "/elsewhere/shared"));
  EXPECT_EQ(Files::ReadText(home.Path() + "/elsewhere/shared").ValueOr("nothing"), "x");
}

TEST(Files, AreNotWrittenThroughALinkThatLiesInTheWay) {
  TemporaryHome home;
  ASSERT_TRUE(Files::Write(home.Path() + "/diary", "secret"));
  std::string name = std::filesystem::path(Files::TemporaryFor("")).filename();  // numbers follow each other
  // stoi stops at the dot. If the name ends in -7.part, the traps get 8 and 9, the numbers that
  // the Write and the Copy below would take next.
  int number = std::stoi(name.substr(name.find('-') + 1));
  for (int next = 1; next <= 2; ++next) {
    std::string trap = name.substr(0, name.find('-') + 1) + std::to_string(number + next) + ".part";
    std::filesystem::create_symlink("diary", home.Path() + "/" + trap);
  }
  ASSERT_TRUE(Files::Write(home.Path() + "/file", "x"));
  ASSERT_TRUE(Files::Copy(home.Path() + "/file", home.Path() + "/copy"));
  EXPECT_EQ(Files::ReadText(home.Path() + "/diary").ValueOr(""), "secret");
  EXPECT_EQ(Files::ReadText(home.Path() + "/copy").ValueOr(""), "x");
}

TEST(Files, FailuresSayWhatWentWrong) {
  TemporaryHome home;
  EXPECT_NE(Files::Read(home.Path() + "/none").Error().find("No such file"), std::string::npos);
  EXPECT_FALSE(Files::Read(home.Path()));
  // Opening a pipe for reading normally blocks until a writer comes, so returning at all is part
  // of what is checked.
  ASSERT_EQ(mkfifo((home.Path() + "/pipe").c_str(), 0600), 0);
  EXPECT_FALSE(Files::Read(home.Path() + "/pipe"));  // nobody will ever write into it
  ASSERT_TRUE(Files::Write(home.Path() + "/file", "x"));
  EXPECT_FALSE(Files::Write(home.Path() + "/file/below", "x"));
  // Common Linux file systems end names at 255 bytes, so 300 fail because of the name and not
  // because of the disk.
  EXPECT_TRUE(Files::Write(home.Path() + "/" + std::string(300, 'x'), "x").Is(Cause::RefusedName));
  EXPECT_TRUE(Files::Write("/proc/self/file", "x").Is(Cause::Unreachable)) << "as where a disk was";
  EXPECT_TRUE(Files::CheckFolderOf(home.Path() + "/stick/file").Is(Cause::Unreachable));
  EXPECT_TRUE(Files::Copy(home.Path() + "/none", home.Path() + "/copy").Is(Cause::Missing));
  EXPECT_TRUE(Files::ReadFolder(home.Path() + "/none").Is(Cause::Missing));
  // Only /file counts. The pipe isn't listed, and the failed calls have left no temporary file
  // behind.
  EXPECT_EQ(Files::ListBelow(home.Path()).size(), 1u);
  EXPECT_FALSE(Files::PutInPlace("/proc/self/none", home.Path() + "/file"));
  EXPECT_EQ(*Files::ReadText(home.Path() + "/file"), "x");
}

TEST(Files, ReachTheDiskBeforeTheyTakeTheirPlace) {
  TemporaryHome home;
  std::string from = home.Path() + "/from", to = home.Path() + "/new/to";
  using Calls = std::vector<std::string>;
  diskCalls = Calls();
  ASSERT_TRUE(Files::Write(from, "x"));
  // The content goes down before the folder that holds its name; the other way round, a power cut
  // could leave a name without its content.
  EXPECT_EQ(*diskCalls, (Calls{"file", "folder"}));
  diskCalls = Calls();
  ASSERT_TRUE(Files::Copy(from, to));
  // The folder new doesn't exist yet, and creating it adds a sync of its own before the usual two.
  EXPECT_EQ(*diskCalls, (Calls{"folder", "file", "folder"}));
  diskCalls.reset();

  isDiskBroken = true;
  EXPECT_TRUE(Files::Write(from, "y").Is(Cause::Unreachable));
  isDiskBroken = false;
  EXPECT_EQ(*Files::ReadText(from), "x");
  // These are from and to; a third would be a leftover of the failed write.
  EXPECT_EQ(Files::ListBelow(home.Path()).size(), 2u);
}

TEST(Files, WhatAnEndedAppLeftUnfinishedGoesAtTheNextStart) {
  TemporaryHome home;
  std::string old = Files::TemporaryFor(home.Path() + "/a/b"), fresh = Files::TemporaryFor(old);
  // It ends in .part and gets an old date too, but doesn't have a name from TemporaryFor, so
  // neither ending nor age may be enough to delete it.
  std::string own = home.Path() + "/a/notes.part";
  for (auto& path : {old, fresh, own}) ASSERT_TRUE(Files::Write(path, "x"));
  // fresh keeps its present date, as a file that a running app may still be writing.
  for (auto& path : {old, own}) {
    std::filesystem::last_write_time(path,
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(2));
  }
  App app;
  // Creating the service sets off the clean-up in the task pool, so the checks have to wait for
  // the pool first.
  app.Service<Storage>();
  app.Service<TaskPool>().WaitUntilIdle();
  EXPECT_FALSE(Files::Exists(old));
  EXPECT_TRUE(Files::Exists(fresh) && Files::Exists(own));
}

namespace {

class PreferencesTest : public testing::Test {
 protected:
  // Each time as if the app was started anew.
  void Run(const std::function<void(Preferences&)>& use) {
    // The App ends with this call, and changes that were never saved explicitly have to reach the
    // file by then.
    App app;
    use(app.Service<Preferences>());
  }
  // Must stand before file, whose initial value asks it for the path.
  TemporaryHome home;
  std::string file = home.Path() + "/preferences.json";
};

}  // namespace

TEST_F(PreferencesTest, ValuesOutliveTheApp) {
  Run([](Preferences& preferences) {
    preferences.SetInt("DeviceLevel", 2);
    preferences.SetFloat("MarkerVersion", 2.1f);
    // A float without a fraction must still come back as a float, and the key below needs escaping
    // in JSON.
    preferences.SetFloat("whole", 3);
    preferences.SetText("font \"x\"\n", "3");
    preferences.SetInt("gone", 1);
    preferences.Delete("gone");
  });
  Run([](Preferences& preferences) {
    EXPECT_EQ(preferences.GetInt("DeviceLevel", 1), 2);
    EXPECT_EQ(preferences.GetFloat("MarkerVersion"), 2.1f);
    EXPECT_EQ(preferences.GetFloat("whole"), 3);
    EXPECT_EQ(preferences.GetText("font \"x\"\n"), "3");
    EXPECT_EQ(preferences.GetInt("font \"x\"\n", 7), 7) << "another kind reads as the fallback";
    EXPECT_FALSE(preferences.Has("gone"));
    preferences.DeleteAll();
  });
  Run([](Preferences& preferences) { EXPECT_FALSE(preferences.Has("DeviceLevel")); });
}

TEST_F(PreferencesTest, WhatAnotherWindowHasChangedStays) {
  Run([&](Preferences& preferences) {
    for (auto key : {"quality", "gone", "photos"}) preferences.SetInt(key, 1);
    preferences.Save();
    ASSERT_TRUE(Files::Write(file, R"({"quality": 2, "photos": 1, "tips": 3})"));
    // photos is the only change since Save, so only it may be laid over the other window's file:
    // quality stays 2, tips stays 3, and gone stays away although this run still knew it.
    preferences.SetInt("photos", 4);
  });
  Run([](Preferences& preferences) {
    EXPECT_EQ(preferences.GetInt("quality"), 2);
    EXPECT_EQ(preferences.GetInt("tips"), 3);
    EXPECT_EQ(preferences.GetInt("photos"), 4);
    EXPECT_FALSE(preferences.Has("gone"));
  });
}

TEST_F(PreferencesTest, ADamagedFileGivesWayToTheLastGoodOne) {
  Run([](Preferences& preferences) {
    preferences.SetInt("count", 1);
    // The file holds count 1 after this and count 2 after the run, so the state with 1 becomes the
    // last good one.
    preferences.Save();
    preferences.SetInt("count", 2);
  });
  std::string whole = *Files::ReadText(file);
  for (int round = 0; round < 2; ++round) {  // the damaged file must not replace the good one either
    ASSERT_TRUE(Files::Write(file, whole.substr(0, whole.size() / 2)));
    Run([](Preferences& preferences) {
      EXPECT_EQ(preferences.GetInt("count"), 1);
      // This change makes the run write again, which is the moment when the damaged file could
      // take the good one's place.
      preferences.SetText("note", "new");
    });
  }
}

TEST_F(PreferencesTest, ChangesAreWrittenWhileTheAppRuns) {
  App app;
  app.Service<Preferences>().SetInt("count", 1);
  // The App is still alive at the check, so the file can't come from its shutdown.
  app.Run(1.1);
  app.Service<TaskPool>().WaitUntilIdle();
  EXPECT_TRUE(Files::Exists(file));
}
