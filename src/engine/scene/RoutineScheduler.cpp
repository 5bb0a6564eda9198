#include "engine/scene/RoutineScheduler.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/scene/ComponentBelongings.h"

namespace Engine {

RoutineHandle RoutineScheduler::Start(Component& owner, Routine routine) {
  auto run = std::make_shared<Run>();
  run->owner = owner;
  run->frame = routine.frame_;
  run->routine.emplace(std::move(routine));
  owner.GetBelongings().routines.push_back(run);
  Resume(run);
  return RoutineHandle(run);
}

RoutineHandle RoutineScheduler::StartTimer(Component& owner, double firstAfter, double interval,
                                           std::function<void()> action) {
  auto run = std::make_shared<Run>();
  run->owner = owner;
  run->action = std::move(action);
  run->interval = interval;
  AddTimed(timed_, app_.Time().Now() + firstAfter, run);
  return RoutineHandle(run);
}

void RoutineScheduler::Stop(const std::shared_ptr<Run>& run) {
  if (!run || run->state != RoutineState::Running) return;
  Finish(run, RoutineState::Stopped);
}

void RoutineScheduler::Resume(const std::shared_ptr<Run>& run) {
  if (run->state != RoutineState::Running) return;
  Component* owner = run->owner.Get();
  if (!owner || owner->IsDestroyed()) return Finish(run, RoutineState::Stopped);

  auto previous = std::exchange(current_, run);
  run->isExecuting = true;
  Execute(run);
  run->isExecuting = false;
  current_ = std::move(previous);

  if (run->state != RoutineState::Running) {
    run->routine.reset();  // stopped from inside itself: only now may its locals go
  } else if (run->routine && run->routine->frame_.done()) {
    Finish(run, run->routine->frame_.promise().failed ? RoutineState::Failed : RoutineState::Finished);
  }
}

void RoutineScheduler::Execute(const std::shared_ptr<Run>& run) {
  if (run->routine) {
    auto frame = std::exchange(run->frame, nullptr);
    frame.resume();
    return;
  }
  try {
    run->action();
  } catch (const std::exception& failure) {
    Logger::Exception(std::string("timer: ") + failure.what());
  }
  if (run->state != RoutineState::Running) return;
  if (run->interval < 0) return Finish(run, RoutineState::Finished);
  AddTimed(timed_, app_.Time().Now() + run->interval, run);
}

void RoutineScheduler::Finish(const std::shared_ptr<Run>& run, RoutineState state) {
  run->state = state;
  for (auto& waiter : std::exchange(run->waiters, {})) ready_.push_back(waiter);
  run->condition = nullptr;
  if (Component* owner = run->owner.Get(); owner && run->routine && owner->belongings_) {
    std::erase(owner->belongings_->routines, run);
  }
  if (!run->isExecuting) {
    run->routine.reset();
    run->action = nullptr;
  }
}

void RoutineScheduler::RunFrame() {
  // Only what waited before this frame: whatever starts to wait now goes on in the next one.
  auto conditions = std::exchange(conditions_, {});
  auto waiting = std::exchange(nextFrame_, {});
  for (auto& run : conditions) {
    if (run->state != RoutineState::Running) continue;
    bool holds = true;
    try {
      holds = run->condition();
    } catch (const std::exception& failure) {
      Logger::Exception(std::string("routine's condition: ") + failure.what());
    }
    if (run->state != RoutineState::Running) continue;
    if (holds) {
      run->condition = nullptr;
      Resume(run);
    } else {
      conditions_.push_back(run);
    }
  }
  for (auto& run : waiting) Resume(run);
  RunDue(timed_, app_.Time().Now());
  RunDue(realTimed_, app_.Time().RealNow());
  // Routines whose awaited routine has ended, also those that end here.
  for (size_t i = 0; i < ready_.size(); ++i) Resume(std::shared_ptr<Run>(ready_[i]));
  ready_.clear();
}

void RoutineScheduler::RunEndOfFrame() {
  for (auto& run : std::exchange(endOfFrame_, {})) Resume(run);
}

void RoutineScheduler::RunDue(TimedQueue& queue, double now) {
  std::vector<Timed> early;
  while (!queue.empty() && queue.top().due <= now + 1e-9) {
    Timed next = queue.top();
    queue.pop();
    if (next.notBeforeFrame > app_.Time().Frame()) {
      early.push_back(std::move(next));
    } else {
      Resume(next.run);
    }
  }
  for (auto& next : early) queue.push(std::move(next));
}

void RoutineScheduler::AddTimed(TimedQueue& queue, double due, std::shared_ptr<Run> run) {
  queue.push({due, order_++, app_.Time().Frame() + 1, std::move(run)});
}

std::shared_ptr<RoutineScheduler::Run> RoutineScheduler::Suspend(std::coroutine_handle<> frame) {
  assert(current_ && "a routine waits only when it was started with StartRoutine or awaited by another");
  current_->frame = frame;
  return current_;
}

void RoutineScheduler::WaitForNextFrame(std::coroutine_handle<> frame) { nextFrame_.push_back(Suspend(frame)); }
void RoutineScheduler::WaitForEndOfFrame(std::coroutine_handle<> frame) { endOfFrame_.push_back(Suspend(frame)); }

void RoutineScheduler::WaitForSeconds(std::coroutine_handle<> frame, double length, bool isReal) {
  if (isReal) {
    AddTimed(realTimed_, app_.Time().RealNow() + length, Suspend(frame));
  } else {
    AddTimed(timed_, app_.Time().Now() + length, Suspend(frame));
  }
}

void RoutineScheduler::WaitForCondition(std::coroutine_handle<> frame, std::function<bool()> condition) {
  auto run = Suspend(frame);
  run->condition = std::move(condition);
  conditions_.push_back(run);
}

void RoutineScheduler::WaitForEnd(std::coroutine_handle<> frame, Run& other) {
  other.waiters.push_back(Suspend(frame));
}

namespace {
RoutineScheduler& Scheduler() { return App::Current().Routines(); }
}  // namespace

void NextFrame::await_suspend(std::coroutine_handle<> frame) const { Scheduler().WaitForNextFrame(frame); }
void EndOfFrame::await_suspend(std::coroutine_handle<> frame) const { Scheduler().WaitForEndOfFrame(frame); }
void Seconds::await_suspend(std::coroutine_handle<> frame) const {
  Scheduler().WaitForSeconds(frame, length, false);
}
void RealSeconds::await_suspend(std::coroutine_handle<> frame) const {
  Scheduler().WaitForSeconds(frame, length, true);
}
void Until::await_suspend(std::coroutine_handle<> frame) {
  Scheduler().WaitForCondition(frame, std::move(condition));
}
void RoutineEndWait::await_suspend(std::coroutine_handle<> frame) { Scheduler().WaitForEnd(frame, *handle.run_); }

void Routine::promise_type::unhandled_exception() {
  failed = true;
  try {
    throw;
  } catch (const std::exception& failure) {
    Logger::Exception(std::string("routine: ") + failure.what());
  } catch (...) {
    Logger::Exception("routine: unknown failure");
  }
}

RoutineState RoutineHandle::State() const { return run_ ? run_->state : RoutineState::Finished; }
void RoutineHandle::Stop() {
  if (run_ && App::IsRunning()) Scheduler().Stop(run_);
}

}  // namespace Engine
