/*
 * Checks how sound files become clips. MediaMaker writes real files into a temporary folder, which
 * are then decoded from memory or loaded by path, and the clips are compared by format, length and
 * pitch. Other tests cover input that holds no sound, and the choice between unpacking samples at
 * once and keeping them packed, which depends on a clip's length and on the other clips alive.
 */
#include "engine/audio/AudioClip.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "support/MakeMedia.h"
#include "support/TemporaryHome.h"

using namespace Engine;

namespace {

class AudioClipTests : public testing::Test {
 protected:
  Bytes Read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return Bytes(std::istreambuf_iterator<char>(file), {});
  }

  // Must stay above folder_, which is initialized from it.
  TemporaryHome home_;
  std::string folder_ = home_.Path();
};

// How often the first channel rises through zero in a second.
double Frequency(const AudioClip& clip) {
  int rises = 0;
  size_t step = size_t(clip.channels);
  // Steps from frame to frame, so the other channels are never read. Counting only the change from
  // below zero to zero or above makes a run of zeros count once. The clip must have a length, as
  // the result is divided by it.
  for (size_t i = step; i < clip.samples.size(); i += step)
    rises += clip.samples[i - step] < 0 && clip.samples[i] >= 0;
  return rises / clip.Length();
}

}  // namespace

TEST_F(AudioClipTests, DecodesByContentWhateverTheFileIsCalled) {
  // `tones` holds a frequency for each channel, so its size is the number of channels in the file.
  struct Case {
    const char* extension;
    AVCodecID codec;
    std::vector<double> tones;
  };
  const Case cases[] = {{"wav", AV_CODEC_ID_PCM_S16LE, {441}},
                        {"wav", AV_CODEC_ID_PCM_S16LE, {441, 882, 0, 0, 0, 0}},
                        {"ogg", AV_CODEC_ID_VORBIS, {441, 882}},
                        {"mp3", AV_CODEC_ID_MP3, {441, 441}}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.extension);
    std::string path = folder_ + "/song." + each.extension;
    MediaRecipe recipe;
    recipe.soundCodec = each.codec;
    recipe.tones = each.tones;
    MediaMaker::Make(path, recipe);

    auto clip = DecodeAudio(Read(path), "anything");
    ASSERT_TRUE(clip) << clip.Error();
    EXPECT_EQ((*clip)->sampleRate, 44100);
    // Six channels come out as two, one stays one.
    EXPECT_EQ((*clip)->channels, std::min<int>(2, int(each.tones.size())));
    EXPECT_NEAR((*clip)->Length(), 1, 0.06f);
    // The tolerance leaves room for lossy codecs, but not for the 882 of the second channel.
    EXPECT_NEAR(Frequency(**clip), 441, 25);

    // The new ending says nothing about the format, and the samples must still be the same.
    std::filesystem::rename(path, folder_ + "/song.bin");
    auto loaded = LoadAudio(folder_ + "/song.bin");
    ASSERT_TRUE(loaded) << loaded.Error();
    EXPECT_EQ((*loaded)->name, "song");
    EXPECT_EQ((*loaded)->samples, (*clip)->samples);
  }
}

TEST_F(AudioClipTests, RefusesWhatIsNoSound) {
  EXPECT_FALSE(DecodeAudio(ToBytes("<html>404</html>"), "page"));
  EXPECT_FALSE(DecodeAudio({}, "nothing"));
  EXPECT_FALSE(LoadAudio(folder_ + "/missing.mp3"));

  // A play list must not lead to other files.
  MediaRecipe recipe;
  // A good sound by itself, so following the list would succeed and be noticed.
  recipe.soundCodec = AV_CODEC_ID_PCM_S16LE;
  MediaMaker::Make(folder_ + "/secret.wav", recipe);
  std::ofstream(folder_ + "/list.mp3") << "ffconcat version 1.0\nfile secret.wav\n";
  EXPECT_FALSE(LoadAudio(folder_ + "/list.mp3"));

  MediaRecipe silent;
  silent.pictureCodec = AV_CODEC_ID_MPEG4;
  silent.color = [](int) { return std::array<uint8_t, 3>{}; };
  MediaMaker::Make(folder_ + "/silent.mp4", silent);
  EXPECT_FALSE(LoadAudio(folder_ + "/silent.mp4"));
}

// A small file can hold hours.
TEST_F(AudioClipTests, WhatIsLongOrOneOfManyStaysPacked) {
  auto make = [&](double seconds) {
    MediaMaker::Make(folder_ + "/song.mp3",
                     {.seconds = seconds, .soundCodec = AV_CODEC_ID_MP3, .tones = {0}});
    return Read(folder_ + "/song.mp3");
  };
  AudioClipPtr song = *DecodeAudio(make(60), "song");
  // Empty samples mean that the clip is still packed; its length is known all the same.
  EXPECT_TRUE(song->samples.empty());
  EXPECT_NEAR(song->Length(), 60, 0.1f);

  Bytes jingle = make(20);
  std::vector<AudioClipPtr> clips;
  size_t samples = 0;
  // Twenty seconds are about 882,000 samples, so a hundred unpacked jingles would be 88 million.
  // The upper limit allows about 38 of them; the rest must stay packed, yet know their length.
  for (int i = 0; i < 100; ++i) {
    clips.push_back(*DecodeAudio(jingle, "jingle"));
    EXPECT_NEAR(clips.back()->Length(), 20, 0.1f);
    samples += clips.back()->samples.size();
  }
  EXPECT_GT(samples, 10u << 20);
  EXPECT_LE(samples, 32u << 20);
  // Releasing the clips gives their room back, so the next jingle is unpacked again.
  clips.clear();
  EXPECT_FALSE((*DecodeAudio(jingle, "jingle"))->samples.empty());
}
