#include "backend/projects/ChangeStored.h"

#include <future>
#include <memory>

#include "backend/Backend.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// That went to the background last. An app service.
struct LatestChange {
  explicit LatestChange(App&) {}

  RoutineHandle routine;
  std::shared_future<Result<void>> result;
};

Routine Change(RoutineHandle previous, std::function<Result<void>()> change,
               std::function<void(const Result<void>&)> done) {
  bool isNext = !previous.IsRunning();
  Result<void> result = isNext ? change() : Failure{"it waits for its turn", Cause::HeldByOther};
  if (result.Is(Cause::HeldByOther)) {
    auto& latest = App::Current().Service<LatestChange>().result;
    // Threads take up work in its order, so the one before has begun and comes to an end.
    auto inTurn = [change, before = isNext ? std::shared_future<Result<void>>() : latest] {
      if (before.valid()) before.wait();
      return change();
    };
    auto task = std::make_shared<std::packaged_task<Result<void>()>>(inTurn);
    latest = task->get_future().share();
    auto run = [task, end = latest] {
      (*task)();
      return end.get();
    };
    result = co_await InBackground(run, true);
    co_await EndOf(previous);
  }
  done(result);
}

}  // namespace

void ChangeStored(std::function<Result<void>()> change, std::function<void(const Result<void>&)> done) {
  auto& latest = App::Current().Service<LatestChange>().routine;
  auto routine = Backend::Instance().StartRoutine(Change(latest, std::move(change), std::move(done)));
  if (routine.IsRunning()) latest = std::move(routine);  // else `done` may have begun a later one
}

}  // namespace Mokura
