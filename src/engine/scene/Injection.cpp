/*
 * Finds instances by type and id, making each on first demand and keeping it in its entry. A key
 * without an entry here is looked up in the parent; an entry here hides the parent's, even when it
 * yields null.
 */
#include "engine/scene/Injection.h"

#include <stdexcept>

#include "engine/scene/Component.h"

namespace Engine {

void Container::Clear() {
  while (!made_.empty()) {
    auto entry = std::move(made_.back());
    made_.pop_back();
    // Without its maker the entry yields null, not a new instance, if a destructor asks for it
    // during the teardown.
    entry->make = nullptr;
    entry->instance = nullptr;
  }
  entries_.clear();
}

std::shared_ptr<void> Container::FindInstance(std::type_index type, const std::string& id) {
  auto found = entries_.find({type, id});
  if (found == entries_.end()) return parent_ ? parent_->FindInstance(type, id) : nullptr;

  auto entry = found->second;
  if (entry->isAlive && !entry->isAlive()) {  // a component that has gone: the next one takes its place
    entry->instance = nullptr;
    entry->isAlive = nullptr;
  }
  if (entry->instance || !entry->make) return entry->instance;
  auto instance = entry->instance = entry->make();
  // Runs once, with the instance already set, so a circular request finds it. If injecting A makes
  // B, made_ holds B, A, and Clear releases A first.
  if (auto inject = std::exchange(entry->inject, nullptr)) inject(*this);
  if (instance) made_.push_back(entry);
  return instance;
}

void Container::Missing(std::type_index type, const std::string& id) {
  std::string name = id.empty() ? "" : " with the id \"" + id + "\"";
  throw std::logic_error("nothing is bound for " + std::string(type.name()) + name);
}

void Container::CreateNonLazy() {
  for (auto& [key, entry] : std::map(entries_)) {
    if (!entry->isLazy) FindInstance(key.first, key.second);
  }
}

}  // namespace Engine
