#include "engine/audio/Audio.h"

#include <algorithm>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Logger.h"
#include "engine/media/MediaFile.h"

namespace Engine {

Audio::Audio(App& app, AudioOutput output) : app_(app) {
  if (output == AudioOutput::Speakers) {
    MediaFile::Prepare();
    device_ = AudioDevice::OpenSpeakers();
    if (!device_) Logger::Warning("Audio: no speakers; sounds keep time unheard");
  }
  if (!device_) device_ = AudioDevice::OpenRendered(RenderedRate);
  onInput_ = app.On(Phase::Input, [this] { Advance(); });
  onDrawing_ = app.On(Phase::Drawing, [this] { ApplyAll(); });
}

Audio::~Audio() = default;

void Audio::SetVolume(float volume) {
  volume_ = std::clamp(volume, 0.0f, 1.0f);
  alListenerf(AL_GAIN, volume_);
}

void Audio::AddPlaying(AudioSource& source) {
  if (std::find(playing_.begin(), playing_.end(), &source) == playing_.end()) playing_.push_back(source);
}

void Audio::Advance() {
  // In short steps, so that streams never run dry within one.
  constexpr double LongestStep = 0.1;
  rendered_.clear();
  double seconds = app_.Time().RealDelta();
  for (double rest = seconds; rest > 0; rest -= LongestStep) {
    double step = std::min(rest, LongestStep);
    if (!device_->IsRendered())
      step = rest = seconds;
    else
      Render(step);
    for (size_t i = 0; i < playing_.size(); ++i) {  // listeners of its end may start others
      if (AudioSource* source = playing_[i].Get()) source->Advance(step);
    }
    if (!device_->IsRendered()) break;
  }
  std::erase_if(playing_, [](auto& source) { return !source || !source->state_->isPlaying; });
}

void Audio::Render(double seconds) {
  restToRender_ += seconds * RenderedRate;
  auto moments = size_t(restToRender_);
  restToRender_ -= double(moments);
  device_->Render(moments, rendered_);
}

void Audio::ApplyAll() {
  for (auto& source : playing_) {
    if (source) source->Apply(*this);
  }
}

const SceneObject* Audio::ListenerObject() const {
  for (auto& listener : listeners_) {
    if (listener && listener->IsActiveAndEnabled()) return &listener->Owner();
  }
  return nullptr;
}

void AudioListener::OnComponentEnabled() {
  auto& listeners = GetApp().Service<Audio>().listeners_;
  std::erase_if(listeners, [](auto& listener) { return !listener; });
  if (std::find(listeners.begin(), listeners.end(), this) == listeners.end()) listeners.push_back(this);
}

}  // namespace Engine
