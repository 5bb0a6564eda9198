#pragma once
#include <atomic>
#include <cstddef>
#include <memory>

namespace Engine {

// A part of the memory for what comes from elsewhere and may be of any size and number. Any thread.
class MemoryShare {
 public:
  explicit MemoryShare(size_t bytes) : bytes_(bytes) {}
  MemoryShare(const MemoryShare&) = delete;

  // A place for so many bytes, as long as somebody holds it; null when there is none.
  std::shared_ptr<void> Take(size_t bytes) {
    std::shared_ptr<void> place(this, [this, bytes](void*) { taken_ -= bytes; });
    return (taken_ += bytes) <= bytes_ ? place : nullptr;
  }
  size_t Left() const {
    size_t taken = taken_;
    return taken < bytes_ ? bytes_ - taken : 0;
  }

 private:
  const size_t bytes_;
  std::atomic<size_t> taken_ = 0;
};

}  // namespace Engine
