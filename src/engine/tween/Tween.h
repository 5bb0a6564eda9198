#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Ease.h"
#include "engine/tween/TweenAnimation.h"

namespace Engine {

enum class LoopType {
  Restart,      // each pass begins at the start value
  Yoyo,         // there and back
  Incremental,  // each pass goes on from the end of the one before
};

enum class RotateMode {
  ShortestWay,  // at most half a turn
  AllTurns,     // each angle runs from its present value to the target as written: 720 makes two turns
};

// A value that changes over time. The functions below start one and give the handle to it:
//   Tween::LocalPosition(object, {0, 1, 0}, 0.35f).SetEase(Ease::OutBack).OnComplete([this] { Close(); });
//
// The start value is read when the tween begins after its delay; the end value is reached exactly. A length
// of 0 ends at the next tween update, never inside the call. The tween belongs to its target, an object or
// component: it ends without a word when that is destroyed and runs on while it is inactive. Several tweens
// of one value run side by side. The handle may be dropped; an empty one does nothing, and a copied
// component's handles are empty.
class Tween {
 public:
  static Tween Position(SceneObject& object, Vec3 to, float seconds);
  static Tween LocalPosition(SceneObject& object, Vec3 to, float seconds);
  static Tween Rotation(SceneObject& object, Quaternion to, float seconds);
  static Tween Rotation(SceneObject& object, Vec3 toDegrees, float seconds,
                        RotateMode = RotateMode::ShortestWay);
  static Tween LocalRotation(SceneObject& object, Quaternion to, float seconds);
  static Tween LocalRotation(SceneObject& object, Vec3 toDegrees, float seconds,
                             RotateMode = RotateMode::ShortestWay);
  static Tween LocalScale(SceneObject& object, Vec3 to, float seconds);

  // Any float, vector, Color or Quaternion:
  //   Tween::Between(*this, 0.0f, 1.0f, 0.3f, [this](float alpha) { Fade(alpha); });
  template <class T, class Set>
  static Tween Between(Object& target, T from, T to, float seconds, Set set) {
    return To(
        target, [from] { return from; }, std::move(set), std::move(to), seconds);
  }
  // From the value that `get` returns when the tween begins.
  template <class T, class Get, class Set>
  static Tween To(Object& target, Get get, Set set, T to, float seconds) {
    using Animation = ValueAnimation<T, Get, Set>;
    return Start(target, std::make_unique<Animation>(std::move(get), std::move(set), std::move(to)), seconds);
  }

  // A punch swings by `by` and back, `vibrato` times a second, and comes to rest where it began. Elasticity 0
  // to 1: how far it swings to the other side.
  static Tween PunchScale(SceneObject& object, Vec3 by, float seconds, int vibrato = 10,
                          float elasticity = 1);
  // A shake moves about at random and comes to rest where it began. Randomness 0 to 180: how many degrees
  // each move may turn off the way back.
  static Tween ShakePosition(SceneObject& object, Vec3 strength, float seconds, int vibrato = 10,
                             float randomness = 90, bool fadeOut = true);
  static Tween ShakeScale(SceneObject& object, Vec3 strength, float seconds, int vibrato = 10,
                          float randomness = 90, bool fadeOut = true);

  // Settings, for the line that starts the tween.
  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, LoopType type = LoopType::Restart);  // -1: without end
  Tween& IgnoreTimeScale();
  Tween& KeepWhenDone();  // it can be started again after its end

  // Calls; each may be given several times.
  Tween& OnStart(std::function<void()> action);     // after the delay
  Tween& OnUpdate(std::function<void()> action);    // after each change of the value
  Tween& OnStep(std::function<void()> action);      // after each pass
  Tween& OnComplete(std::function<void()> action);  // after the last pass
  Tween& OnKill(std::function<void()> action);      // when killed before that

  bool IsRunning() const;  // until its end; also during its delay and while paused
  bool IsComplete() const;
  void Complete();  // to its end at once; without effect on one without end
  void Kill(bool complete = false);
  void Pause();
  void Play();           // goes on, forwards
  void PlayBackwards();  // from where it stands to its start, where it ends without OnComplete
  void Restart();        // from its start, delay included

  static void KillAllOf(const Object& target, bool complete = false);
  static void KillAll();

  Tween() = default;
  Tween(const Tween& other);
  Tween(Tween&&) noexcept = default;
  Tween& operator=(const Tween&) = default;
  Tween& operator=(Tween&&) noexcept = default;

  struct Run;

 protected:
  friend class Sequence;
  static Tween Start(Object& target, std::unique_ptr<TweenAnimation> animation, float seconds);
  explicit Tween(std::shared_ptr<Run> run) : run_(std::move(run)) {}

  std::shared_ptr<Run> run_;
};

// Tweens and calls one after another and side by side, as one tween of `target`, which may loop and be eased
// as a whole (Linear when not set). A tween that is added belongs to the sequence from then on.
class Sequence : public Tween {
 public:
  explicit Sequence(Object& target);
  Sequence& Append(const Tween& tween);  // after all that was added
  Sequence& Join(const Tween& tween);    // together with the one added last
  Sequence& Insert(double at, const Tween& tween);
  Sequence& AppendInterval(double seconds);
  Sequence& AppendCallback(std::function<void()> action);  // runs on the way forwards
  Sequence& InsertCallback(double at, std::function<void()> action);
};

// `co_await EndOf(tween)` in a routine: true when it completed, false when it was killed or its target went.
struct TweenEndWait {
  Tween tween;
  bool await_ready() const { return !tween.IsRunning(); }
  void await_suspend(std::coroutine_handle<> frame) const;
  bool await_resume() const { return tween.IsComplete(); }
};
inline TweenEndWait EndOf(Tween tween) { return TweenEndWait{std::move(tween)}; }

}  // namespace Engine
