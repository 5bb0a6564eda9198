/*
 * Plays sounds from a local test server and checks which are heard as scenes, markers and projects
 * change, and what is kept on disk. Records go through AudioManager, while other tests call
 * ExternalAudioPlayer directly by project and name. Both work while the app runs, so a test starts
 * something, runs the app until a condition holds or a time has passed, and then asks Playing,
 * Loudness or Kept for the outcome.
 */
#include "backend/Backend.h"
#include "core/events/ProjectEvents.h"
#include "engine/audio/Audio.h"
#include "engine/storage/Files.h"
#include "scene_objects/media/AudioManager.h"
#include "scene_objects/media/ExternalAudioPlayer.h"
#include "scene_objects/media/MediaWorld.h"
#include "support/Notices.h"

namespace Mokura {

namespace {

class Sounds : public MediaWorld {
 protected:
  std::shared_ptr<AudioObjectData> Add(int scene, const std::string& uid, const std::string& url) {
    auto record = NewRecord<AudioObjectData>(uid, "0");
    record->audioURL = url;
    record->autoPlay = record->loop = true;
    record->volume = 50;
    Scene(scene)->SceneData->SetAudioData(record);
    return record;
  }
  RoutineHandle Load(int scene) {
    return manager.LoadData(Scene(scene)->SceneData->audioData, "p", true, {}, nullptr, Scene(scene));
  }
  bool End(RoutineHandle handle) {
    return RunUntil([&] { return !handle.IsRunning(); });
  }

  // A source's object is named after its address, and cutting off the server's root leaves
  // "music.wav" or "slow/a.wav". As this is a set, two sources with the same address show up once.
  std::set<std::string> Playing() {
    std::set<std::string> names;
    for (auto* source : app.FindComponents<AudioSource>()) {
      if (source->IsPlaying()) names.insert(source->Owner().Name().substr(server.At("/").size()));
    }
    return names;
  }
  // Gives the highest sample of the last rendered sound, from 0 to 1. It lets 0.2 seconds pass
  // first, which tests with exact timing have to count in.
  float Loudness() {
    app.Run(0.2);
    int loudest = 0;
    for (int16_t sample : app.Service<Audio>().LastRendered()) loudest = std::max<int>(loudest, sample);
    return float(loudest) / INT16_MAX;
  }
  std::vector<std::string> Kept(const std::string& project) {
    return Files::List(Backend::Instance().saveDataPath + project + "/Audio");
  }

  ExternalAudioPlayer& player = ExternalAudioPlayer::Instance();
  AudioManager& manager = app.CreateObject("sounds").AddComponent<AudioManager>();
};
using Names = std::set<std::string>;

}  // namespace

TEST_F(Sounds, OfObjectsFollowTheSceneAndMusicGoesOn) {
  std::string shared = MakeSound("shared.wav"), other = MakeSound("other.wav");
  AudioManager::BGM music;
  music.path = MakeSound("music.wav");
  music.aliasName = "tune";
  // The music plays silently, so that the loudness measured below comes from shared.wav alone.
  music.volume = 0;
  for (int scene : {1, 2}) Add(scene, "a", shared);
  Add(1, "b", server.At("/lost.wav"));
  Add(2, "c", other);

  RoutineHandle loading = Load(1);
  RoutineHandle loadingMusic = manager.LoadBGM(music, "p");  // a marker was found meanwhile
  ASSERT_TRUE(End(loading) && End(loadingMusic));
  ASSERT_TRUE(End(Load(2)));
  // The uids are a, b and c. The one used in both scenes has a single object, and b has one
  // although its file can't be fetched.
  EXPECT_EQ(manager.Owner().ChildCount(), 3u) << "one for each uid";
  RunUntil([&] { return Playing().size() == 2; });
  EXPECT_EQ(Playing(), (Names{"music.wav", "shared.wav"}));
  EXPECT_NEAR(Loudness(), 0.25f, 0.02f);

  GoTo(2);
  RunUntil([&] { return Playing().size() == 3; });
  EXPECT_EQ(Playing(), (Names{"music.wav", "shared.wav", "other.wav"}));
  // Scene 3 has no sounds of its own, so those of objects stop and the music is left. Losing the
  // marker silences the music as well, and finding it brings it back.
  GoTo(3);
  app.Run(0.1);
  EXPECT_EQ(Playing(), Names{"music.wav"});
  Raise(MarkerScanEvents::MarkerLostEvent("marker", "p", nullptr));
  app.Run(0.1);
  EXPECT_EQ(Playing(), Names());
  Raise(MarkerScanEvents::MarkerFoundEvent("marker", "p", nullptr));
  app.Run(0.1);
  EXPECT_EQ(Playing(), Names{"music.wav"});
}

TEST_F(Sounds, RestWhileTheirProjectIsOutOfView) {
  for (const char* project : {"p", "q"}) {
    player.DownloadAndPlayAudioWithProp(project, MakeSound(project + std::string(".wav")), {.loop = true},
                                        AudioContextType::Default, project, {});
  }
  bool isThere = false;
  player.DownloadAudio("p", "both", MakeSound("both.wav"), {.onDownloaded = [&](auto&) { isThere = true; }});
  ASSERT_TRUE(RunUntil([&] { return Playing().size() == 2 && isThere; }));
  // One downloaded sound is played for both projects. It must go on while at least one of them is
  // in view.
  for (const char* project : {"p", "q"}) player.PlayAudio("both", true, 100, project);
  auto playing = [&](const char* marker, bool isFound) {
    isFound ? Raise(MarkerScanEvents::MarkerFoundEvent("marker", marker, nullptr))
            : Raise(MarkerScanEvents::MarkerLostEvent("marker", marker, nullptr));
    app.Run(0.1);
    return Playing();
  };
  EXPECT_EQ(playing("p", false), (Names{"q.wav", "both.wav"}));
  EXPECT_EQ(playing("q", false), Names());
  player.PlayAudio("p", true, 100);
  EXPECT_EQ(Playing(), Names()) << "it begins when its project is back";
  EXPECT_EQ(playing("p", true), (Names{"p.wav", "both.wav"}));
  // The scene belongs to p, so p.wav stops. q.wav and the sound that q shares come back with q's
  // marker.
  GoTo(2);
  EXPECT_EQ(playing("q", true), (Names{"q.wav", "both.wav"})) << "another project's scene has changed";
}

TEST_F(Sounds, DontHoldUpAProjectOnASlowNet) {
  std::atomic<bool> hasCome = false;
  MakeSound("quick.wav");
  std::string sound = Files::ReadText(Web("quick.wav")).Take();
  // The server holds its answer back until the test sets hasCome, so both loads have to finish
  // without their sounds.
  server.Get("/slow/.*", [&](auto&, auto& response) {
    while (!hasCome) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    response.set_content(sound, "audio/wav");
  });
  for (int scene : {1, 2}) Add(scene, "a", server.At("/slow/a.wav"));
  Add(2, "b", server.At("/slow/b.wav"));
  double start = app.Time().Now();
  bool isLoaded = End(Load(1)) && End(Load(2));
  double time = app.Time().Now() - start;
  GoTo(1);
  app.Run(0.1);
  // This has to be set on every way out of the test, since the server's handlers loop until they
  // see it.
  hasCome = true;
  EXPECT_TRUE(isLoaded && time < 3.5) << time;
  EXPECT_TRUE(RunUntil([&] { return Playing() == Names{"slow/a.wav"}; })) << "when it has come";
}

TEST_F(Sounds, AreKeptByVersionWithTheirProject) {
  std::string song = MakeSound("song.wav"), songbird = MakeSound("songbird.wav");
  std::filesystem::create_directories(Web("b"));
  std::string namesake = MakeSound("b/song.wav");
  // The files fetched here all last one second in the same format, so this one size serves as the
  // limit for each progress report.
  const auto size = float(std::filesystem::file_size(Web("song.wav")));
  int reports = 0;
  auto fetch = [&](const std::string& project, const std::string& url, int version) {
    std::string end;
    // Sounds in memory are dropped first, so that the result comes from the disk or the server.
    player.ClearAudio();
    player.DownloadCachedAudio(project, "x", url, version, false, 1, false,
                               {.onDownloaded = [&](auto& sound) { end = sound.nickname; },
                                .onError = [&](auto& error) { end = error; },
                                .onProgress =
                                    [&](auto&, float downloaded, float length) {
                                      ++reports;
                                      EXPECT_LE(downloaded, size);
                                      EXPECT_TRUE(length == 0 || length == size) << length << " bytes";
                                    }});
    RunUntil([&] { return !end.empty(); });
    return end;
  };
  // One name begins like another, and one file has the same name in a different folder. They still
  // need three separate files.
  for (auto& url : {song, songbird, namesake}) EXPECT_EQ(fetch("p", url, 0), "x");
  EXPECT_EQ(Kept("p").size(), 3u);
  // The part from the question mark on doesn't count as the project's name, and version 2 takes
  // the place of version 0, so there are still three files.
  EXPECT_EQ(fetch("p?action=scan", song, 2), "x");
  EXPECT_EQ(Kept("p").size(), 3u);
  ASSERT_TRUE(Files::Copy(Web("song.wav"), Web("tune")));
  for (int version : {0, 1}) EXPECT_EQ(fetch("p", server.At("/tune"), version), "x");
  EXPECT_EQ(Kept("p").size(), 4u);
  // The same version is on disk already, so asking again must not reach the server.
  int before = requests;
  EXPECT_EQ(fetch("p", song, 2), "x");
  EXPECT_EQ(requests, before);

  // A project name that leads out of the data folder still gets its sound, but no file is kept
  // there.
  EXPECT_EQ(fetch("../escape", song, 0), "x");
  EXPECT_TRUE(Kept("../escape").empty());
  EXPECT_EQ(fetch("p", server.At("/lost.wav"), 0), "error get data");
  EXPECT_GT(reports, 0);
}

TEST_F(Sounds, OfAProjectTakeTheirShareOfTheDiskAndNoMore) {
  std::string folder = Backend::Instance().saveDataPath + "p/Audio/";
  auto now = std::filesystem::file_time_type::clock::now();
  for (int age : {1, 3, 2}) {
    std::string path = folder + std::to_string(age);
    ASSERT_TRUE(Files::Write(path, ""));
    // This sets the length without writing the content. The three files come to 1350 MiB, and with
    // the new song the oldest has to go, which leaves 900 MiB and the song.
    std::filesystem::resize_file(path, 450 << 20);
    // The time is set last, because changing the size would mark the file as new.
    std::filesystem::last_write_time(path, now - std::chrono::hours(age));
  }
  bool isDone = false;
  player.DownloadAudio("p", "song", MakeSound("song.wav"), {.onDownloaded = [&](auto&) { isDone = true; }});
  ASSERT_TRUE(RunUntil([&] { return isDone; }));
  std::vector<std::string> kept = Kept("p");
  ASSERT_EQ(kept.size(), 3u);
  EXPECT_EQ(kept[0], folder + "1");
  EXPECT_EQ(kept[1], folder + "2");
}

TEST_F(Sounds, ThatFindNoRoomAreSilentAndTheUserIsToldOnce) {
  Notices notices;
  app.Bindings().Bind<IPopupLayer>().ToInstance(notices);
  // Takes all the room that is left for sounds and holds it until the test ends, so none of the
  // downloads below can be stored.
  auto taken = packedSounds.Take(packedSounds.Left());
  int silent = 0;
  for (const char* project : {"p", "p", "q"}) {
    std::string name = std::to_string(silent), url = MakeSound(name + ".wav", 50);
    player.DownloadAudio(project, name, url, {.onError = [&](auto&) { ++silent; }});
    ASSERT_TRUE(RunUntil([&, before = silent] { return silent > before; }));
  }
  // Three sounds fail but two notices appear: p fails twice and is reported once, and q has its
  // own.
  EXPECT_EQ(notices.shown.size(), 2u);
}

TEST_F(Sounds, PlayToTheirEndUnderTheirNames) {
  std::string url = MakeSound("short.wav", 0.5);
  player.DownloadAndPlayAudio("gong", url, "p");
  player.DownloadAndPlayAudio("gong", url, "p");
  ASSERT_TRUE(RunUntil([&] { return Playing() == Names{"short.wav"}; }));
  EXPECT_EQ(requests, 1);
  app.Run(0.3);
  // The sound lasts 0.5 seconds and starts again at 0.3. At 0.7 the first play would be over but
  // the second goes on until 0.8, and at 0.9 there is silence.
  player.PlayAudio("gong", false, 100);
  app.Run(0.4);
  EXPECT_EQ(Playing(), Names{"short.wav"}) << "the first play's end is not the second's";
  app.Run(0.2);
  EXPECT_EQ(Playing(), Names());

  player.DownloadAndPlayAudioWithProp("late", url, {.loop = true, .delay = 0.5}, AudioContextType::Default,
                                      "", {});
  app.Run(0.3);
  // With the 0.2 seconds that Loudness runs, this listens about 0.5 seconds after the call, and
  // the next check at about 0.9, well past the delay.
  EXPECT_LT(Loudness(), 0.01f);
  app.Run(0.2);
  EXPECT_GT(Loudness(), 0.4f);
  player.StopAudio("late", AudioContextType::Default);
  app.Run(0.1);
  EXPECT_EQ(Playing(), Names());

  ExternalAudioPlayer::OfferBackgroundMusic(app);
  auto* musicians = app.Bindings().Find<IBackgroundMusic>();
  AudioManager::BGM music;
  music.path = MakeSound("slow.wav");
  music.aliasName = "slow";
  musicians->DownloadAndPlay(music);
  // The stop comes while the sound is still on its way. It has to cancel the wish to play, or the
  // sound would begin on arrival.
  player.StopAudio("slow", AudioContextType::BGM);
  player.DownloadAndPlayAudio("echo", MakeSound("echo.wav"), "p");
  player.StopAllAudio("p");
  std::string bell = MakeSound("bell.wav");
  player.DownloadAndPlayAudio("bell", bell, "p");
  GoTo(2);
  EXPECT_FALSE(RunUntil([&] { return !Playing().empty(); }, 0.3))
      << "they were stopped before they had arrived";

  player.ClearAudio();
  player.DownloadAndPlayAudio("bell", bell, "p");
  player.StopAllAudio(true);
  // The same sound is wanted again right after the stop, perhaps while the first download is still
  // running. The later request counts.
  player.DownloadAndPlayAudio("bell", bell, "p");
  EXPECT_TRUE(RunUntil([&] { return Playing() == Names{"bell.wav"}; })) << "the next scene wants it, too";
}

}  // namespace Mokura
