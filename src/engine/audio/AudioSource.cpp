/*
 * Plays one clip or stream for a scene object, keeping the wish to play in `state_` apart from the
 * AudioVoice that makes the sound. Play, PlayStream and Pause only change that state; Apply
 * creates the voice once the delay is over and passes volume, place and pause on to it. Advance
 * counts the delay down, feeds the voice and raises Finished at its end. SetTime and LeaveDevice
 * may drop the voice while it plays, and the next Apply makes a new one that goes on from
 * `startTime`.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioVoice.h"
#include "engine/audio/Spectrum.h"
#include "engine/base/Logger.h"
#include "engine/media/MediaThreads.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// Lets a clip that is decoded from its file play as a stream: rate and channels come from the
// clip, samples and the end from the decoder.
struct LongSound : AudioStream {
  LongSound(AudioClipPtr clip, std::shared_ptr<MediaDecoder> decoder) : clip(clip), decoder(decoder) {}
  int SampleRate() const override { return clip->sampleRate; }
  int Channels() const override { return clip->channels; }
  size_t Read(std::span<int16_t> to) override { return decoder->ReadSound(to); }
  bool HasEnded() const override { return decoder->HasSoundEnded(); }
  void SetLooping(bool loops) override { decoder->SetLooping(loops); }

  AudioClipPtr clip;
  std::shared_ptr<MediaDecoder> decoder;
};

}  // namespace

void AudioSource::DescribeOperations(OperationTable& table) {
  table.Add("Play", &AudioSource::Play);
  table.Add("Pause", &AudioSource::Pause);
  table.Add("Stop", &AudioSource::Stop);
}

void AudioSource::OnComponentEnabled() {
  if (playsWhenEnabled) Play();
}

void AudioSource::OnComponentDisabled() { Stop(); }

void AudioSource::SetClip(AudioClipPtr clip) {
  if (clip == clip_) return;
  // Stop also forgets the start time, so a SetTime for the new clip has to come after SetClip.
  Stop();
  clip_ = std::move(clip);
}

void AudioSource::PlayDelayed(double seconds) {
  if (!IsActiveAndEnabled()) {
    Logger::Warning("Audio: " + Owner().Name() + " is not active and plays nothing");
    return;
  }
  State& state = *state_;
  // A paused sound goes on where it was, and one paused during its delay keeps what is left of it.
  // Only a new delay, given while there is no voice, starts afresh.
  if (state.isPlaying && state.isPaused && (state.voice || seconds <= 0)) {
    state.isPaused = false;
    return;
  }
  if (state.isPlaying) Stop();
  if (!clip_ || clip_->IsEmpty()) return;
  state.isPlaying = true;
  state.delay = seconds;
  GetApp().Service<Audio>().AddPlaying(*this);
}

void AudioSource::PlayStream(std::shared_ptr<AudioStream> stream) {
  Stop();
  if (!IsActiveAndEnabled()) return;
  state_->stream = std::move(stream);
  state_->isPlaying = true;
  GetApp().Service<Audio>().AddPlaying(*this);
}

void AudioSource::Pause() {
  if (state_->isPlaying) state_->isPaused = true;
}

void AudioSource::Stop() { *state_ = State(); }

bool AudioSource::PlaysLongClip() const { return !state_->stream && clip_ && clip_->file; }

double AudioSource::Time() const {
  const State& state = *state_;
  if (!state.voice) return state.startTime;
  if (state.stream) return state.startTime + state.voice->Time();
  if (!PlaysLongClip()) return state.voice->Time();
  // The voice's time only grows while the decoder loops: begun at 8 s of a 10 s clip, after 5 s
  // the sum is 13 and the result 3.
  double time = state.startTime + state.voice->Time();
  return clip_->Length() > 0 ? std::fmod(time, double(clip_->Length())) : time;
}

void AudioSource::SetTime(double seconds) {
  // A clip in memory jumps within its voice. A long one needs a decoder that starts at the new
  // place, so its voice is dropped below.
  if (state_->voice && !PlaysLongClip()) return state_->voice->SetTime(seconds);
  state_->startTime = seconds;
  state_->voice = nullptr;  // it begins anew from there
}

std::shared_ptr<AudioStream> AudioSource::OpenLongClip() const {
  auto open = [file = clip_->file](auto&) { return MediaFile::Open(file, MediaFile::Sound); };
  auto decoder = GetApp().Service<MediaThreads>().Start(open);
  if (state_->startTime > 0) decoder->JumpTo(state_->startTime);
  return std::make_shared<LongSound>(clip_, decoder);
}

void AudioSource::Begin() {
  State& state = *state_;
  const auto& device = GetApp().Service<Audio>().device_;
  if (state.stream || PlaysLongClip()) {
    auto stream = state.stream ? state.stream : OpenLongClip();
    state.voice = std::make_shared<AudioVoice>(device, stream, spatialBlend > 0);
  } else {
    state.voice = std::make_shared<AudioVoice>(device, clip_, spatialBlend > 0, state.startTime);
  }
}

void AudioSource::LeaveDevice() {
  State& state = *state_;
  if (!state.voice) return;
  // Samples taken from a stream can't be read again, so with 2 s heard and 2.4 s fed the next
  // voice counts from 2.4. A clip can start anywhere and goes on from what was heard.
  state.startTime = state.stream ? state.startTime + state.voice->FedUntil() : Time();
  state.voice = nullptr;
}

void AudioSource::Advance(double seconds) {
  State& state = *state_;
  if (!state.isPlaying) return;
  if (!state.voice) {
    auto& audio = GetApp().Service<Audio>();
    if (!state.isPaused && (ignoresPause || !audio.IsPaused())) state.delay -= seconds;
    return;
  }
  state.voice->Feed();
  if (!state.voice->HasEnded()) return;
  // Stopping comes first, so that a listener of Finished can call Play without having it undone
  // here.
  Stop();
  Finished.Raise();
}

void AudioSource::Apply(const Audio& audio) {
  State& state = *state_;
  if (!state.isPlaying) return;
  if (!state.voice) {
    if (state.delay > 0) return;
    Begin();
  }
  float loudness = isMuted ? 0 : volume;
  if (spatialBlend > 0) {
    const SceneObject* ears = audio.ListenerObject();
    Vec3 toSource = ears ? ears->ToLocal(Owner().Position()) : Owner().Position();
    float distance = ears ? glm::distance(ears->Position(), Owner().Position()) : glm::length(toSource);
    // With a full volume distance of 1, a source 4 away has 0.25 here; a blend of 0.5 then takes
    // only half of that loss and leaves 0.625 of the volume. The lower limit keeps the division
    // from zero.
    float heard = std::min(1.0f, fullVolumeDistance / std::max(distance, 1e-4f));
    loudness *= 1 + (heard - 1) * std::min(spatialBlend, 1.0f);
    state.voice->SetPlace(distance > 1e-4f ? glm::normalize(toSource) : Vec3(0),
                          std::min(spatialBlend, 1.0f));
  }
  state.voice->SetLoudness(loudness);
  state.voice->SetLooping(loops);
  state.voice->SetRunning(!state.isPaused && (ignoresPause || !audio.IsPaused()));
  // Comes after SetRunning, because a stream's source is started in here, once samples are queued
  // and only if it is to run.
  state.voice->Feed();
}

void AudioSource::GetSpectrum(std::span<float> values) const {
  static std::vector<float> samples;  // kept: who asks does so in each frame
  // Two samples for each band, as ReadSpectrum demands. They stay zero in a pause or before the
  // voice exists.
  samples.assign(values.size() * 2, 0);
  if (IsPlaying() && state_->voice) state_->voice->ReadAhead(samples);
  for (float& sample : samples) sample *= volume;
  ReadSpectrum(samples, values);
}

}  // namespace Engine
