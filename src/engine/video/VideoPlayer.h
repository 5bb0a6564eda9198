#pragma once
#include <memory>
#include <string>

#include "engine/audio/AudioSource.h"
#include "engine/events/Signal.h"
#include "engine/media/MediaFacts.h"
#include "engine/net/Http.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"

namespace Engine {

class MediaDecoder;

// Plays a video file, local or from an http address, into a texture. Files are read and decoded on another
// thread; the pictures follow the sound. It pauses when it is disabled or its object becomes inactive.
class VideoPlayer : public Component {
 public:
  const std::string& Address() const { return file_.address; }
  void SetAddress(HttpRequest file);  // a path or an address alone will do. Ends what plays

  // These may change at any time.
  bool loops = false;
  bool playsWhenEnabled = false;
  Ref<Renderer> target;     // its own material shows the pictures, from the first Play on
  Ref<AudioSource> output;  // none: the first one on the object or below it, else one is added

  // Opens the file; `Prepared` or `Failed` follows, never within the call. Without an address it does
  // nothing.
  void Prepare();
  bool IsPrepared() const { return state_->isPrepared; }
  Signal<VideoPlayer&> Prepared;  // a Play that had to wait for it begins afterwards
  Signal<const std::string&> Failed;

  void Play();  // prepares if need be; at the end it starts over
  void Pause();
  void Stop();  // and back to the start
  bool IsPlaying() const { return state_->isPlaying; }
  Signal<> Finished;  // at the end, also when it starts over by itself

  double Time() const;  // in seconds
  void SetTime(double seconds);
  // These are known once it is prepared.
  double Length() const { return state_->facts.length; }
  int Width() const { return state_->facts.width; }
  int Height() const { return state_->facts.height; }
  const TexturePtr& GetTexture() const { return state_->texture; }

  static void DescribeOperations(OperationTable& table);
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnComponentDestroyed() override { SetAddress(""); }
  void OnUpdate() override;

 private:
  struct State {
    std::shared_ptr<MediaDecoder> decoder;  // ends with this reference
    std::shared_ptr<AudioStream> sound;     // once it has begun, up to the next jump
    TexturePtr texture;
    MediaFacts facts;
    bool isPrepared = false;
    bool isPlaying = false;
    bool playsNext = false;  // once it is prepared
    bool isOnTarget = false;
    double clock = 0;       // seconds played since the last jump
    double toFileTime = 0;  // from the clock to the time in the file
  };
  void TakeAnswer();
  void MoveClock();
  void ShowPicture();
  void JumpTo(double seconds);
  bool IsHeard() const;  // the output plays this video's sound, be it paused
  AudioSource& FindOutput();

  HttpRequest file_ = "";
  PerLife<State> state_;
};

}  // namespace Engine
