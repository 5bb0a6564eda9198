#include "engine/storage/Storage.h"

#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "support/TemporaryHome.h"

using namespace Engine;

TEST(Storage, PathsStayBelowTheRoot) {
  Storage storage("/data/");
  EXPECT_EQ(*storage.Path({"Creations", "a b.é", "a b.é.pmok"}), "/data/Creations/a b.é/a b.é.pmok");
  EXPECT_EQ(*storage.NestedPath("android/animals/cat.mokura"), "/data/android/animals/cat.mokura");

  using namespace std::string_view_literals;
  for (auto name : {""sv, "."sv, ".."sv, "../x"sv, "a/b"sv, "/"sv, "a\\b"sv, "a\nb"sv, "a\0b"sv, "a\x7f"sv}) {
    EXPECT_FALSE(storage.Path({"Creations", name})) << name;
  }
  for (auto name : {""sv, "/etc"sv, "a//b"sv, "a/"sv, "a/../b"sv, "a/./b"sv, "a/b\\c"sv}) {
    EXPECT_FALSE(storage.NestedPath(name)) << name;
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
  EXPECT_EQ(Files::ListBelow(home.Path()), all) << "nothing temporary is left";
  for (auto& path : all) EXPECT_EQ(*Files::ReadText(path), "second");

  EXPECT_TRUE(Files::Delete(home.Path() + "/copy"));
  EXPECT_TRUE(Files::Delete(home.Path() + "/copy"));
  EXPECT_EQ(Files::List(home.Path()), std::vector{home.Path() + "/new"});
}

TEST(Files, FailuresSayWhatWentWrong) {
  TemporaryHome home;
  EXPECT_NE(Files::Read(home.Path() + "/none").Error().find("No such file"), std::string::npos);
  EXPECT_FALSE(Files::Read(home.Path()));
  ASSERT_TRUE(Files::Write(home.Path() + "/file", "x"));
  EXPECT_FALSE(Files::Write(home.Path() + "/file/below", "x"));
  EXPECT_FALSE(Files::Copy(home.Path() + "/none", home.Path() + "/copy"));
  EXPECT_EQ(Files::ListBelow(home.Path()).size(), 1u);
}

namespace {

class PreferencesTest : public testing::Test {
 protected:
  // Each time as if the app was started anew.
  void Run(const std::function<void(Preferences&)>& use) {
    App app;
    use(app.Service<Preferences>());
  }
  TemporaryHome home;
  std::string file = home.Path() + "/preferences.json";
};

}  // namespace

TEST_F(PreferencesTest, ValuesOutliveTheApp) {
  Run([](Preferences& preferences) {
    preferences.SetInt("DeviceLevel", 2);
    preferences.SetFloat("MarkerVersion", 2.1f);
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

TEST_F(PreferencesTest, ADamagedFileGivesWayToTheLastGoodOne) {
  Run([](Preferences& preferences) {
    preferences.SetInt("count", 1);
    preferences.Save();
    preferences.SetInt("count", 2);
  });
  std::string whole = *Files::ReadText(file);
  for (int round = 0; round < 2; ++round) {  // the damaged file must not replace the good one either
    ASSERT_TRUE(Files::Write(file, whole.substr(0, whole.size() / 2)));
    Run([](Preferences& preferences) {
      EXPECT_EQ(preferences.GetInt("count"), 1);
      preferences.SetText("note", "new");
    });
  }
}

TEST_F(PreferencesTest, ChangesAreWrittenWhileTheAppRuns) {
  App app;
  app.Service<Preferences>().SetInt("count", 1);
  app.Run(1.1);
  EXPECT_TRUE(Files::Exists(file));
}
