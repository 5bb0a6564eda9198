#pragma once
#include <algorithm>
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
    auto entry = std::make_shared<Listener>(std::move(listener));
    entries_->push_back(entry);
    return Subscription([entries = std::weak_ptr(entries_), entry] {
      auto all = entries.lock();
      if (!all) return;
      auto found = std::find(all->begin(), all->end(), entry);
      if (found == all->end()) return;
      if (all->raising > 0) {
        *found = nullptr;  // the raise in progress counts by index
      } else {
        all->erase(found);
      }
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
    size_t count = entries->size();
    ++entries->raising;
    struct Leave {
      Entries& entries;
      ~Leave() {
        if (--entries.raising == 0) std::erase(entries, nullptr);
      }
    } leave{*entries};
    for (size_t i = 0; i < count; ++i) {
      if (auto listener = (*entries)[i]) (*listener)(arguments...);
    }
  }

  void Clear() {
    if (!entries_) return;
    std::fill(entries_->begin(), entries_->end(), nullptr);
    if (entries_->raising == 0) entries_->clear();
  }
  bool HasListeners() const {
    return entries_ && std::any_of(entries_->begin(), entries_->end(), [](auto& e) { return e != nullptr; });
  }

 private:
  struct Entries : std::vector<std::shared_ptr<Listener>> {
    int raising = 0;
  };
  std::shared_ptr<Entries> entries_;
};

}  // namespace Engine
