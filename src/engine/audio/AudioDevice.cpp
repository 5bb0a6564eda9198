/*
 * Wraps an OpenAL device and its one context: either speakers, or a loopback device whose samples
 * are fetched with Render. Use makes the context current, and BufferFor relies on that when it
 * creates buffers. It uploads a clip when first asked and stores the buffers in the clip, so that
 * later calls find them there. The buffers hold the device, which therefore outlives them.
 */
#include "engine/audio/AudioDevice.h"

#include <AL/alext.h>

#include <string_view>

namespace Engine {

// One clip's sound on one device, with two channels and with one, each filled only when it is
// asked for.
struct AudioDevice::ClipBuffers : AudioClip::Output {
  explicit ClipBuffers(std::shared_ptr<AudioDevice> device) : device(std::move(device)) {}
  // Another device may be in use, so this one's context is made current for the deletion and the
  // former one is put back. Members are destroyed after this body, so the context still exists
  // here.
  ~ClipBuffers() override {
    ALCcontext* current = alcGetCurrentContext();
    alcMakeContextCurrent(device->context_);
    for (ALuint buffer : {twoChannels, oneChannel}) {
      if (buffer) alDeleteBuffers(1, &buffer);
    }
    alcMakeContextCurrent(current);
  }

  std::shared_ptr<AudioDevice> device;
  uint32_t version = 0;
  ALuint twoChannels = 0, oneChannel = 0;
};

AudioDevice::AudioDevice(ALCdevice* device, const ALCint* attributes, RenderFunction render)
    : device_(device), context_(alcCreateContext(device, attributes)), render_(render) {}

AudioDevice::~AudioDevice() {
  // OpenAL needs this order: a context must not be current when it is destroyed, and a device
  // doesn't close while it has contexts.
  if (alcGetCurrentContext() == context_) alcMakeContextCurrent(nullptr);
  alcDestroyContext(context_);
  alcCloseDevice(device_);
}

std::shared_ptr<AudioDevice> AudioDevice::OpenSpeakers() {
  ALCdevice* device = alcOpenDevice(nullptr);
  if (!device) return nullptr;
  // OpenAL Soft's own stand-in for a missing device.
  std::string_view name = alcGetString(device, ALC_ALL_DEVICES_SPECIFIER);
  if (name == "No Output") {
    alcCloseDevice(device);
    return nullptr;
  }
  return std::shared_ptr<AudioDevice>(new AudioDevice(device, nullptr, nullptr));
}

std::shared_ptr<AudioDevice> AudioDevice::OpenRendered(int rate) {
  auto open =
      reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  auto render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
  // Stereo and short have to match Render, which makes room for two int16_t per moment. The 0 ends
  // the list.
  const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                               ALC_STEREO_SOFT,
                               ALC_FORMAT_TYPE_SOFT,
                               ALC_SHORT_SOFT,
                               ALC_FREQUENCY,
                               rate,
                               ALC_HRTF_SOFT,
                               ALC_FALSE,
                               ALC_OUTPUT_LIMITER_SOFT,
                               ALC_FALSE,
                               0};
  return std::shared_ptr<AudioDevice>(new AudioDevice(open(nullptr), attributes, render));
}

void AudioDevice::Use() {
  alcMakeContextCurrent(context_);
  alDistanceModel(AL_NONE);  // sources do their own
}

bool AudioDevice::IsLost() const {
  // Stays true if the query fails, so a device that can't tell counts as connected.
  ALCint isConnected = true;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &isConnected);
  return !isConnected;
}

void AudioDevice::Render(size_t moments, std::vector<int16_t>& samples) {
  size_t before = samples.size();
  samples.resize(before + moments * 2);
  render_(device_, samples.data() + before, ALCsizei(moments));
}

ALuint AudioDevice::BufferFor(const AudioClip& clip, bool isOneChannel) {
  auto buffers = std::dynamic_pointer_cast<ClipBuffers>(clip.output);
  // For another device or a changed clip there is a new object, not new contents in the old one;
  // the old buffers go once nobody holds them.
  if (!buffers || buffers->device.get() != this || buffers->version != clip.Version()) {
    buffers = std::make_shared<ClipBuffers>(shared_from_this());
    buffers->version = clip.Version();
    clip.output = buffers;
  }
  ALuint& buffer = isOneChannel ? buffers->oneChannel : buffers->twoChannels;
  if (!buffer) {
    alGenBuffers(1, &buffer);
    Fill(buffer, clip.samples, clip.channels, isOneChannel, clip.sampleRate);
  }
  return buffer;
}

void AudioDevice::Fill(ALuint buffer, const std::vector<int16_t>& samples, int channels, bool isOneChannel,
                       int rate) {
  std::vector<int16_t> converted;
  const std::vector<int16_t>* taken = &samples;
  if (isOneChannel != (channels == 1)) {
    taken = &converted;
    converted.reserve(isOneChannel ? samples.size() / 2 : samples.size() * 2);
    // The condition leaves out an incomplete last moment, so samples[i + 1] exists for stereo. The
    // sum is an int: 30000 and 30000 make 60000, halved to 30000, without overflow.
    for (size_t i = 0; i + size_t(channels) <= samples.size(); i += size_t(channels)) {
      if (isOneChannel)
        converted.push_back(int16_t((samples[i] + samples[i + 1]) / 2));
      else
        converted.insert(converted.end(), 2, samples[i]);
    }
  }
  // OpenAL gives only one-channel sound a place in space; stereo is played as it is.
  ALenum format = isOneChannel ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16;
  // The size is in bytes, two per sample. OpenAL copies the data, so the converted samples may go
  // afterwards.
  alBufferData(buffer, format, taken->data(), ALsizei(taken->size() * 2), rate);
}

}  // namespace Engine
