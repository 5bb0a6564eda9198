#include "backend/projects/ChangeStored.h"

#include "backend/Backend.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// One thread for those that wait: they keep their order, and hold up no other work. An app service.
struct WaitingChanges : TaskPool {
  explicit WaitingChanges(App& app) : TaskPool(app, 1) {}

  int count = 0;
};

}  // namespace

void ChangeStored(std::function<Result<void>()> change, std::function<void(const Result<void>&)> done) {
  auto& changes = App::Current().Service<WaitingChanges>();
  Result<void> result = Failure{"it waits for its turn", Cause::HeldByOther};
  if (changes.count == 0) result = change();
  if (!result.Is(Cause::HeldByOther)) return done(result);
  ++changes.count;
  auto tell = [&changes, done](const Result<void>& result) {
    --changes.count;
    done(result);
  };
  RunInBackground(Backend::Instance(), std::move(change), tell, changes, true);
}

}  // namespace Mokura
