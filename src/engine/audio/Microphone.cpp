/*
 * Records into a clip whose full length is allocated at the start. Start picks where samples come
 * from: the scripted input, else the capture device, else silence. Record then runs in each input
 * phase and moves what has arrived into the clip, until End drops both clip and input. A clip that
 * was handed out stays with its holder after that.
 */
#include "engine/audio/Microphone.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>

#include "engine/base/Logger.h"

namespace Engine {
namespace {

Microphone::Input OpenDevice(int sampleRate) {
  // The last argument is the size of the device's own store: one second of samples.
  ALCdevice* opened = alcCaptureOpenDevice(nullptr, ALCuint(sampleRate), AL_FORMAT_MONO16, sampleRate);
  if (!opened) return nullptr;
  std::shared_ptr<ALCdevice> device(opened, [](ALCdevice* device) {
    alcCaptureStop(device);
    alcCaptureCloseDevice(device);
  });
  alcCaptureStart(opened);
  // The function owns the device, so dropping its last copy, as End does, stops and closes it.
  return [device](std::span<int16_t> samples) {
    ALCint available = 0;
    alcGetIntegerv(device.get(), ALC_CAPTURE_SAMPLES, 1, &available);
    size_t count = std::min(samples.size(), size_t(std::max(available, 0)));
    alcCaptureSamples(device.get(), samples.data(), ALCsizei(count));
    return count;
  };
}

}  // namespace

Microphone::Microphone(App& app) : app_(app) {
  onInput_ = app.On(Phase::Input, [this] { Record(); });
}

Microphone::~Microphone() = default;

AudioClipPtr Microphone::Start(float seconds, int sampleRate, bool loops) {
  End();
  // At least one sample, so that Record always has room to fill.
  size_t count = std::max(size_t(1), size_t(double(seconds) * sampleRate));
  clip_ = std::make_shared<AudioClip>("Microphone", sampleRate, 1, std::vector<int16_t>(count));
  loops_ = loops;
  position_ = 0;
  silence_ = 0;
  input_ = scripted_ ? scripted_ : OpenDevice(sampleRate);
  if (!input_) Logger::Warning("Audio: no microphone; the recording is silent");
  return clip_;
}

void Microphone::End() {
  clip_ = nullptr;
  input_ = nullptr;
}

void Microphone::Record() {
  if (!clip_) return;
  silence_ += app_.Time().RealDelta() * clip_->sampleRate;
  while (clip_) {
    std::span<int16_t> room = std::span(clip_->samples).subspan(position_);
    // Without a device, time decides: 1/60 s at 16000 Hz owes 266.67 samples, of which 266 are
    // written and the rest stays owed.
    size_t count = input_ ? input_(room) : std::min(room.size(), size_t(silence_));
    if (!input_) silence_ -= double(count);
    if (count == 0) break;
    position_ += count;
    clip_->MarkChanged();
    if (position_ < clip_->samples.size()) continue;
    if (loops_)
      position_ = 0;
    else
      End();
  }
}

}  // namespace Engine
