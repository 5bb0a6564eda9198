#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioVoice.h"
#include "engine/audio/Spectrum.h"
#include "engine/base/Logger.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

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
  Stop();
  clip_ = std::move(clip);
}

void AudioSource::PlayDelayed(double seconds) {
  if (!IsActiveAndEnabled()) {
    Logger::Warning("Audio: " + Owner().Name() + " is not active and plays nothing");
    return;
  }
  State& state = *state_;
  if (state.isPlaying && state.isPaused && (state.voice || seconds <= 0)) {
    state.isPaused = false;
    return;
  }
  if (state.isPlaying) Stop();
  if (!clip_ || clip_->samples.empty()) return;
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

double AudioSource::Time() const { return state_->voice ? state_->voice->Time() : state_->startTime; }

void AudioSource::SetTime(double seconds) {
  if (state_->voice)
    state_->voice->SetTime(seconds);
  else
    state_->startTime = seconds;
}

void AudioSource::Begin() {
  State& state = *state_;
  const auto& device = GetApp().Service<Audio>().device_;
  if (state.stream) {
    state.voice = std::make_shared<AudioVoice>(device, state.stream, spatialBlend > 0);
  } else {
    state.voice = std::make_shared<AudioVoice>(device, clip_, spatialBlend > 0, state.startTime);
  }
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
    float heard = std::min(1.0f, fullVolumeDistance / std::max(distance, 1e-4f));
    loudness *= 1 + (heard - 1) * std::min(spatialBlend, 1.0f);
    state.voice->SetPlace(distance > 1e-4f ? glm::normalize(toSource) : Vec3(0),
                          std::min(spatialBlend, 1.0f));
  }
  state.voice->SetLoudness(loudness);
  state.voice->SetLooping(loops);
  state.voice->SetRunning(!state.isPaused && (ignoresPause || !audio.IsPaused()));
  state.voice->Feed();
}

void AudioSource::GetSpectrum(std::span<float> values) const {
  static std::vector<float> samples;  // kept: who asks does so in each frame
  samples.assign(values.size() * 2, 0);
  if (IsPlaying() && state_->voice) state_->voice->ReadAhead(samples);
  for (float& sample : samples) sample *= volume;
  ReadSpectrum(samples, values);
}

}  // namespace Engine
