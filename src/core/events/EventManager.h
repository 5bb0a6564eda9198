#pragma once
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "core/events/Event.h"
#include "engine/events/Subscription.h"

namespace Qvx::Events {

// The app-wide bus: subsystems talk through it without holding references to each other. A raise calls every
// listener of the event's exact class at once, in the order of registration. Main thread only.
class EventManager {
 public:
  static EventManager& Instance();

  // A method of an object; for a component it is removed when the component is destroyed. Registering the
  // same method of the same object again does nothing.
  template <class T, class Listener, class Owner>
  void AddListener(Listener& listener, void (Owner::*method)(const T&)) {
    ListenerKey key = KeyOf(listener, method);
    bool isNew = Add(key, typeid(T), [&listener, method](const Event& event) {
      (listener.*method)(static_cast<const T&>(event));
    });
    if constexpr (Engine::SubscriptionOwner<Listener>) {
      if (isNew) listener.Own(Engine::Subscription([key] { Instance().Remove(key); }));
    }
  }
  template <class T, class Listener, class Owner>
  void RemoveListener(Listener& listener, void (Owner::*method)(const T&)) {
    Remove(KeyOf(listener, method));
  }
  // A function that ends with the returned subscription, also during a raise.
  template <class T>
  Engine::Subscription Listen(std::function<void(const T&)> listener) {
    ListenerKey key{this, std::to_string(nextFunction_++)};
    auto isActive = std::make_shared<bool>(true);
    Add(key, typeid(T), [listener, isActive](const Event& event) {
      if (*isActive) listener(static_cast<const T&>(event));
    });
    return Engine::Subscription([key, isActive] {
      *isActive = false;
      Instance().Remove(key);
    });
  }

  // A listener that fails ends the raise; its failure passes on to the raiser.
  void Raise(const Event& event);

  size_t DelegateLookupCount() const { return delegateLookup_.size(); }

 private:
  using Wrapper = std::shared_ptr<std::function<void(const Event&)>>;
  using ListenerKey = std::pair<const void*, std::string>;  // the object and the bytes of its method pointer
  struct Registration {
    std::type_index event;
    Wrapper wrapper;
  };

  template <class Listener, class Method>
  static ListenerKey KeyOf(Listener& listener, Method method) {
    std::string bytes(sizeof method, '\0');
    std::memcpy(bytes.data(), &method, sizeof method);
    return {&listener, typeid(Method).name() + bytes};
  }
  bool Add(const ListenerKey& key, std::type_index event, std::function<void(const Event&)> call);
  void Remove(const ListenerKey& key);

  // Each list is replaced, never changed: a raise in progress keeps the one that it began with.
  std::map<std::type_index, std::shared_ptr<const std::vector<Wrapper>>> delegates_;
  std::map<ListenerKey, Registration> delegateLookup_;
  int nextFunction_ = 0;
};

}  // namespace Qvx::Events
