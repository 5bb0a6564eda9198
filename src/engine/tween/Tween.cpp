/*
 * Hands out handles to animated values and steers them. Start builds a shared run, lists it with
 * the app's Tweens service and returns a handle; the setters and call hooks write into that run
 * and skip an empty handle. The service then moves the run on frame by frame, while Complete,
 * Kill, Play and Restart change its state or time from outside. Callbacks may alter handles and
 * runs, so shared pointers and lists are copied before any are called.
 */
#include "engine/tween/Tween.h"

#include "engine/base/Guarded.h"
#include "engine/scene/RoutineScheduler.h"
#include "engine/tween/TweenRun.h"

namespace Engine {
namespace {

using State = Tween::Run::State;

Tweens& Service() { return App::Current().Service<Tweens>(); }

// Chains the new action behind the earlier ones, so they run in the order they were added.
void AddCall(std::function<void()>& calls, std::function<void()> action) {
  if (!calls) {
    calls = std::move(action);
  } else {
    calls = [first = std::move(calls), second = std::move(action)] {
      first();
      second();
    };
  }
}

}  // namespace

// While the object table is copying, the new handle stays empty, so a copied component can't steer
// the original's tween.
Tween::Tween(const Tween& other) : run_(ObjectTable::IsCopying() ? nullptr : other.run_) {}

Tween Tween::Start(Object& target, std::unique_ptr<TweenAnimation> animation, float seconds) {
  auto run = std::make_shared<Run>();
  run->target = target;
  run->animation = std::move(animation);
  run->length = std::max(NumberOr0(seconds), 0.0);
  Service().Add(run);
  return Tween(run);
}

Tween& Tween::SetEase(Ease ease) {
  if (run_) run_->ease = ease;
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  if (run_) run_->delay = std::max(NumberOr0(seconds), 0.0);
  return *this;
}
Tween& Tween::SetLoops(int count, LoopType type) {
  // The comma keeps both assignments under the check for an empty handle. A count of 0 is taken as
  // one pass.
  if (run_) run_->loops = count == 0 ? 1 : count, run_->loopType = type;
  return *this;
}
Tween& Tween::IgnoreTimeScale() {
  if (run_) run_->ignoresTimeScale = true;
  return *this;
}
Tween& Tween::KeepWhenDone() {
  if (run_) run_->isKept = true;
  return *this;
}

Tween& Tween::OnStart(std::function<void()> action) {
  if (run_) AddCall(run_->onStart, std::move(action));
  return *this;
}
Tween& Tween::OnUpdate(std::function<void()> action) {
  if (run_) AddCall(run_->onUpdate, std::move(action));
  return *this;
}
Tween& Tween::OnStep(std::function<void()> action) {
  if (run_) AddCall(run_->onStep, std::move(action));
  return *this;
}
Tween& Tween::OnComplete(std::function<void()> action) {
  if (run_) AddCall(run_->onComplete, std::move(action));
  return *this;
}
Tween& Tween::OnKill(std::function<void()> action) {
  if (run_) AddCall(run_->onKill, std::move(action));
  return *this;
}

bool Tween::IsRunning() const { return run_ && run_->state == State::Running && run_->HasTarget(); }
bool Tween::IsComplete() const { return run_ && run_->state == State::Complete; }

void Tween::Complete() {
  if (!IsRunning() || run_->IsEndless()) return;
  auto run = run_;  // a callback may clear this handle
  run->MoveTo(run->delay + run->TotalLength());
  // In a sequence, reaching the end leaves the run in the Running state, so it is stopped here.
  if (run->state == State::Running) run->Stop(State::Complete);
}

void Tween::Kill(bool complete) {
  if (complete) Complete();
  if (!IsRunning()) return;
  // Taken out first, because Stop may clear all calls of the run.
  auto onKill = std::move(run_->onKill);
  run_->Stop(State::Stopped);
  if (onKill) Guarded("tween", "callback", onKill);
}

void Tween::Pause() {
  if (run_) run_->isPaused = true;
}
void Tween::Play() {
  if (run_ && run_->Continue(false)) Service().Add(run_);
}
void Tween::PlayBackwards() {
  if (run_ && run_->Continue(true)) Service().Add(run_);
}
void Tween::Restart() {
  if (!run_ || !run_->Continue(false)) return;
  // Continue must come before this: Rewind shows the start value only while the state is Running.
  run_->Rewind();
  Service().Add(run_);
}

void Tween::KillAllOf(const Object& target, bool complete) {
  // Walks a copy, since an OnKill or OnComplete call may start tweens and so grow the list.
  for (auto& run : std::vector(Service().Running())) {
    if (run->target.Get() == &target) Tween(run).Kill(complete);
  }
}
void Tween::KillAll() {
  for (auto& run : std::vector(Service().Running())) Tween(run).Kill();
}

void TweenEndWait::await_suspend(std::coroutine_handle<> frame) const {
  App::Current().Routines().WaitForCondition(frame, [tween = tween] { return !tween.IsRunning(); });
}

}  // namespace Engine
