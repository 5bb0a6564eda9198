/*
 * Moves a run to a given moment, shows its value there and makes the calls that became due. Each
 * frame Tweens::Update advances the listed runs through MoveTo, which picks the place and lets
 * ShowMoment and ShowPass set the value. Callbacks can stop or restart the run midway, so the
 * state is checked again between steps, and Release waits until no MoveTo is active.
 */
#include "engine/tween/TweenRun.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guarded.h"

namespace Engine {
namespace {
constexpr double Tolerance = 1e-5;  // seconds; sums of frame lengths are not exact
}

void Tween::Run::Call(const std::function<void()>& action) {
  if (action && state == State::Running) Guarded("tween", "callback", action);
}

void Tween::Run::ShowPass(int pass, float progress) {
  if (state != State::Running) return;
  // Odd passes of a yoyo run from 1 to 0.
  bool isWayBack = loopType == LoopType::Yoyo && pass % 2 == 1;
  int ownIncrements = loopType == LoopType::Incremental ? pass : 0;
  // A surrounding sequence's increment counts for all loops: with 3 loops and increments 2, pass 1
  // is shown with 2 * 3 + 1 = 7 whole ways added.
  int incrementsOfARound = loopType == LoopType::Incremental ? loops : 1;
  float eased = Evaluate(ease, isWayBack ? 1 - progress : progress);
  Guarded("tween", "setter",
          [&] { animation->Apply(eased, ownIncrements + increments * incrementsOfARound); });
}

void Tween::Run::MoveTo(double newTime) {
  if (state != State::Running) return;
  time = newTime;
  if (!HasTarget()) return Stop(State::Stopped);

  double own = time - delay;
  if (!hasBegun_ && own < -Tolerance) return;
  ++busy_;
  if (!hasBegun_) {
    hasBegun_ = true;
    Guarded("tween", "start value", [&] { animation->Begin(); });
    Call(onStart);
  }
  Place place = PlaceAt(own);
  // Start and End are shown once on arrival; Between is shown on every call.
  if (!(place == place_ && place != Place::Between)) {
    place_ = place;
    ShowMoment(own);
  }
  --busy_;
  if (state != State::Running) Release();
}

Tween::Run::Place Tween::Run::PlaceAt(double own) const {
  // A length of 0 lands here as soon as the delay is over, so ShowMoment never divides by it.
  if (!IsEndless() && own >= TotalLength() - Tolerance) return Place::End;
  return own <= 0 ? Place::Start : Place::Between;
}

void Tween::Run::ShowMoment(double own) {
  // With length 0.5, 3 loops and own 1.2, the pass is 2 and the progress 0.4. Coming from pass 0,
  // the loop below first closes passes 0 and 1, each with its OnStep.
  int pass = place_ == Place::End ? std::max(loops, 1) - 1 : place_ == Place::Start ? 0 : int(own / length);
  while (pass_ < pass && state == State::Running) {
    // A sequence may have calls and other tweens just there, so the seam is shown from both sides.
    ShowPass(pass_, 1);
    Call(onStep);
    ShowPass(++pass_, 0);
  }
  // On the way backwards the pass simply drops, without OnStep.
  pass_ = pass;
  float progress = place_ == Place::Between ? static_cast<float>((own - pass * length) / length) : 0;
  ShowPass(pass, place_ == Place::End ? 1 : std::clamp(progress, 0.0f, 1.0f));
  Call(onUpdate);
  if (place_ != Place::End || state != State::Running) return;
  Call(onStep);
  auto complete = onComplete;
  // Set before the callback, so that it sees a complete tween and may restart it; Release hasn't
  // run yet.
  if (state == State::Running && !isInSequence) state = State::Complete;
  if (complete && state != State::Stopped) Guarded("tween", "completion", complete);
}

void Tween::Run::Rewind() {
  time = 0;
  pass_ = 0;
  if (hasBegun_) ShowPass(0, 0);
  // Makes the next MoveTo show its moment even if that is the start or end again.
  place_ = Place::Between;
}

void Tween::Run::Stop(State how) {
  if (state == State::Running) state = how;
  Release();
}

bool Tween::Run::Continue(bool backwards) {
  if (!animation || state == State::Stopped) return false;
  state = State::Running;
  isPaused = false;
  isBackwards = backwards;
  return true;
}

// What the calls hold goes with the tween: often a handle to this very tween.
void Tween::Run::Release() {
  // Without its animation a run can't continue, so a kept one holds on to it after completion.
  if (busy_ > 0 || (isKept && state == State::Complete)) return;
  animation = nullptr;
  onStart = onUpdate = onStep = onComplete = onKill = nullptr;
}

Tweens::Tweens(App& app) : app_(app), frame_(app.On(Phase::Tweens, [this] { Update(); })) {}

void Tweens::Add(std::shared_ptr<Tween::Run> run) {
  run->startFrame = app_.Time().Frame();
  if (std::exchange(run->isListed, true)) return;
  running_.push_back(std::move(run));
}

void Tweens::Update() {
  size_t count = running_.size();  // what a callback starts has its first update in the next frame
  for (size_t i = 0; i < count; ++i) {
    // Holds the run by its own pointer, as a callback may add tweens and move the vector's
    // storage.
    auto run = running_[i];
    Advance(*run);
  }
  std::erase_if(running_, [](auto& run) {
    // Clearing the flag lets Add list the run again later.
    run->isListed = run->state == Tween::Run::State::Running && !run->isInSequence;
    return !run->isListed;
  });
}

void Tweens::Advance(Tween::Run& run) {
  if (run.state != Tween::Run::State::Running || run.isPaused || run.isInSequence) return;
  double passed = run.ignoresTimeScale ? app_.Time().RealDelta() : app_.Time().Delta();
  if (run.startFrame == app_.Time().Frame()) passed = 0;
  run.MoveTo(run.isBackwards ? std::max(run.time - passed, 0.0) : run.time + passed);
  if (run.isBackwards && run.time <= run.delay) run.Stop(Tween::Run::State::Complete);
}

}  // namespace Engine
