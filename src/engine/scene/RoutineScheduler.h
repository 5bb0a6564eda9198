#pragma once
#include <functional>
#include <optional>
#include <queue>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace Engine {

class App;
class Component;

// A routine or timer that was started, with what it waits for.
struct RoutineHandle::Run {
  Ref<Component> owner;
  std::optional<Routine> routine;
  size_t placeInOwner = 0;
  std::function<void()> action;  // a timer has an action in place of a routine
  double due = 0;                // of a timer
  double interval = -1;          // of a repeating timer
  // Where the routine goes on: in itself or in one that it awaits.
  std::coroutine_handle<> frame;
  int64_t waitsSince = 0;  // the app's frame in which it last began to wait
  std::function<bool()> condition;
  std::vector<std::shared_ptr<Run>> waiters;
  RoutineState state = RoutineState::Running;
  bool isExecuting = false;
  bool isWaiting = false;
};

// Resumes the app's routines and timers when what they wait for has come.
class RoutineScheduler {
 public:
  using Run = RoutineHandle::Run;

  explicit RoutineScheduler(App& app) : app_(app) {}

  RoutineHandle Start(Component& owner, Routine routine);
  RoutineHandle StartTimer(Component& owner, double firstAfter, double interval,
                           std::function<void()> action);
  void Stop(const std::shared_ptr<Run>& run);

  void RunFrame();
  void RunEndOfFrame();

  // Called by the waits, for the routine that is executing.
  void WaitForNextFrame(std::coroutine_handle<> frame);
  void WaitForEndOfFrame(std::coroutine_handle<> frame);
  void WaitForSeconds(std::coroutine_handle<> frame, double length, bool isReal);
  void WaitForCondition(std::coroutine_handle<> frame, std::function<bool()> condition);
  void WaitForEnd(std::coroutine_handle<> frame, Run& other);
  // Enters an awaited routine, or goes back to the one that awaited it. They take turns in Execute rather
  // than calling each other, so a loop of a million awaits needs no stack.
  void GoOnIn(std::coroutine_handle<> frame);

 private:
  struct Timed {
    double due;
    uint64_t order;
    int64_t notBeforeFrame;
    std::shared_ptr<Run> run;
    bool operator>(const Timed& other) const {
      return due != other.due ? due > other.due : order > other.order;
    }
  };
  using TimedQueue = std::priority_queue<Timed, std::vector<Timed>, std::greater<>>;

  std::shared_ptr<Run> Suspend(std::coroutine_handle<> frame);
  void Resume(const std::shared_ptr<Run>& run);
  void Execute(Run& run);
  void RunTimer(const std::shared_ptr<Run>& run);
  void Finish(const std::shared_ptr<Run>& run, RoutineState state);
  void CheckConditions();
  void ResumeWaiting();
  void RunDue(TimedQueue& queue, double now);
  void AddTimed(TimedQueue& queue, double due, std::shared_ptr<Run> run);

  App& app_;
  std::shared_ptr<Run> current_;
  std::vector<std::shared_ptr<Run>> nextFrame_, endOfFrame_, conditions_, ready_;
  TimedQueue timed_, realTimed_;
  uint64_t order_ = 0;
};

}  // namespace Engine
