/*
 * Keeps a numbered list of calls for each event type, and for each listener key the type and
 * number that lead back to its call. Adding and removing go through ToChange, which replaces a
 * list that a raise is still walking instead of altering it.
 */
#include "core/events/EventManager.h"

#include <algorithm>

namespace Mokura {

EventManager& EventManager::Instance() {
  static EventManager& instance = *new EventManager;  // outlives everything that may still raise
  return instance;
}

void EventManager::Raise(std::type_index event, const void* value) {
  auto found = delegates_.find(event);
  if (found == delegates_.end()) return;
  // This second owner lifts the use count above one, which is how ToChange notices the raise.
  auto listeners = found->second;
  for (auto& [number, call] : listeners->calls) {
    if (call) (*call)(value);
  }
}

EventManager::Listeners& EventManager::ToChange(std::shared_ptr<Listeners>& list) {
  if (!list) {
    list = std::make_shared<Listeners>();
  } else if (list.use_count() > 1) {
    // Copies the entries but shares the functions behind them.
    list = std::make_shared<Listeners>(*list);
  }
  return *list;
}

bool EventManager::Add(const ListenerKey& key, std::type_index event, Call call) {
  // A key that is already known leaves here without using up a number. Numbers only rise, so each
  // list stays sorted, as the binary search in Remove needs.
  if (!delegateLookup_.emplace(key, Registration{event, lastNumber_ + 1}).second) return false;
  ToChange(delegates_[event]).calls.emplace_back(++lastNumber_, std::make_shared<Call>(std::move(call)));
  return true;
}

void EventManager::Remove(const ListenerKey& key) {
  auto registration = delegateLookup_.extract(key);
  if (registration.empty()) return;
  auto found = delegates_.find(registration.mapped().event);
  Listeners& listeners = ToChange(found->second);
  auto place = std::lower_bound(listeners.calls.begin(), listeners.calls.end(), registration.mapped().number,
                                [](const auto& entry, uint64_t number) { return entry.first < number; });
  Wrapper gone = std::move(place->second);  // what it holds may end other listeners
  // Of five entries, the first two removals only leave nulls (2 < 5, 4 < 5); the third (6 >= 5)
  // compacts the list to two.
  if (++listeners.removedCount * 2 < listeners.calls.size()) return;
  std::erase_if(listeners.calls, [](const auto& entry) { return !entry.second; });
  listeners.removedCount = 0;
  if (listeners.calls.empty()) delegates_.erase(found);
}

}  // namespace Mokura
