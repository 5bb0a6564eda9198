/*
 * Keeps the playing sounds in step with the app's frames and holds the device they go to. In the
 * input phase it replaces lost speakers, renders if the device is a rendered one, and advances the
 * sources; in the drawing phase it calls Apply on them. AddPlaying puts a source on the list once,
 * and Advance takes it off after it has stopped.
 */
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
  device_->Use();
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

void Audio::MoveTo(std::shared_ptr<AudioDevice> device) {
  // Sources leave while the old context is still current. The volume belongs to a context, so it
  // is set again once the new one is in use.
  for (auto& source : playing_) {
    if (source) source->LeaveDevice();
  }
  device_ = std::move(device);
  device_->Use();
  SetVolume(volume_);
}

// OpenAL hurries through all sounds once their speakers have gone. So they keep time unheard until there are
// others.
void Audio::ReplaceLostSpeakers() {
  constexpr double pause = 10;  // seconds between two searches
  const double now = app_.Time().RealNow();
  if (device_->IsLost()) {
    MoveTo(AudioDevice::OpenRendered(RenderedRate));
    // Due at once, so the search begins within this same call.
    nextSearch_ = now;
  }
  if (search_.valid()) {
    if (search_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    auto found = search_.get();
    if (!found) return;
    MoveTo(std::move(found));
    nextSearch_ = INFINITY;
  } else if (now >= nextSearch_) {
    // On another thread: a sound server that doesn't answer is waited for, half a minute long.
    search_ = std::async(std::launch::async, AudioDevice::OpenSpeakers);
    // Counted from the start of a search: one that fails after 30 seconds is followed by the next
    // in the following frame.
    nextSearch_ = now + pause;
  }
}

void Audio::Advance() {
  ReplaceLostSpeakers();
  // In short steps, so that streams never run dry within one.
  constexpr double LongestStep = 0.1;
  rendered_.clear();
  double seconds = app_.Time().RealDelta();
  // Rendered output takes 0.25 seconds in steps of 0.1, 0.1 and 0.05; speakers run by themselves,
  // so their sources get the whole frame in one step.
  for (double rest = seconds; rest > 0; rest -= LongestStep) {
    double step = std::min(rest, LongestStep);
    if (!device_->IsRendered())
      step = rest = seconds;
    else
      Render(step);
    // By index, since a list that grows meanwhile may move its elements. Stopped sources are
    // erased only after the last step.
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
  // The fraction carries over: at 144 frames a second 306.25 moments are due each time, so three
  // frames render 306 and the fourth 307.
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
  // Disabled listeners stay in the list and keep their rank; only those that are gone are dropped.
  std::erase_if(listeners, [](auto& listener) { return !listener; });
  if (std::find(listeners.begin(), listeners.end(), this) == listeners.end()) listeners.push_back(this);
}

}  // namespace Engine
