#pragma once
#include <memory>
#include <span>

#include "engine/audio/AudioClip.h"
#include "engine/events/Signal.h"
#include "engine/scene/Component.h"

namespace Engine {

class Audio;
class AudioVoice;

// Sound that is made while it plays, such as a video's.
class AudioStream {
 public:
  virtual ~AudioStream() = default;
  virtual int SampleRate() const = 0;
  virtual int Channels() const = 0;  // 1 or 2
  // Fills `to` with what is there, and returns how many samples that were. Called on the main thread.
  virtual size_t Read(std::span<int16_t> to) = 0;
  virtual bool HasEnded() const = 0;  // nothing more will come
  virtual void SetLooping(bool) {}    // for those that can start over
};

// Plays a sound. It stops when it is disabled or its object becomes inactive.
class AudioSource : public Component {
 public:
  // These may change at any time.
  float volume = 1;
  bool isMuted = false;
  bool loops = false;
  bool playsWhenEnabled = false;
  bool ignoresPause = false;     // the pause of all sounds; see Audio
  float spatialBlend = 0;        // 0: the same everywhere, 1: at the place of its object
  float fullVolumeDistance = 1;  // in metres; twice as far, half as loud

  const AudioClipPtr& Clip() const { return clip_; }
  void SetClip(AudioClipPtr clip);  // ends what plays

  // Goes on after a pause; otherwise starts at the beginning, also while it plays.
  void Play() { PlayDelayed(0); }
  void PlayDelayed(double seconds);
  void PlayStream(std::shared_ptr<AudioStream> stream);
  const std::shared_ptr<AudioStream>& Stream() const { return state_->stream; }  // null after its end
  void Pause();
  void Stop();

  // Also while it waits for its delayed start.
  bool IsPlaying() const { return state_->isPlaying && !state_->isPaused; }
  double Time() const;           // in the clip, or since the start of the stream
  void SetTime(double seconds);  // also for the next start
  Signal<> Finished;             // at its end; not when stopped

  // How loud each of `values.size()` equal bands is at this moment, from the lowest to half the sample rate;
  // a pure tone of full volume gives 1. First channel. The size is a power of two.
  void GetSpectrum(std::span<float> values) const;

  static void DescribeOperations(OperationTable& table);
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;

 private:
  friend class Audio;
  void Begin();
  void LeaveDevice();  // it goes on with the next one
  bool PlaysLongClip() const;
  std::shared_ptr<AudioStream> OpenLongClip() const;
  void Advance(double seconds);    // the output has moved on
  void Apply(const Audio& audio);  // volume, place, pause

  AudioClipPtr clip_;
  struct State {
    bool isPlaying = false, isPaused = false;
    double delay = 0;      // seconds to its start
    double startTime = 0;  // in the clip or stream
    std::shared_ptr<AudioStream> stream;
    std::shared_ptr<AudioVoice> voice;  // from its start on
  };
  PerLife<State> state_;
};

}  // namespace Engine
