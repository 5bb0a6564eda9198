#pragma once
#include <functional>
#include <memory>
#include <string>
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
  virtual void OnCheckWiring(WiringCheck&) const {}  // a builder has finished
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

}  // namespace Engine
