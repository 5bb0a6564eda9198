/*
 * Runs routines and timers as Run records that sit in a queue until what they wait for has come.
 * Resume makes a routine's Run current_, and Execute steps the coroutine until a wait calls back
 * through Scheduler(), where Suspend stores the handle to go on from and the Run is queued again.
 * RunFrame serves conditions, next-frame waits, due times and waiters of ended runs, in that
 * order; RunEndOfFrame has its own list. Stopping leaves queue entries in place, because Resume
 * passes over a Run that is no longer Running.
 */
#include "engine/scene/RoutineScheduler.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/math/Math.h"
#include "engine/scene/App.h"
#include "engine/scene/ComponentBelongings.h"

namespace Engine {
namespace {
// A wait due at 0.3, for example, counts as over when the clock stands at 0.299995.
constexpr double Tolerance = 1e-5;  // seconds; sums of frame lengths are not exact
}

RoutineHandle RoutineScheduler::Start(Component& owner, Routine routine) {
  auto run = std::make_shared<Run>();
  run->owner = owner;
  if (!owner.Owner().IsActive()) {
    Logger::Error(std::string(owner.TypeName()) + " is on an inactive object and can't start a routine");
    run->state = RoutineState::Stopped;
    return RoutineHandle(run);
  }
  // Read before the move on the next line, which leaves routine.frame_ null.
  run->frame = routine.frame_;
  run->routine.emplace(std::move(routine));
  auto& routines = owner.GetBelongings().routines;
  // Finish uses this place to remove the run, so it must be set before Resume, which may already
  // end the routine.
  run->placeInOwner = routines.size();
  routines.push_back(run);
  // The coroutine is created suspended, so this runs it up to its first wait before Start returns.
  Resume(run);
  return RoutineHandle(run);
}

// The first call comes in a later frame even when firstAfter is 0. A negative interval makes the
// timer fire once; an interval of 0 repeats it once a frame.
RoutineHandle RoutineScheduler::StartTimer(Component& owner, double firstAfter, double interval,
                                           std::function<void()> action) {
  auto run = std::make_shared<Run>();
  run->owner = owner;
  run->action = std::move(action);
  run->interval = NumberOr0(interval);
  run->due = app_.Time().Now() + NumberOr0(firstAfter);
  AddTimed(timed_, run->due, run);
  return RoutineHandle(run);
}

void RoutineScheduler::Stop(const std::shared_ptr<Run>& run) {
  if (run && run->state == RoutineState::Running) Finish(run, RoutineState::Stopped);
}

void RoutineScheduler::Resume(const std::shared_ptr<Run>& run) {
  if (run->state != RoutineState::Running) return;
  Component* owner = run->owner.Get();
  if (!owner || owner->IsDestroyed()) return Finish(run, RoutineState::Stopped);
  if (!run->routine) return RunTimer(run);

  auto previous = std::exchange(current_, run);
  run->isExecuting = true;
  Execute(*run);
  run->isExecuting = false;
  current_ = std::move(previous);

  if (run->state != RoutineState::Running) {
    run->routine.reset();  // stopped from inside itself: only now may its locals go
  } else if (run->routine->frame_.done()) {
    Finish(run, run->routine->frame_.promise().failed ? RoutineState::Failed : RoutineState::Finished);
  }
}

void RoutineScheduler::Execute(Run& run) {
  run.isWaiting = false;
  // The handle is cleared before it is resumed. Afterwards either a wait has set isWaiting, GoOnIn
  // has left another frame to enter, or the outermost routine has ended and the handle stays null.
  while (run.frame && !run.isWaiting && run.state == RoutineState::Running) {
    std::exchange(run.frame, nullptr).resume();
  }
}

void RoutineScheduler::RunTimer(const std::shared_ptr<Run>& run) {
  run->isExecuting = true;
  Guarded(run->owner->TypeName(), "timer", run->action);
  run->isExecuting = false;
  if (run->state != RoutineState::Running) {
    run->action = nullptr;
  } else if (run->interval < 0) {
    Finish(run, RoutineState::Finished);
  } else {
    // Keeps its beat; what a long frame missed is not made up for.
    run->due = std::max(run->due + run->interval, app_.Time().Now());
    // With an interval of 0.5, a call due at 2.0 that runs at 2.1 is followed by one due at 2.5.
    // Had it run at 3.2, the next would be due at 3.2 and come in the next frame.
    AddTimed(timed_, run->due, run);
  }
}

void RoutineScheduler::Finish(const std::shared_ptr<Run>& run, RoutineState state) {
  run->state = state;
  // Waiters are queued rather than resumed here, so Stop doesn't run another routine's next step
  // inside its caller.
  for (auto& waiter : std::exchange(run->waiters, {})) ready_.push_back(waiter);
  if (Component* owner = run->owner.Get(); owner && run->routine && owner->belongings_) {
    auto& routines = owner->belongings_->routines;
    // Removes the run without shifting the others: the last entry takes over its place. This also
    // works when the run is itself the last.
    routines.back()->placeInOwner = run->placeInOwner;
    std::swap(routines[run->placeInOwner], routines.back());
    routines.pop_back();
  }
  if (run->isExecuting) return;  // whoever executes it clears up
  run->condition = nullptr;
  run->routine.reset();
  run->action = nullptr;
}

// The last loop goes by index and holds its own pointer, because a routine that ends there appends
// its waiters to ready_ and may move the storage.
void RoutineScheduler::RunFrame() {
  CheckConditions();
  ResumeWaiting();
  RunDue(timed_, app_.Time().Now());
  RunDue(realTimed_, app_.Time().RealNow());
  // Routines whose awaited routine has ended, also those that end here.
  for (size_t i = 0; i < ready_.size(); ++i) Resume(std::shared_ptr<Run>(ready_[i]));
  ready_.clear();
}

// In both lists, what began to wait in this frame has its turn in the next one.
void RoutineScheduler::CheckConditions() {
  for (auto& run : std::exchange(conditions_, {})) {
    if (run->state != RoutineState::Running) continue;
    bool holds = run->waitsSince < app_.Time().Frame();
    if (holds) Guarded("routine", "condition", [&] { holds = run->condition(); });
    if (holds) {
      run->condition = nullptr;
      Resume(run);
    } else if (run->state == RoutineState::Running) {
      conditions_.push_back(run);
    }
  }
}

void RoutineScheduler::ResumeWaiting() {
  for (auto& run : std::exchange(nextFrame_, {})) {
    if (run->waitsSince < app_.Time().Frame()) {
      Resume(run);
    } else {
      nextFrame_.push_back(run);
    }
  }
}

void RoutineScheduler::RunEndOfFrame() {
  for (auto& run : std::exchange(endOfFrame_, {})) Resume(run);
}

void RoutineScheduler::RunDue(TimedQueue& queue, double now) {
  std::vector<Timed> early;
  while (!queue.empty() && queue.top().due <= now + Tolerance) {
    Timed next = queue.top();
    queue.pop();
    // A wait of 0 seconds begun in frame 7 is due at once but may not run before frame 8. Such
    // entries are held aside until the loop is over; put back earlier, they would be on top again
    // and the loop would not end.
    if (next.notBeforeFrame > app_.Time().Frame()) {
      early.push_back(std::move(next));
    } else {
      Resume(next.run);
    }
  }
  for (auto& next : early) queue.push(std::move(next));
}

// The running order_ makes entries with the same due time come out in the order in which they were
// added.
void RoutineScheduler::AddTimed(TimedQueue& queue, double due, std::shared_ptr<Run> run) {
  queue.push({due, order_++, app_.Time().Frame() + 1, std::move(run)});
}

std::shared_ptr<RoutineScheduler::Run> RoutineScheduler::Suspend(std::coroutine_handle<> frame) {
  assert(current_ && "a routine waits only when it was started with StartRoutine or awaited by another");
  current_->frame = frame;
  current_->isWaiting = true;
  current_->waitsSince = app_.Time().Frame();
  return current_;
}

// Leaves isWaiting false, so Execute's loop enters the given frame next, within the same step.
void RoutineScheduler::GoOnIn(std::coroutine_handle<> frame) {
  assert(current_ && "a routine runs only when it was started with StartRoutine or awaited by another");
  current_->frame = frame;
}

void RoutineScheduler::WaitForNextFrame(std::coroutine_handle<> frame) {
  nextFrame_.push_back(Suspend(frame));
}
void RoutineScheduler::WaitForEndOfFrame(std::coroutine_handle<> frame) {
  endOfFrame_.push_back(Suspend(frame));
}

void RoutineScheduler::WaitForSeconds(std::coroutine_handle<> frame, double length, bool isReal) {
  length = NumberOr0(length);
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
void RoutineEndWait::await_suspend(std::coroutine_handle<> frame) {
  Scheduler().WaitForEnd(frame, *handle.run_);
}

void Routine::Nested::await_suspend(std::coroutine_handle<> waiting) const {
  frame.promise().waiting = waiting;
  Scheduler().GoOnIn(frame);
}
// For the outermost routine waiting is null, so no frame is handed on and Execute ends; Resume
// then finds the routine done.
void Routine::promise_type::Final::await_suspend(Frame frame) const noexcept {
  if (auto waiting = frame.promise().waiting) Scheduler().GoOnIn(waiting);
}

// The bare throw hands the current exception to Guarded. The coroutine then reaches its final
// suspend, so a routine that awaits this one goes on and gets false.
void Routine::promise_type::unhandled_exception() {
  failed = true;
  Guarded("routine", "step", [] { throw; });
}

RoutineHandle::RoutineHandle(const RoutineHandle& other)
    : run_(ObjectTable::IsCopying() ? nullptr : other.run_) {}
RoutineState RoutineHandle::State() const { return run_ ? run_->state : RoutineState::Finished; }
void RoutineHandle::Stop() {
  if (run_ && App::IsRunning()) Scheduler().Stop(run_);
}

}  // namespace Engine
