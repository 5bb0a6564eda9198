#pragma once
#include <cmath>
#include <cstdint>
#include <future>
#include <memory>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/scene/App.h"

namespace Engine {

class AudioDevice;
class AudioListener;
class AudioSource;

enum class AudioOutput {
  Rendered,  // heard by nobody; sounds keep time with the app's clock
  Speakers,  // the default device; Rendered where there is none
};

// What holds for all sounds of the app. An app service: rendered unless the host puts one with speakers in
// its place, before anything plays.
class Audio {
 public:
  explicit Audio(App& app, AudioOutput output = AudioOutput::Rendered);
  ~Audio();

  bool IsPaused() const { return isPaused_; }
  void SetPaused(bool paused) { isPaused_ = paused; }  // sources that ignore it go on
  float Volume() const { return volume_; }
  void SetVolume(float volume);

  static constexpr int RenderedRate = 44100;
  // Rendered output only: what the last frame added; left and right samples in turn.
  const std::vector<int16_t>& LastRendered() const { return rendered_; }

 private:
  friend class AudioListener;
  friend class AudioSource;

  void Advance();
  void ReplaceLostSpeakers();
  void MoveTo(std::shared_ptr<AudioDevice> device);
  void Render(double seconds);
  void ApplyAll();
  void AddPlaying(AudioSource& source);
  const SceneObject* ListenerObject() const;

  App& app_;
  std::shared_ptr<AudioDevice> device_;
  double nextSearch_ = INFINITY;  // for speakers
  std::future<std::shared_ptr<AudioDevice>> search_;
  bool isPaused_ = false;
  float volume_ = 1;
  std::vector<Ref<AudioSource>> playing_;
  std::vector<Ref<AudioListener>> listeners_;
  std::vector<int16_t> rendered_;
  double restToRender_ = 0;  // moments
  Subscription onInput_, onDrawing_;
};

// The ears, for sounds that have a place. The first active one counts; without any, they are at the origin.
class AudioListener : public Component {
 public:
  void OnComponentEnabled() override;
};

}  // namespace Engine
