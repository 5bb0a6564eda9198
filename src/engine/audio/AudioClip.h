#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/MemoryShare.h"
#include "engine/base/Result.h"

namespace Engine {

// A sound, shared by all who play it: its samples, or, of a long one, the file, which is decoded while it
// plays.
class AudioClip {
 public:
  using File = std::shared_ptr<const Bytes>;

  AudioClip(std::string name, int sampleRate, int channels, std::vector<int16_t> samples)
      : name(std::move(name)), sampleRate(sampleRate), channels(channels), samples(std::move(samples)) {}
  AudioClip(std::string name, int sampleRate, int channels, File file, double length)
      : name(std::move(name)), sampleRate(sampleRate), channels(channels), file(file), fileLength_(length) {}

  std::string name;
  const int sampleRate;
  const int channels;                 // 1 or 2
  std::vector<int16_t> samples;       // all channels of one moment after each other
  void MarkChanged() { ++version_; }  // after any change of the samples; heard from the next start on
  const File file;                    // null: the samples are all there is

  bool IsEmpty() const { return samples.empty() && !file; }
  size_t MomentCount() const { return samples.size() / size_t(channels); }
  // In seconds; 0 for a long one whose file doesn't tell.
  float Length() const { return file ? float(fileLength_) : float(MomentCount()) / float(sampleRate); }
  uint32_t Version() const { return version_; }

  // The sound as the output takes it.
  struct Output {
    virtual ~Output() = default;
  };
  mutable std::shared_ptr<Output> output;
  std::shared_ptr<void> room;  // its part of the memory for sounds from elsewhere

 private:
  double fileLength_ = 0;
  uint32_t version_ = 1;
};

using AudioClipPtr = std::shared_ptr<AudioClip>;

// WAV, Ogg, MP3 and whatever else FFmpeg knows, told by the content. These take their time: call them through
// `InBackground` (engine/tasks).

// What long sounds from elsewhere may take of the memory, all together. Four songs of ten minutes take up to
// 700 MB.
inline MemoryShare packedSounds(1 << 30);
// A sound from elsewhere. One that finds no room in memory is refused with Cause::TooLarge.
Result<AudioClipPtr> DecodeAudio(Bytes file, std::string name);
// One that came with the app, with all its samples. Named after the file, without folder and extension.
Result<AudioClipPtr> LoadAudio(const std::string& path);

}  // namespace Engine
