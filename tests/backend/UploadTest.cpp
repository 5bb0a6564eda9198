// Saving the user's files on the servers.
#include "BackendFixture.h"
#include "backend/upload/ISyncProgress.h"
#include "backend/upload/ProjectUploader.h"
#include "support/Notices.h"

namespace Mokura {

namespace {

TEST(UploadPlan, StoragePathsOfLocalFiles) {
  const std::string root = "/home/a_b_1/Temp/";  // its name has no say
  struct {
    std::string file, storagePath;  // "": none
  } const cases[] = {
      {"Creations/p1/p1.pmok", "UserProject/p1.pmok"},
      {"Creations/p1/images/cat.mokura", "UserProject/p1/images/cat.png"},
      {"Creations/p1/p1.mokura", ""},
      {"UserComponents/u7/1_u7_1_mokf-chair.mok", "UserComponents/1_u7_1_mokf-chair.mok"},
      {"UserComponents/u7/1_u7_2_mokf-chair.mok", ""},
      {"UserComponents/u7/wood-map-0.mokura", "UserComponents/wood-map-0.png"},
      {"UserComponents/u8/wood-map-0.mokura", ""},  // the place is taken
      {"android/u7/1_u7_1_mokf-lamp.mokura", "UserComponents/1_u7_1_mokf-lamp.mok"},
      {"android/videos/clip.mp4", "Video/clip.mp4"},
      {"android/videos/clip.jpg", "Video/ThumbnailVideo/clip.jpg"},
      {"Image/clip.jpg", ""},
      {"p1/Audio/song_0.mp3", "Audio/song_0.mp3"},
      {"DBrooms/p1.mokura", ""},
      {"Temp/x.mp4", ""},
      {"localFiles/sample.pmok", ""},
  };
  std::vector<std::string> files;
  std::vector<UploadItem> expected;
  for (auto& [file, storagePath] : cases) {
    files.push_back(root + file);
    if (!storagePath.empty()) expected.push_back({storagePath, root + file});
  }
  auto planned = PlanUploads(root, files);
  ASSERT_EQ(planned.size(), expected.size());
  for (size_t i = 0; i < planned.size(); ++i) {
    EXPECT_EQ(planned[i].storagePath, expected[i].storagePath) << planned[i].localPath;
  }
}

using Upload = BackendFixture;

struct SyncProgress : ISyncProgress {
  void ShowSyncProgress(const std::string& message) override { messages.push_back(message); }
  void HideSyncProgress() override { messages.push_back("hidden"); }
  std::vector<std::string> messages;
};

TEST_F(Upload, SendsWhatIsMissingAndReportsWhatFails) {
  SyncProgress progress;
  Notices notices;
  app->Bindings().Bind<ISyncProgress>().ToInstance(progress);
  app->Bindings().Bind<IPopupLayer>().ToInstance(notices);
  backend();
  const std::string restored = "storage/RestoringDataFromUser/";
  for (std::string name : {"new", "known", "refused"}) {
    ASSERT_TRUE(Files::Write(OnDevice("Creations/" + name + "/" + name + ".pmok"), "PK " + name));
  }
  ASSERT_TRUE(Files::Write(OnServer(restored + "UserProject/known.pmok"), "as it was"));
  server.Tell("/" + restored + "UserProject/refused.pmok", {.status = 503});

  auto& uploader = app->CreateObject("ProjectUploder").AddComponent<ProjectUploader>();
  ASSERT_TRUE(RunUntil([&] { return uploader.IsDone(); }));
  EXPECT_EQ(uploader.FailedCount(), 1);
  EXPECT_EQ(notices.shown, std::vector<std::string>{"1 file could not be uploaded. Please try again later."});
  EXPECT_EQ(Files::ReadText(OnServer(restored + "UserProject/new.pmok")).ValueOr(""), "PK new");
  EXPECT_EQ(Files::ReadText(OnServer(restored + "UserProject/known.pmok")).ValueOr(""), "as it was");
  EXPECT_FALSE(Files::Exists(OnServer(restored + "UserProject/refused.pmok")));
  EXPECT_EQ(progress.messages.front(), "Syncing file");
  EXPECT_EQ(progress.messages.back(), "hidden");
  EXPECT_EQ(std::count(progress.messages.begin(), progress.messages.end(), "hidden"), 1);
}

}  // namespace

}  // namespace Mokura
