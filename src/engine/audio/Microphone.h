#pragma once
#include <functional>
#include <memory>
#include <span>

#include "engine/audio/AudioClip.h"
#include "engine/scene/App.h"

namespace Engine {

// The default microphone. An app service. Without one, recordings are silent and last as long.
class Microphone {
 public:
  explicit Microphone(App& app);
  ~Microphone();

  // The clip is as long as asked for from the start, and fills up while time passes. A running recording
  // ends.
  AudioClipPtr Start(float seconds, int sampleRate, bool loops = false);
  void End();
  bool IsRecording() const { return clip_ != nullptr; }
  size_t Position() const { return position_; }  // the next sample to be written

  // Takes the place of the device: fills the samples and returns how many there were.
  using Input = std::function<size_t(std::span<int16_t>)>;
  void SetInput(Input input) { scripted_ = std::move(input); }

 private:
  void Record();

  App& app_;
  AudioClipPtr clip_;
  bool loops_ = false;
  size_t position_ = 0;
  double silence_ = 0;  // samples owed while there is no device
  Input scripted_, input_;
  Subscription onInput_;
};

}  // namespace Engine
