#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/Logger.h"
#include "engine/base/Result.h"
#include "engine/scene/App.h"
#include "engine/tasks/TaskPool.h"

// Work on another thread. It gets everything by value and returns what it made; it must not touch the scene,
// not even through a Ref. When it throws and returns a Result, the exception becomes that Result's failure.
namespace Engine {

template <class Function>
class WorkJob : public BackgroundJob {
 public:
  using Value = std::invoke_result_t<Function&>;
  static_assert(!std::is_void_v<Value>, "work returns what it made, or a Result<void>");

  explicit WorkJob(Function work) : work_(std::move(work)) {}

  void Work() override {
    try {
      value_.emplace(work_());
    } catch (const std::exception& failure) {
      if constexpr (std::is_constructible_v<Value, Failure>) {
        value_.emplace(Failure{failure.what()});
      } else {
        error_ = failure.what();
      }
    }
  }
  void Deliver() override { isDelivered_ = true; }

  bool IsDelivered() const { return isDelivered_; }
  Value Take() {
    if (!value_) throw std::runtime_error("background work: " + error_);
    return std::move(*value_);
  }

 private:
  Function work_;
  std::optional<Value> value_;
  std::string error_;
  bool isDelivered_ = false;
};

// Calls done(value) on the main thread, unless the owner has gone by then.
template <class Work, class Done>
void RunInBackground(Component& owner, Work work, Done done, TaskPool& pool, bool isDoneAtEnd = false) {
  struct Job : WorkJob<Work> {
    Job(Component& owner, Work work, Done done)
        : WorkJob<Work>(std::move(work)), owner(owner), done(std::move(done)) {}
    void Deliver() override {
      if (owner && !owner->IsDestroyed()) done(this->Take());
    }
    Ref<Component> owner;
    Done done;
  };
  auto job = std::make_shared<Job>(owner, std::move(work), std::move(done));
  job->isDoneAtEnd = isDoneAtEnd;
  pool.Run(std::move(job));
}
template <class Work, class Done>
void RunInBackground(Component& owner, Work work, Done done) {
  RunInBackground(owner, std::move(work), std::move(done), owner.GetApp().Service<TaskPool>());
}

template <class Work>
struct BackgroundWait : Until {
  explicit BackgroundWait(std::shared_ptr<WorkJob<Work>> job)
      : Until(std::function<bool()>([job] { return job->IsDelivered(); })), job(job) {}
  typename WorkJob<Work>::Value await_resume() { return job->Take(); }
  std::shared_ptr<WorkJob<Work>> job;
};

// In a routine: `auto picture = co_await InBackground([file] { return DecodePicture(file); });`
// The work starts at once, so several may run while the routine waits for the first.
template <class Work>
auto InBackground(Work&& work, bool mayNeverEnd = false) {
  using Function = std::remove_cvref_t<Work>;
  auto job = std::make_shared<WorkJob<Function>>(std::forward<Work>(work));
  job->mayNeverEnd = mayNeverEnd;
  App::Current().Service<TaskPool>().Run(job);
  return BackgroundWait<Function>(job);
}

}  // namespace Engine
