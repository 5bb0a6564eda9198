/*
 * Turns sound files into clips, either decoded or still packed. Both ways in open the file and
 * pass it to ReadSamples, which decodes piece by piece under limits of size and time. DecodeAudio
 * then keeps the samples of a short sound if memory allows, or else the file's bytes; LoadAudio
 * keeps all samples and takes no share of the memory.
 */
#include "engine/audio/AudioClip.h"

#include <atomic>
#include <chrono>
#include <filesystem>
#include <limits>

#include "engine/media/MediaFile.h"

namespace Engine {
namespace {

// What short sounds from elsewhere may take of the memory, all together. More of them stay packed.
MemoryShare unpackedSounds(64 << 20);
// 20 seconds of stereo at 48000 Hz are 1,920,000 samples or 3.84 MB. In mono the same count lasts
// 40 seconds.
constexpr size_t LongestUnpacked = size_t(20) * 48000 * 2;  // samples of one sound
constexpr std::chrono::seconds LongestUnpacking(10);        // a file may have taken over what decodes it

// Up to a little more than `most`.
Result<std::vector<int16_t>> ReadSamples(const Result<std::unique_ptr<MediaFile>>& opened, size_t most,
                                         const std::string& name) {
  if (!opened) return opened.AsFailure();
  MediaFile& file = **opened;
  std::vector<int16_t> samples;
  if (!file.HasSound()) return Failure{name + " holds no sound"};
  samples.reserve(std::min(most, size_t(file.Length() * file.SampleRate() + 1) * size_t(file.Channels())));
  const auto latest = std::chrono::steady_clock::now() + LongestUnpacking;
  // Ends at the first piece that is no sound, whatever it is; the samples decoded until then are
  // kept.
  for (auto piece = file.Next(); auto* sound = std::get_if<MediaSound>(&piece); piece = file.Next()) {
    samples.insert(samples.end(), sound->samples.begin(), sound->samples.end());
    // Not a failure: the surplus tells DecodeAudio that the sound is too long to stay unpacked.
    if (samples.size() > most) break;
    if (std::chrono::steady_clock::now() > latest) return Failure{name + " takes too long"};
  }
  if (samples.empty()) return Failure{name + " holds no sound"};
  return samples;
}

}  // namespace

Result<AudioClipPtr> DecodeAudio(Bytes content, std::string name) {
  auto packed = std::make_shared<const Bytes>(std::move(content));
  auto file = MediaFile::Open(packed, MediaFile::Sound);
  auto samples = ReadSamples(file, LongestUnpacked, name);
  if (!samples) return samples.AsFailure();
  int rate = (*file)->SampleRate(), channels = (*file)->Channels();
  bool isShort = samples->size() <= LongestUnpacked;
  // Finding no room here is no refusal yet: a short sound then stays packed like a long one.
  auto room = isShort ? unpackedSounds.Take(samples->size() * sizeof(int16_t)) : nullptr;
  AudioClipPtr clip;
  if (room) {
    clip = std::make_shared<AudioClip>(std::move(name), rate, channels, samples.Take());
  } else {
    room = packedSounds.Take(packed->size());
    if (!room) {
      return Failure{name + " finds no room in memory: there are too many long sounds", Cause::TooLarge};
    }
    clip = std::make_shared<AudioClip>(std::move(name), rate, channels, packed, (*file)->Length());
  }
  // The clip holds its share, so the memory counts as taken for as long as the clip lives.
  clip->room = room;
  return clip;
}

Result<AudioClipPtr> LoadAudio(const std::string& path) {
  std::atomic<bool> neverCancelled = false;
  std::string name = std::filesystem::path(path).stem().string();
  auto file = MediaFile::Open(path, MediaFile::Sound, neverCancelled);
  auto samples = ReadSamples(file, std::numeric_limits<size_t>::max(), name);
  if (!samples) return samples.AsFailure();
  return std::make_shared<AudioClip>(name, (*file)->SampleRate(), (*file)->Channels(), samples.Take());
}

}  // namespace Engine
