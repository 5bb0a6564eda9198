#include "engine/scene/Injection.h"

#include <stdexcept>

#include "engine/scene/Component.h"

namespace Engine {

Container::~Container() {
  while (!order_.empty()) {
    order_.back()->instance = nullptr;
    order_.pop_back();
  }
}

std::shared_ptr<void> Container::FindInstance(std::type_index type, const std::string& id) {
  auto found = entries_.find({type, id});
  if (found == entries_.end()) return parent_ ? parent_->FindInstance(type, id) : nullptr;

  auto entry = found->second;
  if (entry->instance || (entry->isAlive && !entry->isAlive())) {
    if (entry->isAlive && !entry->isAlive()) return nullptr;
    return entry->instance;
  }
  if (!entry->make) return nullptr;
  entry->instance = entry->make();
  if (auto inject = std::exchange(entry->inject, nullptr)) inject(*this);
  return entry->instance;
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
