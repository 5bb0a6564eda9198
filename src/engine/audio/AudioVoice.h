#pragma once
#include <deque>
#include <memory>
#include <span>
#include <vector>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Math.h"

namespace Engine {

// One sound in OpenAL's hands, from its start to its end. Internal to this folder.
class AudioVoice {
 public:
  AudioVoice(std::shared_ptr<AudioDevice> device, AudioClipPtr clip, bool isOneChannel, double startTime);
  AudioVoice(std::shared_ptr<AudioDevice> device, std::shared_ptr<AudioStream> stream, bool isOneChannel);
  ~AudioVoice();
  AudioVoice(const AudioVoice&) = delete;

  void SetRunning(bool running);
  void SetLooping(bool loops);
  void SetLoudness(float loudness);
  void SetPlace(Vec3 direction, float blend);  // from the listener, who looks along z

  void Feed();  // a stream's next samples
  bool HasEnded() const;
  double Time() const;
  void SetTime(double seconds);  // of a clip
  // How much of a stream was taken, also what isn't heard yet; in seconds.
  double FedUntil() const { return double(fedMoments_) / SampleRate(); }
  // The samples of the first channel that are heard next.
  void ReadAhead(std::span<float> samples) const;

 private:
  struct Piece {
    ALuint buffer;
    std::vector<int16_t> samples;
  };
  int Channels() const { return clip_ ? clip_->channels : stream_->Channels(); }
  int SampleRate() const { return clip_ ? clip_->sampleRate : stream_->SampleRate(); }
  ALint Get(ALenum property) const;

  std::shared_ptr<AudioDevice> device_;  // outlives the source
  ALuint source_ = 0;
  bool isRunning_ = false;
  AudioClipPtr clip_;
  std::shared_ptr<AudioStream> stream_;
  bool isOneChannel_;
  std::deque<Piece> pieces_;  // of the stream, not all heard yet
  size_t heardMoments_ = 0;   // in pieces that are gone
  size_t fedMoments_ = 0;     // in all pieces
};

}  // namespace Engine
