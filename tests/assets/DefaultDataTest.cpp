/*
 * Checks the copying of files that come with the app to the device, on a first start, after a
 * change of version and for the tutorial's files. The fixture builds a small folder of resources
 * in a temporary home and points MOKURA_RESOURCES at it. Start runs one copy to its end and
 * returns the cube's text on the device, so a test writes a resource, starts, and compares.
 */
#include <gtest/gtest.h>

#include "assets/objects/DefaultDataCopier.h"
#include "backend/Backend.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

class DefaultData : public testing::Test {
 protected:
  DefaultData() {
    Settings::Text("appVersion");  // reads the app's own resources
    BundleWriter list;
    list.AddText("AssetBundleManifest", "basic/cube\nanimals/cat");
    WriteResource("AssetBundleManifest", *list.Write());
    // Listed in the manifest as the cube is, but without a ".manifest" file of its own.
    WriteResource("animals/cat", AsBytes("cat"));
    setenv("MOKURA_RESOURCES", (home.Path() + "/resources").c_str(), true);
  }
  ~DefaultData() override {
    // Environment variables belong to the whole process and would reach the tests that follow. The
    // second is set by only one test, but unsetting a missing variable does no harm.
    unsetenv("MOKURA_RESOURCES");
    unsetenv("MOKURA_appVersion");
  }

  static Bytes AsBytes(std::string_view text) { return Bytes(text.begin(), text.end()); }
  void WriteResource(const std::string& name, const Bytes& content) {
    ASSERT_TRUE(Files::Write(home.Path() + "/resources/AssetData/" + name, content));
  }
  void WriteCube(std::string_view text) {
    WriteResource("basic/cube", AsBytes(text));
    WriteResource("basic/cube.manifest", AsBytes("manifest"));
  }
  // What the device has then.
  std::string Start() {
    bool isDone = false;
    DefaultDataCopier::ExecuteCopyDefaultData(Backend::Instance(), true, false, [&] { isDone = true; });
    EXPECT_TRUE(RunUntil(app, [&] { return isDone; }));
    EXPECT_FALSE(DefaultDataCopier::IsCopyingDefaultData());
    // "none" stands for a file that isn't there, so that a failed copy can be compared like any
    // other result.
    return Files::ReadText(Backend::Instance().saveDataPath + "android/basic/cube").ValueOr("none");
  }

  // Members are destroyed in reverse order, so the app ends before its home folder goes.
  // `preferences` refers into `app` and has to come after it.
  TemporaryHome home;
  App app;
  Preferences& preferences = app.Service<Preferences>();
};

TEST_F(DefaultData, AreThereAfterTheFirstStartWithoutANetwork) {
  EXPECT_EQ(Start(), "none") << "it can't be read yet";
  // A failed copy must leave no version behind, or the next start would take the work as done.
  EXPECT_FALSE(preferences.Has("assetBundleVersion") || preferences.Has("versionapp"));
  WriteCube("first");
  EXPECT_EQ(Start(), "first");
  EXPECT_EQ(preferences.GetText("versionapp"), Settings::Text("appVersion"));
  EXPECT_FALSE(Files::Exists(Backend::Instance().saveDataPath + "android/animals/cat"))
      << "nobody looks for it";
}

TEST_F(DefaultData, ChangeWithTheAppsVersion) {
  WriteCube("first");
  Start();
  preferences.SetInt("OpenProject", 12);
  std::string old = Backend::Instance().saveDataPath + "slot/old";
  ASSERT_TRUE(Files::Write(old, std::string_view("old")));
  // The resource changes but the version doesn't, so the device keeps "first" and the saved slot.
  WriteCube("second");
  EXPECT_EQ(Start(), "first");
  EXPECT_TRUE(Files::Exists(old));
  // A different version makes the next start copy again. It also clears the slot folder's old file
  // and forgets the open project.
  setenv("MOKURA_appVersion", "77.0", true);
  EXPECT_EQ(Start(), "second");
  EXPECT_FALSE(Files::Exists(old));
  EXPECT_FALSE(preferences.Has("OpenProject"));
  EXPECT_EQ(preferences.GetText("assetBundleVersion"), "77.0");
}

TEST_F(DefaultData, FilesOfTheTutorialAreRenewedUnlessTheUserHasChangedThem) {
  const std::string place = Backend::Instance().saveDataPath + "localFiles/";
  // This file was there before any copy was made, so there is no sign that the user changed it,
  // and it gets replaced.
  ASSERT_TRUE(Files::Write(place + "icon", "from an older app"));
  WriteResource("localFiles/filelist.txt", AsBytes("room\nicon\n"));
  // Gives both resources the same text, copies, and returns what the device has as "room, icon".
  auto copy = [&](std::string_view text) {
    for (const char* name : {"room", "icon"}) WriteResource(std::string("localFiles/") + name, AsBytes(text));
    auto copying = Backend::Instance().StartRoutine(DefaultDataCopier::CopySampleProjects({}));
    EXPECT_TRUE(RunUntil(app, [&] { return !copying.IsRunning(); }));
    return Files::ReadText(place + "room").ValueOr("") + ", " + Files::ReadText(place + "icon").ValueOr("");
  };
  EXPECT_EQ(copy("first"), "first, first");
  // "room" now differs from what was copied last and is kept. "icon" is as the copy left it and
  // takes the new text.
  ASSERT_TRUE(Files::Write(place + "room", "mine"));
  EXPECT_EQ(copy("second"), "mine, second");
}

}  // namespace

}  // namespace Mokura
