#pragma once
#include <deque>
#include <string>
#include <string_view>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/PoseMixer.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays clips by name on its object and all below it. Models that come with clips have one on their root.
class ClipPlayer : public Component {
 public:
  // How far one clip has been played. Its fields may be set at any time; `Sample` shows them at once.
  struct State {
    explicit State(ClipPtr clip) : clip(std::move(clip)) {}

    ClipPtr clip;
    double time = 0;  // seconds; runs on past the clip's length where that repeats
    float speed = 1;
    float weight = 1;
    bool isEnabled = false;

    const std::string& Name() const { return clip->name; }
    void SetNormalizedTime(float part) { time = part * clip->length; }

   private:
    friend class ClipPlayer;
    float targetWeight_ = 1, fadeSpeed_ = 0;
  };

  bool playAutomatically = true;          // the default clip, on the first frame
  std::string defaultClip;                // the first clip unless set
  WrapMode wrapMode = WrapMode::Default;  // Default: each clip's own, or Once

  void AddClip(ClipPtr clip);  // in place of one with the same name
  std::deque<State>& States() { return states_; }
  State* Find(std::string_view name);

  // False when there is no such clip; then nothing changes. Without a name: the default clip.
  bool Play(std::string_view name = {});
  bool CrossFade(std::string_view name, float seconds = 0.3f);
  void Stop();  // all clips, back to their start; the objects keep their pose
  void Rewind();
  bool IsPlaying() const;
  bool IsPlaying(std::string_view name);
  // Gives the objects the pose of the enabled clips now, without waiting for the next frame.
  void Sample();

  static void DescribeOperations(OperationTable& table);
  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  WrapMode ModeOf(const State& state) const;
  void Advance(State& state, float seconds);
  bool PlayNamed(std::string name) { return Play(name); }

  std::deque<State> states_;
  PerLife<PoseMixer> mixer_;
};

}  // namespace Engine
