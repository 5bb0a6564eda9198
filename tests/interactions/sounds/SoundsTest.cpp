/*
 * Checks playback with muting, a repeater that records and speaks, and the frequency bands that
 * move a line and objects. Each test has its own App, whose time is moved on by Step and Run, so
 * durations can be compared with the lengths of clips and recordings. Microphone input and the
 * tone are generated, which makes single samples and the band values predictable.
 */
#include <gtest/gtest.h>

#include "engine/audio/Microphone.h"
#include "engine/scene/App.h"
#include "interactions/sounds/AudioVisualization.h"
#include "interactions/sounds/Repeater.h"
#include "interactions/sounds/SoundManager.h"

namespace Mokura::Interactions {

namespace {

// A square wave: with a period of 40, samples 0 to 19 are 20000 and 20 to 39 are -20000, which at
// 44100 samples a second is about 1100 Hz.
AudioClipPtr Tone(float seconds, int period = 40) {
  std::vector<int16_t> samples(size_t(seconds * 44100));
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = i % period < size_t(period) / 2 ? 20000 : -20000;
  return std::make_shared<AudioClip>("tone", 44100, 1, samples);
}

}  // namespace

TEST(Sounds, EffectsShareTheSourcesThatAreSilent) {
  App app;
  auto& manager = app.CreateObject("SoundManager").AddComponent<SoundManager>();
  app.CreateObject("Another").AddComponent<SoundManager>();
  // One step is enough for the second manager to go, together with its object, while Instance
  // stays with the first.
  app.Step(0);
  EXPECT_FALSE(app.FindObject("Another"));
  EXPECT_EQ(SoundManager::Instance.Get(), &manager);

  manager.SetMuteSFX(true);
  EXPECT_FALSE(manager.IsSFXMuted) << "forgotten: there was no effect";
  auto& player = app.CreateObject("Control").AddComponent<SoundPlayer>();
  player.PlaySFX("pop");
  player.PlaySFX("chime");
  player.PlaySFX("");
  ASSERT_EQ(manager.SFXAudioSources.size(), 2u);
  // Stopping "pop" frees source 0, so the search returns its index while "chime" goes on in source
  // 1.
  player.StopSFX("pop");
  EXPECT_EQ(manager.SearchAvilableSFXAudioSource(), 0);
  EXPECT_TRUE(manager.SFXAudioSources[1].Audio->IsPlaying());
  // The free source is taken over and renamed, so there are still two although "chime" now plays
  // in both.
  manager.PlaySFX("chime", 0.3f, true);
  EXPECT_EQ(manager.SFXAudioSources.size(), 2u);
  EXPECT_EQ(manager.SFXAudioSources[0].Audio->Owner().Name(), "SFX chime");
  // Now that there are sources, muting takes hold, and unmuting brings back the 0.3 of this
  // effect, not a full volume.
  manager.SetMuteSFX(true);
  EXPECT_EQ(manager.SFXAudioSources[0].Audio->volume, 0);
  manager.SetMuteSFX(false);
  EXPECT_EQ(manager.SFXAudioSources[0].Audio->volume, 0.3f);
}

TEST(Sounds, MusicKeepsItsVolumeWhileItIsMuted) {
  App app;
  auto& manager = app.CreateObject("SoundManager").AddComponent<SoundManager>();
  manager.PlayBGM("workshop", 1);
  manager.PlayBGM("there is none", 1);
  EXPECT_FALSE(manager.BGMAudioSource->IsPlaying()) << "not the old music either";
  manager.PlayBGM("workshop", 0.4f);
  ASSERT_TRUE(manager.BGMAudioSource->IsPlaying());
  manager.SetMuteBGM(true);
  EXPECT_EQ(manager.BGMAudioSource->volume, 0);
  // A volume given while muted is kept for later: unmuting yields this 0.6, not the 0.4 from
  // before.
  manager.PlayBGM("workshop", 0.6f);
  EXPECT_EQ(manager.BGMAudioSource->volume, 0) << "muted is muted";
  manager.SetMuteBGM(false);
  EXPECT_EQ(manager.BGMAudioSource->volume, 0.6f);
}

TEST(Sounds, ARepeaterSaysWhatItHeard) {
  App app;
  auto& microphone = app.Service<Microphone>();
  // Yields 735 samples (44100 / 60) at most once a frame. The exchange stores the current frame
  // and returns the one before, so a second call in the same frame gets 0 and the recording can't
  // outrun the app's time.
  microphone.SetInput([&app, last = int64_t(0)](std::span<int16_t> samples) mutable -> size_t {
    if (std::exchange(last, app.Time().Frame()) == app.Time().Frame()) return 0;
    size_t heard = std::min<size_t>(samples.size(), 44100 / 60);
    std::fill_n(samples.begin(), heard, int16_t(9000));
    return heard;
  });
  SceneObject& parrot = app.CreateObject("Parrot");
  parrot.AddComponent<AudioSource>();
  auto table = std::make_shared<AnimatorTable>();
  // Each state has a trigger of its own name, so CurrentState tells which one the repeater pulled
  // last.
  for (const char* name : {"Idle", "Listen", "Talk"}) {
    table->parameters.push_back({name, AnimatorTable::Trigger});
    table->states.push_back({name});
    table->transitions.push_back({"", name, {{name}}});
  }
  auto& animator = parrot.AddComponent<Animator>([&](Animator& made) { made.table = table; });
  auto& repeater = parrot.AddComponent<Repeater>();
  repeater.animator = {animator};
  // With 2 seconds to record, it still listens after 1.9 and talks after 2.2. The clip is as long
  // as the recording, so 2 more seconds see it end.
  repeater.recordLength = 2;
  auto state = [&](double seconds) {
    app.Run(seconds);
    return animator.CurrentState();
  };
  EXPECT_EQ(state(0.1), "Idle");
  repeater.Listen();
  EXPECT_EQ(state(1.9), "Listen");
  EXPECT_TRUE(microphone.IsRecording());
  EXPECT_EQ(state(0.3), "Talk");
  EXPECT_FALSE(microphone.IsRecording());
  ASSERT_TRUE(repeater.audioSource->IsPlaying());
  // Sample 44100 lies one second into the clip, well inside the recording.
  EXPECT_EQ(repeater.audioSource->Clip()->samples[44100], 9000);
  EXPECT_EQ(state(2), "Idle");

  repeater.Listen();
  app.Run(0.5);
  parrot.SetActive(false);
  EXPECT_FALSE(microphone.IsRecording()) << "hidden, it lets go of the microphone";
  parrot.SetActive(true);
  EXPECT_EQ(state(0.1), "Idle");
  // Three seconds are longer than what was left of the recording, so the one that was cut off
  // would have been spoken by now.
  EXPECT_EQ(state(3), "Idle");
}

TEST(Sounds, ASpectrumFallsIntoEightBands) {
  App app;
  auto& processor = app.CreateObject("Speaker").AddComponent<AudioProcessor>();
  processor.samples.fill(1);
  processor.UpdateBands();
  // The numbers fit samples weighted by their place, counted from 1, and divided by how many were
  // read so far: (1 + 2) / 2 = 1.5, then (3 + 4 + 5 + 6) / 6 = 3. The last band holds places 255
  // to 510, 382.5 on average.
  EXPECT_FLOAT_EQ(processor.freqBand[0], 1.5f);
  EXPECT_FLOAT_EQ(processor.freqBand[1], 3);
  EXPECT_FLOAT_EQ(processor.freqBand[7], 382.5f * 256 / 510);
}

TEST(Sounds, ALineAndObjectsMoveWithTheMusic) {
  App app;
  SceneObject& speaker = app.CreateObject("Speaker");
  auto& source = speaker.AddComponent<AudioSource>();
  source.SetClip(Tone(5));
  auto& visualization = speaker.AddComponent<AudioVisualization>();
  visualization.audioProcessor = speaker.AddComponent<AudioProcessor>();
  visualization.lineRenderer = speaker.AddComponent<LineRenderer>();
  visualization.lineStartPosition = app.CreateObject("Start");
  visualization.lineEndPosition = app.CreateObject("End");
  visualization.lineStartPosition->SetPosition({0, 1, 0});
  visualization.lineEndPosition->SetPosition({8, 1, 0});
  SceneObject& cone = app.CreateObject("Cone");
  cone.SetLocalScale(Vec3(2));
  visualization.transformVisualizations = {{cone, 4}};
  app.Run(0.2);
  ASSERT_EQ(visualization.lineRenderer->points.size(), 8u);
  // Eight points divide the 8 units into steps of 1 from the start, so the last is at 7 and not at
  // the end.
  EXPECT_EQ(visualization.lineRenderer->points[7], Vec3(7, 1, 0)) << "silence";
  EXPECT_EQ(cone.LocalScale().x, 2);
  source.Play();
  app.Run(0.2);
  const auto& bands = visualization.audioProcessor->freqBand;
  // Makes sure that the checks below don't pass merely because the band is zero.
  EXPECT_GT(bands[3], 0.01f);
  EXPECT_NEAR(visualization.lineRenderer->points[3].y, 1 + bands[3], 1e-4f);
  // The growth is added to the original scale of 2, not to that of the frame before.
  EXPECT_NEAR(cone.LocalScale().x, 2 + bands[4] * 2 / 60, 1e-4f);
}

}  // namespace Mokura::Interactions
