#pragma once
#include <chrono>
#include <memory>
#include <string>

#include "engine/base/Result.h"

namespace Engine {

// For changes of several files that belong together: one holder at a time, of all threads and processes that
// ask. It ends with its holder, also when that crashes. Any thread.
class FolderLock {
 public:
  // Waits for the others, but not without end: one of them may hang. On the main thread only for a moment,
  // since nothing is drawn meanwhile.
  static Result<FolderLock> Take(const std::string& folder);
  static Result<FolderLock> TakeIfFree(const std::string& folder);

 private:
  static Result<FolderLock> Take(const std::string& folder, std::chrono::milliseconds patience);
  explicit FolderLock(std::shared_ptr<void> holder) : holder_(std::move(holder)) {}

  std::shared_ptr<void> holder_;
};

}  // namespace Engine
