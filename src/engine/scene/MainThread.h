#pragma once
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

namespace Engine {

// Hands work to the app's main thread, from any thread.
class MainThread {
 public:
  // Runs at the start of the next frame, in the order of posting.
  void Post(std::function<void()> action) {
    std::lock_guard guard(lock_);
    actions_.push_back(std::move(action));
  }

  std::vector<std::function<void()>> Take() {
    std::lock_guard guard(lock_);
    return std::exchange(actions_, {});
  }

 private:
  std::mutex lock_;
  std::vector<std::function<void()>> actions_;
};

}  // namespace Engine
