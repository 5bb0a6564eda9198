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
  auto listeners = found->second;
  for (const Wrapper& call : *listeners) (*call)(value);
}

bool EventManager::Add(const ListenerKey& key, std::type_index event, Call call) {
  auto wrapper = std::make_shared<Call>(std::move(call));
  if (!delegateLookup_.emplace(key, Registration{event, wrapper}).second) return false;
  auto& listeners = delegates_[event];
  auto longer = listeners ? *listeners : std::vector<Wrapper>();
  longer.push_back(std::move(wrapper));
  listeners = std::make_shared<const std::vector<Wrapper>>(std::move(longer));
  return true;
}

void EventManager::Remove(const ListenerKey& key) {
  auto registration = delegateLookup_.extract(key);
  if (registration.empty()) return;
  auto found = delegates_.find(registration.mapped().event);
  auto shorter = *found->second;
  std::erase(shorter, registration.mapped().wrapper);
  if (shorter.empty()) {
    delegates_.erase(found);
  } else {
    found->second = std::make_shared<const std::vector<Wrapper>>(std::move(shorter));
  }
}

}  // namespace Mokura
