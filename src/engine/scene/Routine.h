#pragma once
#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

namespace Engine {

class RoutineScheduler;

// A function that runs over several frames. Write it as a coroutine that returns Routine, start it with
// Component::StartRoutine or `co_await` it from another routine. Parameters are taken by value; no reference
// into the scene is kept across a wait. A routine that is stopped never resumes: its locals are destroyed.
class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Frame = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Routine(const Routine&) = delete;
  Routine& operator=(const Routine&) = delete;
  ~Routine() {
    if (frame_) frame_.destroy();
  }

  // Waiting for a nested routine: true when it ran to its end, false when it failed (its failure is logged).
  struct Nested;
  Nested operator co_await() &&;

 private:
  friend class RoutineScheduler;
  friend struct promise_type;
  explicit Routine(Frame frame) : frame_(frame) {}
  Frame frame_;
};

enum class RoutineState { Running, Finished, Failed, Stopped };

// A started routine, for whoever wants to stop it, ask about it or wait for it.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  RoutineHandle(const RoutineHandle& other);  // in a copied component: empty
  RoutineHandle(RoutineHandle&&) noexcept = default;
  RoutineHandle& operator=(const RoutineHandle&) = default;
  RoutineHandle& operator=(RoutineHandle&&) noexcept = default;
  bool IsRunning() const { return State() == RoutineState::Running; }
  RoutineState State() const;  // of an empty handle: Finished
  // Also from inside the routine itself: it then ends at its next wait.
  void Stop();

  struct Run;

 private:
  friend class RoutineScheduler;
  friend struct RoutineEndWait;
  explicit RoutineHandle(std::shared_ptr<Run> run) : run_(std::move(run)) {}
  std::shared_ptr<Run> run_;
};

// What a routine can wait for.
struct RoutineWait {
  bool await_ready() const noexcept { return false; }
  void await_resume() const noexcept {}
};
struct NextFrame : RoutineWait {
  void await_suspend(std::coroutine_handle<> frame) const;
};
struct EndOfFrame : RoutineWait {
  void await_suspend(std::coroutine_handle<> frame) const;
};
struct Seconds : RoutineWait {  // of the app's clock; at least one frame
  explicit Seconds(double length) : length(length) {}
  void await_suspend(std::coroutine_handle<> frame) const;
  double length;
};
struct RealSeconds : RoutineWait {  // not slowed by the clock's scale
  explicit RealSeconds(double length) : length(length) {}
  void await_suspend(std::coroutine_handle<> frame) const;
  double length;
};
// Asked at once (a condition that holds costs no frame), then once a frame.
struct Until : RoutineWait {
  explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
  bool await_ready() const { return condition(); }
  void await_suspend(std::coroutine_handle<> frame);
  std::function<bool()> condition;
};
// `co_await EndOf(handle)`: for a routine that was started elsewhere. Returns how it ended.
struct RoutineEndWait {
  RoutineHandle handle;
  bool await_ready() const { return !handle.IsRunning(); }
  void await_suspend(std::coroutine_handle<> frame);
  RoutineState await_resume() const { return handle.State(); }
};
inline RoutineEndWait EndOf(RoutineHandle handle) { return {std::move(handle)}; }

struct Routine::promise_type {
  std::coroutine_handle<> waiting;  // the routine that awaits this one
  bool failed = false;

  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() const noexcept { return false; }
    void await_suspend(Frame frame) const noexcept;
    void await_resume() const noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();
};

struct Routine::Nested {
  Frame frame;
  bool await_ready() const noexcept { return !frame; }
  void await_suspend(std::coroutine_handle<> waiting) const;
  bool await_resume() const noexcept { return frame && !frame.promise().failed; }
};
inline Routine::Nested Routine::operator co_await() && { return {frame_}; }

}  // namespace Engine
