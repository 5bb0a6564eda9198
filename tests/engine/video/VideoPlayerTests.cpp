/*
 * Plays short generated videos and checks that the picture on the texture is the one that belongs
 * to the player's time. Each picture has a brightness of its own: ColorOf sets it when the file is
 * made, and Frame() reads the number back from the texture. The decoder works in real time, so the
 * tests wait for conditions with RunUntil rather than count frames. The videos lie in a temporary
 * folder, which one test also serves over HTTP.
 */
#include "engine/video/VideoPlayer.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/render/MeshRenderer.h"
#include "support/MakeMedia.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"

using namespace Engine;

namespace {

// Pictures tell their number by their brightness.
std::array<uint8_t, 3> ColorOf(int frame) {
  // The twenty pictures go from 40 to 230 in steps of 10. The level has to fit into a byte, which
  // it does up to picture 21.
  uint8_t level = uint8_t(40 + frame * 10);
  return {level, level, level};
}

class VideoPlayerTests : public testing::Test {
 protected:
  // Two seconds with ten pictures each.
  std::string MakeVideo(bool hasSound, const char* name = "video.mp4") {
    MediaRecipe recipe;
    recipe.seconds = 2;
    recipe.pictureCodec = AV_CODEC_ID_H264;
    recipe.color = ColorOf;
    if (hasSound) recipe.soundCodec = AV_CODEC_ID_AAC;
    // Gives the video with sound pixels twice as wide as high, so that the same run also checks
    // the displayed width.
    recipe.pixelWidth = hasSound ? 2 : 1;
    std::string path = home.Path() + "/" + name;
    MediaMaker::Make(path, recipe);
    return path;
  }

  VideoPlayer& AddPlayer(std::string address) {
    auto& player = CreateObject("Screen").AddComponent<VideoPlayer>();
    player.SetAddress(std::move(address));
    // Adds up over all players of a test, so a test that uses several one after the other has to
    // set it back.
    player.Finished.Subscribe(player, [this] { ++ends; });
    return player;
  }

  // Frames at their real pace, since the decoder needs real time too.
  bool RunUntil(const std::function<bool()>& condition) {
    // Qualified because the member of the same name hides the function it calls.
    return Engine::RunUntil(app, condition, patience, 0.02f, std::chrono::milliseconds(5));
  }

  // Plays up to that time and waits for the picture that belongs there.
  void ExpectPictureAt(VideoPlayer& player, double time) {
    // A failed ASSERT leaves just this helper, and the calling test goes on.
    ASSERT_TRUE(RunUntil([&] { return player.Time() >= time; }));
    // Stops the clock first, so the expected number stands still while the decoder catches up.
    player.Pause();
    // At 1.05 seconds this is int(10.501) = 10. The small addition keeps a time such as 0.3, which
    // may come out a little below 3 when multiplied, from counting as the picture before.
    int frame = int(player.Time() * 10 + 0.001);
    EXPECT_TRUE(RunUntil([&] { return Frame(player) == frame; })) << Frame(player) << " instead of " << frame;
    player.Play();
  }

  // Which picture is on the texture.
  static int Frame(const VideoPlayer& player) {
    Color color = player.GetTexture()->Pixels().At(20, 20);
    // Undoes ColorOf. Rounding to the nearest ten allows for a brightness that is off by less than
    // 5 after compression.
    return int(std::lround((color.g * 255 - 40) / 10));
  }

  // Declared before the app, so it is destroyed after it, and the folder outlasts the players that
  // read from it.
  TemporaryHome home;
  App app;
  int ends = 0;
};

}  // namespace

TEST_F(VideoPlayerTests, PicturesFollowTheClockWithAndWithoutSound) {
  for (bool hasSound : {false, true}) {
    SCOPED_TRACE(hasSound);
    ends = 0;
    VideoPlayer& player = AddPlayer(MakeVideo(hasSound));
    bool isPrepared = false;
    player.Prepared.Subscribe(player, [&](VideoPlayer& prepared) {
      isPrepared = true;
      prepared.Pause();
    });
    player.Prepare();
    // Preparing must not report from inside the call, but in a later frame.
    EXPECT_FALSE(isPrepared);
    ASSERT_TRUE(RunUntil([&] { return isPrepared; }));
    // The pictures are 64 stored pixels wide; a pixel width of 2 makes that 128, and the height
    // stays.
    EXPECT_EQ(player.Width(), hasSound ? 128 : 64) << "its pixels are oblong";
    EXPECT_EQ(player.Height(), 48);
    EXPECT_NEAR(player.Length(), 2, 0.1);
    EXPECT_FALSE(player.IsPlaying());

    player.Play();
    for (double time : {0.35, 1.05, 1.55}) ExpectPictureAt(player, time);
    ASSERT_TRUE(RunUntil([&] { return !player.IsPlaying(); }));
    // After the end the last of the twenty pictures, counted from 0, stays on the texture.
    EXPECT_EQ(Frame(player), 19);
    EXPECT_EQ(ends, 1);
    // The sound gets its AudioSource on the same object, and a silent video gets none.
    EXPECT_EQ(player.GetComponent<AudioSource>() != nullptr, hasSound);
    player.Play();
    ExpectPictureAt(player, 0.25);
    // The second round writes its video to the same path, so the first player has to go before.
    Destroy(player.Owner());
  }
}

TEST_F(VideoPlayerTests, JumpsPausesAndStops) {
  VideoPlayer& player = AddPlayer(MakeVideo(true));
  player.Play();
  ASSERT_TRUE(RunUntil([&] { return player.Time() > 0.3; }));
  player.Pause();
  double time = player.Time();
  app.Run(0.5, 0.02f);
  // Compared exactly, as the clock must not move at all during half a second of pause.
  EXPECT_EQ(player.Time(), time);

  player.SetTime(1.25);  // between key pictures, while it pauses
  // 1.25 seconds fall into picture 12, which runs from 1.2 to 1.3. It has to appear although
  // nothing plays.
  ASSERT_TRUE(RunUntil([&] { return Frame(player) == 12; }));
  EXPECT_NEAR(player.Time(), 1.25, 0.01);
  player.Play();
  ExpectPictureAt(player, 1.55);
  player.Owner().SetActive(false);
  EXPECT_FALSE(player.IsPlaying());
  // Switching the object on again doesn't resume playing, so Play is called anew.
  player.Owner().SetActive(true);
  player.Play();
  ExpectPictureAt(player, 1.75);
  player.Stop();
  EXPECT_EQ(player.Time(), 0);
  ASSERT_TRUE(RunUntil([&] { return Frame(player) == 0; }));
  // Neither the jump nor switching off nor Stop counts as reaching the end.
  EXPECT_EQ(ends, 0);
}

TEST_F(VideoPlayerTests, RepeatsWhileItLoops) {
  VideoPlayer& player = AddPlayer(MakeVideo(true));
  player.loops = true;
  player.Play();
  ASSERT_TRUE(RunUntil([&] { return ends == 2; }));
  EXPECT_TRUE(player.IsPlaying());
  ExpectPictureAt(player, 0.55);
  // Changed while it plays: the round that is running still goes to its end, and its report is the
  // third.
  player.loops = false;
  ASSERT_TRUE(RunUntil([&] { return !player.IsPlaying(); }));
  EXPECT_EQ(ends, 3);
}

TEST_F(VideoPlayerTests, ShowsItsPicturesOnItsTargetAlone) {
  auto material = std::make_shared<Material>();
  VideoPlayer& player = AddPlayer(MakeVideo(false));
  auto& screen = player.Owner().AddComponent<MeshRenderer>();
  screen.SetMaterial(material);
  player.target = screen;
  player.Prepare();
  ASSERT_TRUE(RunUntil([&] { return player.IsPrepared(); }));
  app.Run(0.2, 0.02f);
  // A prepared video that hasn't been played leaves its target as it was.
  EXPECT_EQ(screen.GetMaterial()->MainTexture(), nullptr);
  player.Play();
  ASSERT_TRUE(RunUntil([&] { return player.Time() > 0.2; }));
  EXPECT_EQ(screen.GetMaterial()->MainTexture(), player.GetTexture());
  // The renderer shows the video on a material of its own, so other users of the shared one don't
  // get the picture.
  EXPECT_EQ(material->MainTexture(), nullptr);
}

TEST_F(VideoPlayerTests, PlaysFromTheNetAndReportsWhatItCantOpen) {
  MakeVideo(true);
  httplib::Server server;
  server.set_mount_point("/", home.Path());
  // Taking a free port before the thread starts makes its number known in time for the address.
  int port = server.bind_to_any_port("127.0.0.1");
  std::thread serving([&] { server.listen_after_bind(); });
  std::string host = "http://127.0.0.1:" + std::to_string(port);

  VideoPlayer& player = AddPlayer(host + "/video.mp4");
  player.Play();
  ExpectPictureAt(player, 0.5);

  // The playlist and the video it names both exist, and still the player has to refuse it, like
  // the two missing files.
  std::ofstream(home.Path() + "/list.m3u8")
      << "#EXTM3U\n#EXTINF:2,\nfile://" << home.Path() << "/video.mp4\n";
  for (std::string address :
       {host + "/missing.mp4", home.Path() + "/missing.mp4", home.Path() + "/list.m3u8"}) {
    VideoPlayer& broken = AddPlayer(address);
    std::string error;
    broken.Failed.Subscribe(broken, [&](const std::string& message) { error = message; });
    broken.Play();
    EXPECT_TRUE(RunUntil([&] { return !error.empty(); })) << address;
    EXPECT_FALSE(broken.IsPlaying());
  }
  server.stop();
  // Must be reached on every way out, because destroying a thread that hasn't been joined ends the
  // program.
  serving.join();
}
