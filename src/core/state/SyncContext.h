#pragma once
#include <functional>
#include <memory>
#include <thread>

#include "core/Engine.h"
#include "engine/scene/MainThread.h"

namespace Mokura {

// The one bridge to the main thread for work that arrives on another.
class SyncContext {
 public:
  static void Init();  // on the main thread, before any other thread asks
  static bool isOnNativeThread() { return std::this_thread::get_id() == nativeThread_; }
  // At once when called on the main thread; else at the start of the next frame, in the order of the calls.
  static void RunOnNativeThread(std::function<void()> action);

 private:
  inline static std::thread::id nativeThread_;
  inline static std::shared_ptr<MainThread> mainThread_;
};

}  // namespace Mokura
