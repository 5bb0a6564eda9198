#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

namespace Engine {

// A started tween. It can be put to any moment of its time; the app's clock or a sequence does so.
struct Tween::Run {
  enum class State { Running, Complete, Stopped };

  Ref<Object> target;
  std::unique_ptr<TweenAnimation> animation;
  double length = 0;  // of one pass, in seconds
  double delay = 0;
  Ease ease = Ease::Unset;
  LoopType loopType = LoopType::Restart;
  int loops = 1;
  bool ignoresTimeScale = false;
  bool isKept = false;
  std::function<void()> onStart, onUpdate, onStep, onComplete, onKill;

  State state = State::Running;
  bool isPaused = false;
  bool isBackwards = false;
  bool isListed = false;  // among the app's running tweens
  bool isInSequence = false;
  int64_t startFrame = 0;  // time passes from the next frame on
  double time = 0;         // delay included
  int increments = 0;      // passes of the sequence around it that go on from the one before

  bool HasTarget() const {
    Object* object = target.Get();
    return object && !object->IsDestroyed();
  }
  bool IsEndless() const { return loops < 0 && length > 0; }
  double TotalLength() const { return length * (loops < 0 ? 1 : loops); }  // without the delay
  // Shows the tween as it is at that time and makes the calls that are due.
  void MoveTo(double newTime);
  void Rewind();  // shows the start value, if it was read already
  void Stop(State how);
  bool Continue(bool backwards);  // false when it has gone for good

  bool IsAtEnd() const { return place_ == Place::End; }

 private:
  enum class Place { Start, Between, End };

  Place PlaceAt(double own) const;
  void ShowMoment(double own);
  void ShowPass(int pass, float progress);
  void Call(const std::function<void()>& action);
  void Release();

  bool hasBegun_ = false;
  Place place_ = Place::Between;  // at its start or end it lets other tweens of the same value have their way
  int pass_ = 0;
  int busy_ = 0;  // inside MoveTo: calls that are running may not be destroyed
};

// The app's running tweens; a service.
class Tweens {
 public:
  explicit Tweens(App& app);

  void Add(std::shared_ptr<Tween::Run> run);
  const std::vector<std::shared_ptr<Tween::Run>>& Running() const { return running_; }

 private:
  void Update();
  void Advance(Tween::Run& run);

  App& app_;
  std::vector<std::shared_ptr<Tween::Run>> running_;
  Subscription frame_;
};

}  // namespace Engine
