#pragma once
#include <new>
#include <string>
#include <type_traits>
#include <typeinfo>

#include "engine/scene/Component.h"
#include "engine/scene/Injection.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Wired.h"

namespace Engine {

// What the engine knows of a component class. One for each class, made when the class is first added.
struct ComponentType {
  std::string name;
  size_t size, alignment;
  void* Allocate() const;  // as `new` would, so that `delete` fits
  Component* (*construct)(void* memory);
  Component* (*copy)(void* memory, const Component& original);  // null when the class can't be copied
  void (*inject)(Component&, Container&);
  bool hasPhysicsStep, hasUpdate, hasLateUpdate;  // the hooks that the class overrides
  OperationTable operations;
  mutable WiredFields wiredFields = {};

  template <class T>
  static const ComponentType& Of();
};

std::string ReadableTypeName(const std::type_info& type);

// Whether a class overrides a hook. One that can't be named from outside (protected, overloaded) counts as
// its own.
using ComponentHook = void (Component::*)();
template <class T>
concept HasPhysicsStep = !requires {
  requires std::is_same_v<decltype(&T::OnPhysicsStep), ComponentHook>;
};
template <class T>
concept HasUpdate = !requires {
  requires std::is_same_v<decltype(&T::OnUpdate), ComponentHook>;
};
template <class T>
concept HasLateUpdate = !requires {
  requires std::is_same_v<decltype(&T::OnLateUpdate), ComponentHook>;
};

template <class T>
const ComponentType& ComponentType::Of() {
  static const ComponentType type = [] {
    static_assert(std::is_base_of_v<Component, T>);
    ComponentType made{
        ReadableTypeName(typeid(T)),
        sizeof(T),
        alignof(T),
        [](void* memory) -> Component* { return new (memory) T(); },
        nullptr,
        [](Component& component, Container& container) { container.Inject(static_cast<T&>(component)); },
        HasPhysicsStep<T>,
        HasUpdate<T>,
        HasLateUpdate<T>,
        {}};
    if constexpr (std::is_copy_constructible_v<T>) {
      made.copy = [](void* memory, const Component& original) -> Component* {
        return new (memory) T(static_cast<const T&>(original));
      };
    }
    if constexpr (requires(OperationTable & table) { T::DescribeOperations(table); }) {
      T::DescribeOperations(made.operations);
    }
    return made;
  }();
  return type;
}

}  // namespace Engine
