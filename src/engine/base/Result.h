#pragma once
#include <cassert>
#include <optional>
#include <string>
#include <utility>

namespace Engine {

// Why an expected failure happened, in words for the log or the user.
struct Failure {
  std::string message;
};

// A value, or the reason why there is none: `return Failure{"not a zip archive"};`
template <class T>
class [[nodiscard]] Result {
 public:
  Result(T value) : value_(std::move(value)) {}
  Result(Failure failure) : error_(std::move(failure.message)) {}

  explicit operator bool() const { return value_.has_value(); }
  bool Ok() const { return value_.has_value(); }
  const std::string& Error() const { return error_; }
  Failure AsFailure() const { return Failure{error_}; }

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
  std::string error_;
};

template <>
class [[nodiscard]] Result<void> {
 public:
  Result() = default;
  Result(Failure failure) : error_(std::move(failure.message)), failed_(true) {}

  explicit operator bool() const { return !failed_; }
  bool Ok() const { return !failed_; }
  const std::string& Error() const { return error_; }
  Failure AsFailure() const { return Failure{error_}; }

 private:
  std::string error_;
  bool failed_ = false;
};

}  // namespace Engine
