/*
 * Plays sounds without a loudspeaker: a test steps the app by hand, so the time that passes is the
 * sum of its steps, and then reads the source's time or the samples rendered for the last frame.
 * The sources get sine tones, a stream that the test feeds, or a long file that is decoded while
 * it plays. The microphone is tested the other way round, with samples handed in by the test and
 * read from the clip.
 */
#include "engine/audio/AudioSource.h"

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <numbers>

#include "engine/audio/Audio.h"
#include "engine/audio/Microphone.h"
#include "support/MakeMedia.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"

using namespace Engine;

namespace {

AudioClipPtr Tone(double seconds, double frequency = 440, int channels = 1) {
  std::vector<int16_t> samples(size_t(seconds * 44100) * size_t(channels));
  for (size_t i = 0; i < samples.size(); ++i) {
    // Dividing by the channels gives the number of the frame, so all channels hold the same value
    // at the same time.
    double turn = double(i / size_t(channels)) * frequency * 2 * std::numbers::pi / 44100;
    samples[i] = int16_t(32000 * std::sin(turn));
  }
  return std::make_shared<AudioClip>("tone", 44100, channels, std::move(samples));
}

class AudioSourceTests : public testing::Test {
 protected:
  AudioSource& AddSource(AudioClipPtr clip) {
    auto& source = CreateObject("Speaker").AddComponent<AudioSource>();
    source.SetClip(std::move(clip));
    return source;
  }
  // The loudest sample of the last frame: 0 left, 1 right.
  float Loudness(size_t channel) {
    float loudest = 0;
    // Left and right samples alternate. Only the last frame is looked at, so a step must follow a
    // change before it can be heard.
    const auto& samples = app.Service<Audio>().LastRendered();
    for (size_t i = channel; i < samples.size(); i += 2)
      loudest = std::max(loudest, std::abs(float(samples[i])));
    // 32000 is the peak of Tone, which therefore has a loudness of 1 at full volume.
    return loudest / 32000;
  }

  App app;
};

}  // namespace

TEST_F(AudioSourceTests, PlaysForItsLengthAndTellsItsEnd) {
  AudioSource& source = AddSource(Tone(0.5));
  int ends = 0;
  source.Finished.Subscribe(source, [&] { ++ends; });
  app.Step(0.1f);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  app.Run(0.32, 0.02f);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_NEAR(source.Time(), 0.3, 0.03);
  EXPECT_GT(Loudness(0), 0.4f);
  // Together 0.62 seconds, more than the tone has. At its end the time goes back to 0.
  app.Run(0.3, 0.02f);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(source.Time(), 0);

  source.loops = true;
  // 0.4 and 0.32 make 0.72, which is about 0.2 in the second round of a tone of 0.5.
  source.SetTime(0.4);
  source.Play();
  app.Run(0.32, 0.02f);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_NEAR(source.Time(), 0.2, 0.03);
  source.Stop();
  app.Step(0.02f);
  EXPECT_LT(Loudness(0), 0.001f);
  // Neither a new round nor Stop counts as an end.
  EXPECT_EQ(ends, 1);
}

TEST_F(AudioSourceTests, DelaysAndPausesHoldTheTime) {
  AudioSource& source = AddSource(Tone(2));
  AudioSource& jingle = AddSource(Tone(2));
  jingle.ignoresPause = true;
  source.PlayDelayed(0.5);
  app.Run(0.4, 0.1f);
  // A source that waits for its delay counts as playing, though its time stands at 0.
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_EQ(source.Time(), 0);
  app.Run(0.4, 0.1f);
  // After 0.8 seconds, 0.5 of them delay, 0.3 are left. The tolerance is a little more than one
  // step of 0.1.
  EXPECT_NEAR(source.Time(), 0.3, 0.11);

  double time = source.Time();
  // Unlike the end of the sound, a pause keeps the time, and Play goes on from there.
  source.Pause();
  app.Run(0.5, 0.1f);
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_NEAR(source.Time(), time, 0.11);
  time = source.Time();
  source.Play();
  jingle.Play();
  // Pauses all audio: the source stands still, while the jingle plays on because of its flag.
  app.Service<Audio>().SetPaused(true);
  app.Run(0.5, 0.1f);
  EXPECT_NEAR(source.Time(), time, 0.01);
  EXPECT_GT(jingle.Time(), 0.3);
  app.Service<Audio>().SetPaused(false);
  app.Run(0.5, 0.1f);
  EXPECT_GT(source.Time(), time + 0.3);
}

TEST_F(AudioSourceTests, VolumesAndPlacesAreHeard) {
  AudioSource& source = AddSource(Tone(10, 440, 2));
  // Reads the fourth frame after a change, so one that comes gradually has had time to finish.
  auto listen = [&] {
    app.Run(0.4, 0.1f);
    return std::pair(Loudness(0), Loudness(1));
  };
  source.Play();
  auto [left, right] = listen();
  EXPECT_NEAR(left, 1, 0.05f);
  EXPECT_NEAR(right, 1, 0.05f);
  source.volume = 0.5f;
  EXPECT_NEAR(listen().first, 0.5f, 0.05f);
  app.Service<Audio>().SetVolume(0.5f);
  // The source's volume and the overall one are multiplied: 0.5 * 0.5.
  EXPECT_NEAR(listen().first, 0.25f, 0.05f);
  app.Service<Audio>().SetVolume(1);
  source.isMuted = true;
  EXPECT_LT(listen().first, 0.001f);

  source.isMuted = false;
  source.volume = 1;
  source.spatialBlend = 1;
  source.Stop();
  source.Play();
  SceneObject& ears = CreateObject("Ears");
  ears.AddComponent<AudioListener>();
  source.Owner().SetPosition({1, 0, 0});
  auto near = listen();
  EXPECT_GT(near.second, near.first * 3);
  // The source stays where it is, but half a turn of the ears brings it from their right to their
  // left.
  ears.SetEulerAngles({0, 180, 0});
  auto turned = listen();
  EXPECT_GT(turned.first, turned.second * 3);
  source.Owner().SetPosition({4, 0, 0});
  // Four times as far away is a quarter as loud.
  EXPECT_NEAR(listen().first, turned.first / 4, 0.05f);
}

TEST_F(AudioSourceTests, FollowsTheLifeOfItsObject) {
  AudioSource& source = AddSource(Tone(2));
  source.playsWhenEnabled = true;
  source.Owner().SetActive(false);
  // Does nothing on an inactive object. That it plays after SetActive comes from playsWhenEnabled.
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
  source.Owner().SetActive(true);
  EXPECT_TRUE(source.IsPlaying());
  app.Run(0.3, 0.1f);
  // Switched off before copying, or the copy would start by itself.
  source.playsWhenEnabled = false;
  AudioSource& copy = Instantiate(source);
  EXPECT_EQ(copy.Clip(), source.Clip());
  EXPECT_FALSE(copy.IsPlaying());
  source.SetEnabled(false);
  EXPECT_FALSE(source.IsPlaying());
  // Reaches the method by its name. The copy must then play on without the original.
  copy.Owner().SendMessage("Play");
  Destroy(source.Owner());
  app.Step(0.1f);
  EXPECT_TRUE(copy.IsPlaying());
}

TEST_F(AudioSourceTests, TheSpectrumPeaksAtTheTone) {
  // 100 whole waves in 1024 samples, so the tone falls exactly on band 100 and hardly leaks into
  // others.
  AudioSource& source = AddSource(Tone(2, 44100.0 / 1024 * 100));
  std::vector<float> bands(512);
  source.GetSpectrum(bands);
  EXPECT_EQ(bands, std::vector<float>(512));
  source.Play();
  app.Run(0.2, 0.1f);
  source.GetSpectrum(bands);
  // The band shows the amplitude of the tone, with 32768 as 1.
  EXPECT_NEAR(bands[100], 32000.0f / 32768, 0.02f);
  EXPECT_LT(bands[110], 0.001f);
  EXPECT_LT(bands[10], 0.001f);
}

TEST_F(AudioSourceTests, StreamsPlayWhatTheyGetAndEnd) {
  // Gives what the test has put into `available`. Giving nothing isn't the end yet: `isOver` must
  // be set as well. 11025 samples at this rate last half a second.
  struct Stream : AudioStream {
    int SampleRate() const override { return 22050; }
    int Channels() const override { return 1; }
    size_t Read(std::span<int16_t> to) override {
      size_t count = std::min(to.size(), available);
      std::fill_n(to.begin(), count, int16_t(16000));
      available -= count;
      return count;
    }
    bool HasEnded() const override { return available == 0 && isOver; }
    size_t available = 11025;
    bool isOver = false;
  };
  auto stream = std::make_shared<Stream>();
  AudioSource& source = AddSource(nullptr);
  source.PlayStream(stream);
  app.Run(0.7, 0.05f);
  EXPECT_TRUE(source.IsPlaying());  // it waits for more
  // The time stops with the samples after 0.5 seconds, though 0.7 have passed.
  EXPECT_NEAR(source.Time(), 0.5, 0.01);
  stream->available = 11025;
  app.Step(0.3f);
  EXPECT_GT(Loudness(0), 0.4f);
  // Set while samples are left, which must still be played before the source ends.
  stream->isOver = true;
  app.Run(0.5, 0.05f);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioSourceTests, LongSoundsPlayLikeOthers) {
  TemporaryHome home;
  std::string path = home.Path() + "/song.wav";
  MediaMaker::Make(path, {.seconds = 50, .soundCodec = AV_CODEC_ID_PCM_S16LE});
  std::ifstream file(path, std::ios::binary);
  AudioClipPtr song = *DecodeAudio(Bytes(std::istreambuf_iterator<char>(file), {}), "song");
  // Guards the point of this test: the clip must be packed, so that it is decoded while it plays.
  ASSERT_TRUE(song->samples.empty());
  AudioSource& source = AddSource(song);
  int ends = 0;
  source.Finished.Subscribe(source, [&] { ++ends; });
  auto runUntil = [&](auto condition) {  // at a pace that decoders can follow
    return RunUntil(app, condition, patience, 0.02f, std::chrono::milliseconds(3));
  };
  // Loudness is asked too, as the time alone would not show that the decoder gives silence.
  auto comesTo = [&](double from, double to) {
    return runUntil([&] { return source.Time() > from && source.Time() < to && Loudness(0) > 0.4f; });
  };
  source.loops = true;
  source.SetTime(49);
  source.Play();
  EXPECT_TRUE(comesTo(49.5, 50));
  EXPECT_TRUE(comesTo(0.2, 1)) << "it starts over";
  // A jump while playing, so decoding has to go on from another place.
  source.SetTime(20);
  EXPECT_TRUE(comesTo(20.2, 21));
  source.loops = false;
  source.SetTime(49.5);
  EXPECT_TRUE(runUntil([&] { return !source.IsPlaying(); }));
  EXPECT_EQ(ends, 1);
}

TEST_F(AudioSourceTests, TheMicrophoneFillsAClip) {
  auto& microphone = app.Service<Microphone>();
  // Shared with the input below, which hands out no more samples than the test has allowed.
  size_t available = 0;
  microphone.SetInput([&](std::span<int16_t> to) {
    size_t count = std::min(to.size(), available);
    std::fill_n(to.begin(), count, int16_t(7));
    available -= count;
    return count;
  });
  auto clip = microphone.Start(1, 1000);
  EXPECT_EQ(clip->Length(), 1);
  available = 600;
  app.Step(0.6f);
  EXPECT_TRUE(microphone.IsRecording());
  // Recording writes into the clip that Start returned, so it can be read while the rest is still
  // silent.
  EXPECT_EQ(clip->samples[599], 7);
  EXPECT_EQ(clip->samples[600], 0);
  // Only 400 of these 600 fit: the clip holds 1000 samples, and recording ends when it is full.
  available = 600;
  app.Step(0.6f);
  EXPECT_FALSE(microphone.IsRecording());
  EXPECT_EQ(clip->samples[999], 7);
}
