/*
 * Learns where the required fields of a component class lie, then finds one left empty in a
 * finished component. A scope marks the memory under construction; field constructors report their
 * offsets into the innermost scope, and its end closes the list for good.
 */
#include "engine/scene/Wired.h"

namespace Engine {

thread_local WiredFieldsScope* WiredFieldsScope::current_ = nullptr;

WiredFieldsScope::WiredFieldsScope(WiredFields& fields, const void* memory, size_t size)
    : fields_(fields), memory_(static_cast<const char*>(memory)), size_(size), former_(current_) {
  current_ = this;
}

WiredFieldsScope::~WiredFieldsScope() {
  fields_.isComplete_ = true;
  current_ = former_;
}

void WiredFields::Report(const char* name, const void* field, IsSet isSet) {
  WiredFieldsScope* scope = WiredFieldsScope::current_;
  if (!scope || scope->fields_.isComplete_) return;
  auto address = static_cast<const char*>(field);
  // Fields outside the block, as in another object made by the constructor, would give a
  // meaningless offset.
  if (address < scope->memory_ || address >= scope->memory_ + scope->size_) return;
  scope->fields_.fields_.push_back({name, size_t(address - scope->memory_), isSet});
}

const char* WiredFields::FindEmpty(const void* component) const {
  for (const Field& field : fields_) {
    if (!field.isSet(static_cast<const char*>(component) + field.offset)) return field.name;
  }
  return nullptr;
}

}  // namespace Engine
