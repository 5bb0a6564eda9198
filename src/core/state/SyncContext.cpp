/*
 * Remembers the main thread in Init, then runs an action directly if already there or posts it to
 * that thread.
 */
#include "core/state/SyncContext.h"

#include "engine/scene/App.h"

namespace Mokura {

void SyncContext::Init() {
  nativeThread_ = std::this_thread::get_id();
  mainThread_ = App::Current().GetMainThread();
}

void SyncContext::RunOnNativeThread(std::function<void()> action) {
  assert(mainThread_ && "Init comes first");
  if (isOnNativeThread()) {
    action();
  } else {
    mainThread_->Post(std::move(action));
  }
}

}  // namespace Mokura
