/*
 * Plays, refuses and edits videos in a small world whose clips come from a test server. A fixture
 * puts a record into scene 1, has the manager load it and hands back the controller made for it.
 * Preparing, playing and failing take time, so the tests let the app run until a condition holds,
 * and then read the player, the button, the placeholder or the scene's records. One switch takes
 * the web away, which tells a copy on the device from a stream.
 */
#include "backend/Locations.h"
#include "core/events/ImageEditEvents.h"
#include "core/events/ProjectEvents.h"
#include "engine/storage/Files.h"
#include "scene_objects/media/MediaWorld.h"
#include "scene_objects/media/VideoManager.h"

namespace Mokura {

namespace {

class Videos : public MediaWorld {
 protected:
  Videos() {
    // Both variables are set before the manager is added, so that it finds them whenever it reads
    // them. The info service lies under /videos, which is why a test puts its answer at
    // videos/get_video_info.
    setenv("MOKURA_videoInfoService", server.At("/videos").c_str(), 1);
    setenv("MOKURA_videoThumbnails", server.At("").c_str(), 1);
    manager = holder.AddComponent<VideoManager>([&](VideoManager& made) { made.videoHolder = holder; });
  }
  ~Videos() override {
    unsetenv("MOKURA_videoInfoService");
    unsetenv("MOKURA_videoThumbnails");
  }

  // The url serves as uid and as address, so SavedAddress can find the record by it. The scene and
  // the manager get the same record.
  YoutubeSimplifiedController& Load(const std::string& url, bool autoPlay, bool previewMode = true) {
    auto record = NewRecord<VideoObjectData>(url, "0");
    record->videoURL = url;
    record->autoPlay = autoPlay;
    record->sensGreenScreen = 0.4f;
    Scene(1)->SceneData->SetVideoData(record);
    manager->ResetLoadedUniqueObjects();
    RecordList<VideoObjectData> records;
    records.push_back(record);
    manager->LoadData(records, previewMode, true, Scene(1), nullptr);
    // What was loaded last is taken to be the last child of the holder, so videos of earlier calls
    // may still hang there.
    return *holder.Child(holder.ChildCount() - 1)->GetComponent<YoutubeSimplifiedController>();
  }
  // Has the scene's data updated first; without that the record would merely show what Load put
  // in.
  std::string SavedAddress(const std::string& uid) {
    SceneObjectCreationExtension::UpdateCurrentSceneData(*model);
    return Scene(1)->SceneData->videoData.Find(uid)->videoURL;
  }
  // A player can say that it plays before a picture has moved, so some time of the clip must have
  // passed too.
  static bool Moves(YoutubeSimplifiedController& video) {
    return video.videoPlayer->IsPlaying() && video.videoPlayer->Time() > 0.1;
  }
  static bool HasFailed(YoutubeSimplifiedController& video) { return video.errorMark->IsActiveSelf(); }

  SceneObject& holder = app.CreateObject("videos");
  Ref<VideoManager> manager;
};

}  // namespace

TEST_F(Videos, PlayInTheScenesThatShowThem) {
  std::string url = MakeVideo("clip.mp4");
  // This picture is green, so the red pixel looked for below can't come from it but only from the
  // clip.
  ASSERT_TRUE(Files::Write(Web("clip.jpg"), EncodePng(Picture(16, 12, Color::Green))));
  YoutubeSimplifiedController& video = Load(url, true);
  EXPECT_EQ(video.Owner().Name(), "VidObj000");
  EXPECT_TRUE(video.placeholder->IsActiveSelf());
  ASSERT_TRUE(RunUntil([&] { return Moves(video); }));
  EXPECT_FALSE(video.playBtn->IsActiveSelf());
  EXPECT_FALSE(video.placeholder->IsActiveSelf());
  // 6.75 is three quarters of 9: the surface has taken a shape of 4 to 3.
  EXPECT_EQ(video.renderVideoObject->LocalScale(), Vec3(9, 6.75f, 9));
  EXPECT_TRUE(RunUntil([&] {
    Color color = video.targetRender->GetMaterial()->MainTexture()->Pixels().At(8, 8);
    return color.r > 0.6f && color.g < 0.2f;
  }));

  GoTo(2);
  EXPECT_FALSE(video.videoPlayer->IsPlaying());
  // Running on in the other scene would reveal a start that comes late, for example from a
  // preparation still under way.
  app.Run(2);
  EXPECT_FALSE(video.videoPlayer->IsPlaying());
  GoTo(1);
  EXPECT_TRUE(RunUntil([&] { return Moves(video); }));
  Raise(BuildModeEvents::PreviewVideoEvent(false));
  EXPECT_FALSE(video.videoPlayer->IsPlaying());
  EXPECT_TRUE(RunUntil([&] { return video.playBtn->IsActiveSelf(); }));
}

TEST_F(Videos, PlayFromTheDeviceAndKeepTheirAddress) {
  std::string url = MakeVideo("clip.mp4");
  std::string cached = *Locations::Instance().Video(url);
  // The clip is put where Locations keeps the device's copy of this url. With the web switched
  // off, only that copy can play.
  ASSERT_TRUE(Files::Copy(Web("clip.mp4"), cached));
  isOffline = true;
  YoutubeSimplifiedController& video = Load(url, true);
  ASSERT_TRUE(RunUntil([&] { return Moves(video); }));
  // The record keeps the address in the web, not the path of the copy that was played.
  EXPECT_EQ(SavedAddress(url), url);
  Destroy(video.Owner());

  isOffline = false;
  // Now the copy is no video. Playing has to fall back to the web, and the useless copy must be
  // gone afterwards.
  ASSERT_TRUE(Files::Write(cached, "broken"));
  YoutubeSimplifiedController& streamed = Load(url, true);
  EXPECT_TRUE(RunUntil([&] { return Moves(streamed); }));
  EXPECT_FALSE(Files::Exists(cached));
}

TEST_F(Videos, BehindLinksAreFoundAndTheLinkStays) {
  MakeVideo("stream.mp4");
  ASSERT_TRUE(Files::Write(Web("videos/get_video_info"),
                           R"({"info": [{"formats": [{"height": 360, "acodec": "mp4a.40.2", "url": ")" +
                               server.At("/stream.mp4") + "\"}]}]}"));
  // The query and the fragment belong to the link and have to come through unchanged, both after
  // the failure and after the stream was found.
  std::string link = "https://videos.example.org/watch?v=abc&list=1#2";
  isOffline = true;
  YoutubeSimplifiedController& video = Load(link, false);
  ASSERT_TRUE(RunUntil([&] { return HasFailed(video); }));
  EXPECT_EQ(SavedAddress(link), link);

  isOffline = false;
  // A tap on a failed video tries again, and plays it although autoPlay is off.
  video.OnButtonClick();
  EXPECT_TRUE(RunUntil([&] { return Moves(video); }));
  EXPECT_FALSE(HasFailed(video));
  EXPECT_EQ(SavedAddress(link), link);
}

TEST_F(Videos, ThatCantPlaySayOnlySo) {
  YoutubeSimplifiedController& video = Load(server.At("/lost.mp4"), true);
  EXPECT_TRUE(RunUntil([&] { return HasFailed(video); }));
  EXPECT_FALSE(video.loadingContent->IsActiveSelf());
  // This clip exists and could be played, so the refusal of both spellings comes from the address
  // being local, not from a lost file.
  MakeVideo("private.mp4");
  for (const std::string& local : {Web("private.mp4"), "file://" + Web("private.mp4")}) {
    YoutubeSimplifiedController& refused = Load(local, true);
    EXPECT_TRUE(RunUntil([&] { return HasFailed(refused); })) << local;
  }
  // No address is no failure: the video waits with its button and without the error mark.
  YoutubeSimplifiedController& empty = Load("", true);
  app.Run(3);
  EXPECT_FALSE(HasFailed(empty));
  EXPECT_TRUE(empty.playBtn->IsActiveSelf());
}

TEST_F(Videos, ObeyTapsWhileTheProjectIsWatched) {
  YoutubeSimplifiedController& video = Load(MakeVideo("clip.mp4"), false, false);
  auto tap = [&] {
    video.OnButtonClick();
    app.Run(0.1);
  };
  ASSERT_TRUE(RunUntil([&] { return video.videoPlayer->IsPrepared(); }));
  tap();
  EXPECT_FALSE(video.IsPlaying()) << "while it is edited";
  Raise(BuildModeEvents::PreviewVideoEvent(true));
  tap();
  EXPECT_TRUE(RunUntil([&] { return Moves(video); }));
  tap();
  // The wait would show a player that goes on by itself after the tap that paused it.
  app.Run(1);
  EXPECT_FALSE(video.videoPlayer->IsPlaying());
  tap();
  EXPECT_TRUE(RunUntil([&] { return video.videoPlayer->IsPlaying(); }));
  // Nobody taps here; the button comes back because the clip has run out.
  EXPECT_TRUE(RunUntil([&] { return video.playBtn->IsActiveSelf(); })) << "at its end";
}

TEST_F(Videos, AreMadeAndChangedInTheEditor) {
  VideoManager::ImportSettings settings;
  settings.SceneFileId = "1";
  YoutubeSimplifiedController& video = manager->Create(settings);
  // The second video is left as it was made. Its empty address and plain shader show below that
  // changes to the first stay with the first.
  YoutubeSimplifiedController& other = manager->Create(settings);
  EXPECT_NEAR(video.Owner().Position().y, 27 / 32.0f, 1e-5);
  app.Run(0.5);
  std::string url = MakeVideo("clip.mp4");
  video.SetUrl(url);
  video.SetThumbnailVideo();
  video.SetLooping(true);
  video.greenScreenVideo = true;
  video.SetSensitivityGreenScreen(0.7f);
  auto& records = Scene(1)->SceneData->videoData;
  ASSERT_EQ(records.size(), 2u);
  EXPECT_EQ(records[0]->videoURL, url);
  EXPECT_TRUE(records[0]->loop && records[0]->greenScreen);
  EXPECT_EQ(records[0]->sensGreenScreen, 0.7f);
  EXPECT_EQ(records[1]->videoURL, "");
  EXPECT_EQ(video.targetRender->GetMaterial()->Shader(), "Mokura/Chromakey");
  EXPECT_EQ(video.targetRender->GetMaterial()->GetFloat("_Sens"), 0.7f);
  EXPECT_EQ(other.targetRender->GetMaterial()->Shader(), "Unlit/Transparent");

  video.StartRoutine(video.ReplayVideo());
  EXPECT_TRUE(RunUntil([&] { return Moves(video); }));
  // An empty address stops the player at once, while the placeholder may take a few frames to
  // return.
  video.SetUrl("");
  EXPECT_FALSE(video.videoPlayer->IsPlaying());
  EXPECT_TRUE(RunUntil([&] { return video.placeholder->IsActiveSelf(); }));
}

}  // namespace Mokura
