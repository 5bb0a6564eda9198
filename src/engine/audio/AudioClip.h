#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

namespace Engine {

// Decoded sound, shared by all who play it.
class AudioClip {
 public:
  AudioClip(std::string name, int sampleRate, int channels, std::vector<int16_t> samples)
      : name(std::move(name)), sampleRate(sampleRate), channels(channels), samples(std::move(samples)) {}

  std::string name;
  const int sampleRate;
  const int channels;                 // 1 or 2
  std::vector<int16_t> samples;       // all channels of one moment after each other
  void MarkChanged() { ++version_; }  // after any change of the samples; heard from the next start on

  size_t MomentCount() const { return samples.size() / size_t(channels); }
  float Length() const { return float(MomentCount()) / float(sampleRate); }  // in seconds
  uint32_t Version() const { return version_; }

  // The sound as the output takes it.
  struct Output {
    virtual ~Output() = default;
  };
  mutable std::shared_ptr<Output> output;

 private:
  uint32_t version_ = 1;
};

using AudioClipPtr = std::shared_ptr<AudioClip>;

// WAV, Ogg, MP3 and whatever else FFmpeg knows, told by the content. These take their time: call them through
// `InBackground` (engine/tasks).
Result<AudioClipPtr> DecodeAudio(Bytes file, std::string name);
// Named after the file, without folder and extension.
Result<AudioClipPtr> LoadAudio(const std::string& path);

}  // namespace Engine
