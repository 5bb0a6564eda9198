#pragma once
#include <cstddef>
#include <vector>

#include "engine/scene/Object.h"

namespace Engine {

// The required fields of a component class. They report themselves while the first component of the class is
// constructed.
class WiredFields {
 public:
  using IsSet = bool (*)(const void* field);

  // Called by the fields' constructors. Elsewhere than in a component under construction it does nothing.
  static void Report(const char* name, const void* field, IsSet isSet);

  // The first field that a builder has left empty; null when there is none.
  const char* FindEmpty(const void* component) const;

 private:
  friend class WiredFieldsScope;
  struct Field {
    const char* name;
    size_t offset;
    IsSet isSet;
  };
  std::vector<Field> fields_;
  bool isComplete_ = false;
};

// Lasts while a component is constructed in `memory`.
class WiredFieldsScope {
 public:
  WiredFieldsScope(WiredFields& fields, const void* memory, size_t size);
  ~WiredFieldsScope();
  WiredFieldsScope(const WiredFieldsScope&) = delete;

 private:
  friend class WiredFields;
  WiredFields& fields_;
  const char* memory_;
  size_t size_;
  WiredFieldsScope* former_;
  static thread_local WiredFieldsScope* current_;
};

// A reference that the builder of an app scene or template has to set. When one is empty, nothing of what was
// built comes to life, and the failure names the field:
//
//   Wired<Button> saveButton{"saveButton"};
template <class T>
class Wired : public Ref<T> {
 public:
  explicit Wired(const char* name) {
    WiredFields::Report(name, static_cast<const Ref<T>*>(this),
                        [](const void* field) { return bool(*static_cast<const Ref<T>*>(field)); });
  }
  Wired& operator=(Ref<T> target) {
    Ref<T>::operator=(target);
    return *this;
  }
};

}  // namespace Engine
