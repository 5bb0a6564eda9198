#include "backend/projects/ChangeStored.h"

#include "backend/Backend.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

Routine Change(std::function<Result<void>()> change, std::function<void(const Result<void>&)> done) {
  Result<void> result = change();
  if (result.Is(Cause::HeldByOther)) result = co_await InBackground(change);
  done(result);
}

}  // namespace

void ChangeStored(std::function<Result<void>()> change, std::function<void(const Result<void>&)> done) {
  Backend::Instance().StartRoutine(Change(std::move(change), std::move(done)));
}

}  // namespace Mokura
