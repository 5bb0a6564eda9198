#pragma once
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/scene/Injection.h"

namespace Engine {

// Says where an instance comes from; see Container.
template <class T>
class Container::Binding {
 public:
  // An instance that lives elsewhere: a component placed in the scene, or an object that outlives the
  // container.
  void ToInstance(T& instance) {
    entry_->instance = std::shared_ptr<void>(std::shared_ptr<void>(), &instance);
    if constexpr (std::is_base_of_v<Object, T>) {
      entry_->isAlive = [ref = Ref<T>(instance)] { return static_cast<bool>(ref); };
    }
  }
  void ToShared(std::shared_ptr<T> instance) { entry_->instance = std::move(instance); }

  // A plain object, made with these arguments and injected when it is first asked for.
  template <class Implementation = T, class... Arguments>
  Binding& To(Arguments... arguments) {
    auto receiver = std::make_shared<std::shared_ptr<Implementation>>();
    entry_->make = [receiver, arguments...] {
      *receiver = std::make_shared<Implementation>(arguments...);
      return std::shared_ptr<void>(*receiver, static_cast<T*>(receiver->get()));
    };
    entry_->inject = [receiver](Container& container) {
      auto made = std::move(*receiver);
      container.Inject(*made);
    };
    return *this;
  }
  // A new component on a new object of that name, made when first asked for.
  template <class Implementation = T>
  Binding& ToNewComponent(std::string objectName = "");
  // A component that `find` finds or makes when it is asked for.
  Binding& From(std::function<T&()> find) {
    entry_->make = [find = std::move(find), entry = std::weak_ptr<Entry>(entry_)] {
      T& found = find();
      entry.lock()->isAlive = [ref = Ref<T>(found)] { return static_cast<bool>(ref); };
      return std::shared_ptr<void>(std::shared_ptr<void>(), &found);
    };
    return *this;
  }

  Binding& NonLazy() {
    entry_->isLazy = false;
    return *this;
  }

 private:
  friend class Container;
  explicit Binding(std::shared_ptr<Entry> entry) : entry_(std::move(entry)) {}
  std::shared_ptr<Entry> entry_;
};

template <class T>
Container::Binding<T> Container::Bind(std::string id) {
  auto entry = std::make_shared<Entry>();
  entries_[{typeid(T), std::move(id)}] = entry;
  return Binding<T>(entry);
}

}  // namespace Engine
