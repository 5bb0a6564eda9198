#pragma once
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/events/Subscription.h"

namespace Mokura {

// The app-wide bus: modules talk through it without holding references to each other. An event is any plain
// struct; a raise calls every listener of exactly that struct at once, in the order of registration. Main
// thread only. Everyday code uses `Raise` and `Listen` below.
class EventManager {
 public:
  static EventManager& Instance();

  // A method of an object; for a component it is removed when the component is destroyed. Registering the
  // same method of the same object again does nothing.
  template <class T, class Listener, class Owner>
  void AddListener(Listener& listener, void (Owner::*method)(const T&)) {
    ListenerKey key = KeyOf(listener, method);
    bool isNew = Add(key, typeid(T), [&listener, method](const void* event) {
      (listener.*method)(*static_cast<const T*>(event));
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
    Add(key, typeid(T), [listener, isActive](const void* event) {
      if (*isActive) listener(*static_cast<const T*>(event));
    });
    return Engine::Subscription([key, isActive] {
      *isActive = false;
      Instance().Remove(key);
    });
  }

  // A listener that fails ends the raise; its failure passes on to the raiser.
  template <class T>
  void Raise(const T& event) {
    Raise(typeid(T), &event);
  }

  size_t DelegateLookupCount() const { return delegateLookup_.size(); }

 private:
  using Call = std::function<void(const void* event)>;
  using Wrapper = std::shared_ptr<Call>;
  using ListenerKey = std::pair<const void*, std::string>;  // the object and the bytes of its method pointer
  struct Registration {
    std::type_index event;
    uint64_t number;
  };
  // Thousands of listeners often end one by one: those that are removed leave the list many at a time.
  struct Listeners {
    std::vector<std::pair<uint64_t, Wrapper>> calls;  // by number; null: removed
    size_t removedCount = 0;
  };

  template <class Listener, class Method>
  static ListenerKey KeyOf(Listener& listener, Method method) {
    std::string bytes(sizeof method, '\0');
    std::memcpy(bytes.data(), &method, sizeof method);
    return {&listener, typeid(Method).name() + bytes};
  }
  void Raise(std::type_index event, const void* value);
  bool Add(const ListenerKey& key, std::type_index event, Call call);
  void Remove(const ListenerKey& key);
  static Listeners& ToChange(std::shared_ptr<Listeners>& list);

  // A raise in progress keeps the list that it began with: a changed copy takes its place.
  std::map<std::type_index, std::shared_ptr<Listeners>> delegates_;
  uint64_t lastNumber_ = 0;
  std::map<ListenerKey, Registration> delegateLookup_;
  int nextFunction_ = 0;
};

// Raise(MenuEvents::MenuOpenEvent{"ObjectMenu"});
template <class T>
void Raise(const T& event) {
  EventManager::Instance().Raise(event);
}
// Listen(*this, &MenuManager::OnOpen); a component hears it until it ends.
template <class T, class Listener, class Owner>
void Listen(Listener& listener, void (Owner::*method)(const T&)) {
  EventManager::Instance().AddListener(listener, method);
}
template <class T, class Listener, class Owner>
void StopListening(Listener& listener, void (Owner::*method)(const T&)) {
  EventManager::Instance().RemoveListener(listener, method);
}
// Heard until the subscription ends.
template <class T>
[[nodiscard]] Engine::Subscription Listen(std::function<void(const T&)> listener) {
  return EventManager::Instance().Listen<T>(std::move(listener));
}

}  // namespace Mokura
