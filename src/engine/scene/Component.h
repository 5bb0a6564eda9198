#pragma once
#include <functional>
#include <memory>
#include <new>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/events/Subscription.h"
#include "engine/scene/Injection.h"
#include "engine/scene/Object.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Wired.h"

namespace Engine {

class App;
class AppScene;
class SceneObject;
struct ComponentType;

// For what `Wired` can't say about what a scene or template builder has to set; see Component::OnCheckWiring.
class WiringCheck {
 public:
  explicit WiringCheck(std::string component) : component_(std::move(component)) {}
  template <class T>
  void Need(const char* field, const T& value) {
    if (!value) Missing(field);
  }

 private:
  [[noreturn]] void Missing(const char* field) const;
  std::string component_;
};

// Behaviour of a scene object. Subclasses are default-constructible values: `Instantiate` copies them.
// Members that belong to one life (see PerLife) start empty in the copy; references (Ref) into the copied
// tree point into the copy. To receive collaborators, declare a public method `Construct(Backend&,
// Ref<Camera>, ...)`.
class Component : public Object {
 public:
  ~Component() override;

  SceneObject& Owner() const { return *owner_; }
  App& GetApp() const;
  const char* TypeName() const;

  bool IsEnabled() const { return isEnabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  template <class T>
  T* GetComponent() const;  // of the same object

  // Ends with this component.
  void Own(Subscription subscription);

  RoutineHandle StartRoutine(Routine routine);
  void StopAllRoutines();
  // The call is dropped when the component has gone. Also on inactive objects.
  RoutineHandle After(double seconds, std::function<void()> action);
  RoutineHandle Every(double firstAfter, double interval, std::function<void()> action);

  // Calls an operation that the class declared; see OperationTable. False when there is none that fits.
  bool CallOperation(std::string_view name, const OperationArgument& argument = {});

  void CheckWiredFields(WiringCheck& check) const;

  // Hooks, called by the engine. A component pays only for those that its class overrides.
  virtual void OnCheckWiring(WiringCheck&) const {
  }  // a builder has finished; `Wired` fields are checked already
  virtual void OnComponentCreated() {}
  virtual void OnComponentEnabled() {}
  virtual void OnFirstFrame() {}  // once, before the first update
  virtual void OnPhysicsStep() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnComponentDisabled() {}
  virtual void OnComponentDestroyed() {}
  virtual void OnAppQuit() {}

 protected:
  Component();
  Component(const Component& other);
  Component& operator=(const Component&) { return *this; }

 private:
  friend class App;
  friend class SceneObject;
  friend class RoutineScheduler;

  struct Belongings;
  Belongings& GetBelongings();

  SceneObject* owner_ = nullptr;
  const ComponentType* type_ = nullptr;
  std::unique_ptr<Belongings> belongings_;  // made when first needed: most components have none
  bool isEnabled_ = true;
  // The stations of its life, in this order.
  bool wasInjected_ = false;  // no hook runs before: what a builder makes waits for the builder's end
  bool wasCreated_ = false;
  bool isRunning_ = false;  // active, enabled and told so
  bool hadFirstFrame_ = false;
  bool hasEnded_ = false;
};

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
