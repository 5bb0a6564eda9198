#pragma once
#include <functional>
#include <memory>
#include <utility>

namespace Engine {

// Whatever must end with its holder: a listener, a running tween, a request. Ends when destroyed or told to.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
  ~Subscription() { End(); }
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      End();
      end_ = std::exchange(other.end_, nullptr);
    }
    return *this;
  }

  void End() {
    if (auto end = std::exchange(end_, nullptr)) end();
  }
  bool IsActive() const { return static_cast<bool>(end_); }

 private:
  std::function<void()> end_;
};

// An owner ends what it was given when its own life ends. Components are owners.
template <class T>
concept SubscriptionOwner = requires(T& owner, Subscription subscription) {
  owner.Own(std::move(subscription));
};

// A member that belongs to one life: a copy of the object around it starts with a fresh, empty value.
template <class T>
class PerLife {
 public:
  PerLife() = default;
  PerLife(T value) : value_(std::move(value)) {}
  PerLife(const PerLife&) {}
  PerLife(PerLife&&) noexcept = default;
  PerLife& operator=(const PerLife&) { return *this; }
  PerLife& operator=(PerLife&&) noexcept = default;
  PerLife& operator=(T value) {
    value_ = std::move(value);
    return *this;
  }

  T& operator*() { return value_; }
  const T& operator*() const { return value_; }
  T* operator->() { return &value_; }
  const T* operator->() const { return &value_; }

 private:
  T value_{};
};

}  // namespace Engine
