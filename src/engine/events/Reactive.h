#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/events/Signal.h"

namespace Engine {

// A value that tells its subscribers: the current value at once, then real changes only. A copy holds the
// value and has no subscribers.
template <class T>
class Reactive {
 public:
  Reactive() = default;
  Reactive(T value) : value_(std::move(value)) {}
  Reactive(const Reactive&) = default;
  Reactive(Reactive&&) noexcept = default;
  Reactive& operator=(const Reactive& other) { return *this = other.value_; }

  const T& Get() const { return value_; }
  operator const T&() const { return value_; }
  const T* operator->() const { return &value_; }

  void Set(T value) {
    if (value_ == value) return;
    value_ = std::move(value);
    Notify();
  }
  Reactive& operator=(T value) {
    Set(std::move(value));
    return *this;
  }
  // Tells the subscribers although nothing changed.
  void Notify() { changed_.Raise(T(value_), ++version_); }

  Subscription Subscribe(std::function<void(const T&)> listener) {
    auto shared = std::make_shared<std::function<void(const T&)>>(std::move(listener));
    auto subscription = SubscribeToChanges([shared](const T& value) { (*shared)(value); });
    (*shared)(T(value_));
    return subscription;
  }
  template <SubscriptionOwner Owner>
  void Subscribe(Owner& owner, std::function<void(const T&)> listener) {
    owner.Own(Subscribe(std::move(listener)));
  }
  // Without the current value.
  Subscription SubscribeToChanges(std::function<void(const T&)> listener) {
    // When a listener sets the value, the ones after it hear the new value first; the old one is then no
    // news.
    return changed_.Subscribe(
        [listener = std::move(listener), heard = uint64_t(0)](const T& value, uint64_t version) mutable {
          if (version < heard) return;
          heard = version;
          listener(value);
        });
  }
  template <SubscriptionOwner Owner>
  void SubscribeToChanges(Owner& owner, std::function<void(const T&)> listener) {
    owner.Own(SubscribeToChanges(std::move(listener)));
  }

 private:
  T value_{};
  uint64_t version_ = 0;
  Signal<const T&, uint64_t> changed_;
};

// An ordered list that reports each change after it was made.
template <class T>
class ReactiveList {
 public:
  Signal<size_t, const T&> Added, Removed;      // index, item
  Signal<size_t, const T&, const T&> Replaced;  // index, old item, new item
  Signal<size_t, size_t, const T&> Moved;       // from, to, item
  Signal<> Reset;                               // all items went at once
  Signal<size_t> CountChanged;

  const std::vector<T>& Items() const { return items_; }
  size_t Count() const { return items_.size(); }
  bool IsEmpty() const { return items_.empty(); }
  const T& operator[](size_t index) const { return items_.at(index); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

  void Add(T item) { Insert(items_.size(), std::move(item)); }
  void Insert(size_t index, T item) {
    items_.insert(items_.begin() + index, item);
    Added.Raise(index, item);
    CountChanged.Raise(items_.size());
  }
  void RemoveAt(size_t index) {
    T item = items_.at(index);
    items_.erase(items_.begin() + index);
    Removed.Raise(index, item);
    CountChanged.Raise(items_.size());
  }
  bool Remove(const T& item) {
    auto found = std::find(items_.begin(), items_.end(), item);
    if (found == items_.end()) return false;
    RemoveAt(found - items_.begin());
    return true;
  }
  void Replace(size_t index, T item) {
    T old = std::exchange(items_.at(index), item);
    Replaced.Raise(index, old, item);
  }
  void Move(size_t from, size_t to) {
    T item = items_.at(from);
    items_.erase(items_.begin() + from);
    items_.insert(items_.begin() + to, item);
    Moved.Raise(from, to, item);
  }
  void Clear() {
    bool hadItems = !items_.empty();
    items_.clear();
    Reset.Raise();
    if (hadItems) CountChanged.Raise(0);
  }

 private:
  std::vector<T> items_;
};

}  // namespace Engine
