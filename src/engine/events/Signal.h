#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/events/Subscription.h"

namespace Engine {

// A multicast callback. Listeners run in the order in which they were added. One that is removed during a
// raise is not called any more; one that is added is first called by the next raise. A copy has no listeners.
template <class... Arguments>
class Signal {
 public:
  using Listener = std::function<void(Arguments...)>;

  Signal() = default;
  Signal(const Signal&) {}
  Signal& operator=(const Signal&) { return *this; }
  Signal(Signal&&) noexcept = default;
  Signal& operator=(Signal&&) noexcept = default;

  Subscription Subscribe(Listener listener) {
    if (!entries_) entries_ = std::make_shared<Entries>();
    uint64_t number = ++entries_->lastNumber;
    entries_->list.push_back({number, std::make_shared<Listener>(std::move(listener))});
    return Subscription([entries = std::weak_ptr(entries_), number] {
      if (auto all = entries.lock()) all->Remove(number);
    });
  }

  // The listener ends with its owner.
  template <SubscriptionOwner Owner>
  void Subscribe(Owner& owner, Listener listener) {
    owner.Own(Subscribe(std::move(listener)));
  }

  void Raise(Arguments... arguments) const {
    if (!entries_) return;
    auto entries = entries_;  // this signal may be destroyed by a listener
    size_t count = entries->list.size();
    ++entries->raising;
    struct Leave {
      Entries& entries;
      ~Leave() {
        --entries.raising;
        entries.Tidy();
      }
    } leave{*entries};
    for (size_t i = 0; i < count; ++i) {
      if (auto listener = entries->list[i].listener) (*listener)(arguments...);
    }
  }

  void Clear() {
    if (!entries_) return;
    auto entries = entries_;
    std::vector<std::shared_ptr<Listener>> gone;  // what they hold may end other subscriptions
    for (Entry& entry : entries->list) gone.push_back(std::move(entry.listener));
    entries->removedCount = entries->list.size();
    entries->Tidy();
  }
  bool HasListeners() const { return entries_ && entries_->removedCount < entries_->list.size(); }

 private:
  struct Entry {
    uint64_t number;
    std::shared_ptr<Listener> listener;  // null: removed
  };

  // Thousands of listeners often end one by one: those that are removed leave the list many at a time.
  struct Entries {
    std::vector<Entry> list;  // by number
    uint64_t lastNumber = 0;
    size_t removedCount = 0;
    int raising = 0;

    void Remove(uint64_t number) {
      auto found =
          std::lower_bound(list.begin(), list.end(), number,
                           [](const Entry& entry, uint64_t wanted) { return entry.number < wanted; });
      if (found == list.end() || found->number != number || !found->listener) return;
      auto gone = std::move(found->listener);  // what it holds may end other subscriptions
      ++removedCount;
      Tidy();
    }
    void Tidy() {
      // A raise in progress counts by index.
      if (raising > 0 || removedCount * 2 < list.size() || removedCount == 0) return;
      std::erase_if(list, [](const Entry& entry) { return !entry.listener; });
      removedCount = 0;
    }
  };
  std::shared_ptr<Entries> entries_;
};

}  // namespace Engine
