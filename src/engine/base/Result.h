#pragma once
#include <cassert>
#include <optional>
#include <string>
#include <utility>

namespace Engine {

// Failures that callers answer in a way of their own.
enum class Cause {
  Other,
  Missing,
  TooLarge,
  HeldByOther,     // process or thread; it may succeed later
  ChangedByOther,  // since the caller has looked
  Unreadable,      // nobody can read it, or not this user
  Protected,       // may not be written to
  RefusedName,     // the disk has no names like this one
  Unreachable      // a disk that was pulled out, or is broken
};

// Why an expected failure happened, in words for the log or the user.
struct Failure {
  std::string message;
  Cause cause = Cause::Other;
};

// A value, or the reason why there is none: `return Failure{"not a zip archive"};`
template <class T>
class [[nodiscard]] Result {
 public:
  Result(T value) : value_(std::move(value)) {}
  Result(Failure failure) : failure_(std::move(failure)) {}

  explicit operator bool() const { return value_.has_value(); }
  bool Ok() const { return value_.has_value(); }
  bool Is(Cause cause) const { return !value_ && failure_.cause == cause; }
  const std::string& Error() const { return failure_.message; }
  Failure AsFailure() const { return failure_; }

  T& operator*() {
    assert(value_);
    return *value_;
  }
  const T& operator*() const {
    assert(value_);
    return *value_;
  }
  T* operator->() {
    assert(value_);
    return &*value_;
  }
  const T* operator->() const {
    assert(value_);
    return &*value_;
  }
  T Take() {
    assert(value_);
    return std::move(*value_);
  }
  T ValueOr(T other) const { return value_ ? *value_ : std::move(other); }

 private:
  std::optional<T> value_;
  Failure failure_;
};

template <>
class [[nodiscard]] Result<void> {
 public:
  Result() = default;
  Result(Failure failure) : failure_(std::move(failure)), failed_(true) {}

  explicit operator bool() const { return !failed_; }
  bool Ok() const { return !failed_; }
  bool Is(Cause cause) const { return failed_ && failure_.cause == cause; }
  const std::string& Error() const { return failure_.message; }
  Failure AsFailure() const { return failure_; }

 private:
  Failure failure_;
  bool failed_ = false;
};

}  // namespace Engine
