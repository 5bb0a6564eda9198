#include "engine/audio/AudioClip.h"

#include <filesystem>

#include "engine/media/MediaFile.h"

namespace Engine {
namespace {

constexpr size_t MaxSamples = size_t(60) * 60 * 48000 * 2;  // an hour

Result<AudioClipPtr> ReadAll(Result<std::unique_ptr<MediaFile>> opened, std::string name) {
  if (!opened) return opened.AsFailure();
  MediaFile& file = **opened;
  if (!file.HasSound()) return Failure{name + " holds no sound"};
  std::vector<int16_t> samples;
  samples.reserve(
      std::min(MaxSamples, size_t(file.Length() * file.SampleRate() + 1) * size_t(file.Channels())));
  for (auto piece = file.Next(); auto* sound = std::get_if<MediaSound>(&piece); piece = file.Next()) {
    samples.insert(samples.end(), sound->samples.begin(), sound->samples.end());
    if (samples.size() > MaxSamples) return Failure{name + " is too long"};
  }
  if (samples.empty()) return Failure{name + " holds no sound"};
  return std::make_shared<AudioClip>(std::move(name), file.SampleRate(), file.Channels(), std::move(samples));
}

}  // namespace

Result<AudioClipPtr> DecodeAudio(Bytes file, std::string name) {
  return ReadAll(MediaFile::Open(std::move(file), MediaFile::Sound), std::move(name));
}

Result<AudioClipPtr> LoadAudio(const std::string& path) {
  std::atomic<bool> neverCancelled = false;
  return ReadAll(MediaFile::Open(path, MediaFile::Sound, neverCancelled),
                 std::filesystem::path(path).stem().string());
}

}  // namespace Engine
