#pragma once
#include <AL/al.h>
#include <AL/alc.h>

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/audio/AudioClip.h"

namespace Engine {

// OpenAL's device and context. Lives as long as anything that was made for it. Internal to this folder.
class AudioDevice : public std::enable_shared_from_this<AudioDevice> {
 public:
  static std::shared_ptr<AudioDevice> OpenSpeakers();  // null where there are none
  static std::shared_ptr<AudioDevice> OpenRendered(int rate);
  ~AudioDevice();

  bool IsRendered() const { return render_ != nullptr; }
  bool IsLost() const;  // its speakers or the system's sound server have gone
  void Use();           // for all that is made from now on
  // Adds the next moments to `samples`; left and right in turn.
  void Render(size_t moments, std::vector<int16_t>& samples);

  // The clip's samples in OpenAL's hands. A sound of one channel has a place in space, one of two is heard as
  // it is.
  ALuint BufferFor(const AudioClip& clip, bool isOneChannel);
  static void Fill(ALuint buffer, const std::vector<int16_t>& samples, int channels, bool isOneChannel,
                   int rate);

 private:
  struct ClipBuffers;
  using RenderFunction = void (*)(ALCdevice*, ALCvoid*, ALCsizei);
  AudioDevice(ALCdevice* device, const ALCint* attributes, RenderFunction render);

  ALCdevice* device_;
  ALCcontext* context_;
  RenderFunction render_;
};

}  // namespace Engine
