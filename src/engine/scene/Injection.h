#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/scene/Object.h"

namespace Engine {

class Component;
class SceneObject;

// A collaborator that is bound under an id: `void Construct(Named<Camera, "ARCamera"> camera)`.
template <size_t N>
struct BindingId {
  char text[N];
  constexpr BindingId(const char (&value)[N]) { std::copy_n(value, N, text); }
};
template <class T, BindingId Id>
struct Named {
  T* value;
  T* operator->() const { return value; }
  operator T*() const { return value; }
};

// Who is who in the app: single instances by type (and id). An app scene's container falls back to the app's.
// Receivers get them through a method named `Construct` or `Constructor`; its parameters say what is needed:
// T& must be bound, T* and Ref<T> may be missing, shared_ptr<T> for shared plain objects.
class Container {
 public:
  explicit Container(Container* parent = nullptr) : parent_(parent) {}
  Container(const Container&) = delete;
  ~Container() { Clear(); }

  template <class T>
  class Binding;
  // container.Bind<IMokuraAPI>().To<MobileClientMokAPI>(environment).NonLazy();
  template <class T>
  Binding<T> Bind(std::string id = "");

  template <class T>
  T* Find(const std::string& id = "") {
    return static_cast<T*>(FindInstance(typeid(T), id).get());
  }
  template <class T>
  std::shared_ptr<T> FindShared(const std::string& id = "") {
    return std::static_pointer_cast<T>(FindInstance(typeid(T), id));
  }
  // Throws when nothing is bound.
  template <class T>
  T& Get(const std::string& id = "") {
    T* found = Find<T>(id);
    if (!found) Missing(typeid(T), id);
    return *found;
  }

  // Calls the receiver's injection methods. A class that hides its base's method calls that one itself.
  template <class T>
  void Inject(T& receiver) {
    if constexpr (requires { &T::Construct; }) {
      Call(receiver, &T::Construct);
    } else {
      static_assert(!HasMember<T>::construct, "Construct must be public and have one form");
    }
    if constexpr (requires { &T::Constructor; }) {
      Call(receiver, &T::Constructor);
    } else {
      static_assert(!HasMember<T>::constructor, "Constructor must be public and have one form");
    }
  }

  // Makes the instances of all non-lazy bindings.
  void CreateNonLazy();
  // Lets go of all instances, the last one made first.
  void Clear();

 private:
  struct Entry {
    std::function<std::shared_ptr<void>()> make;
    std::function<void(Container&)> inject;  // once `instance` is set: two objects may need each other
    std::shared_ptr<void> instance;
    std::function<bool()> isAlive;  // for components: whether the instance still lives
    bool isLazy = true;
  };
  using Key = std::pair<std::type_index, std::string>;

  std::shared_ptr<void> FindInstance(std::type_index type, const std::string& id);
  [[noreturn]] static void Missing(std::type_index type, const std::string& id);

  // Finds a member of that name also when it can't be used: it makes the name ambiguous.
  template <class T>
  struct HasMember {
    struct Names {
      int Construct, Constructor;
    };
    struct Both : T, Names {};
    static constexpr bool construct = !requires { &Both::Construct; };
    static constexpr bool constructor = !requires { &Both::Constructor; };
  };
  template <class T>
  requires std::is_final_v<T>
  struct HasMember<T> {
    static constexpr bool construct = false, constructor = false;
  };

  template <class Receiver, class Method, class... Parameters>
  void Call(Receiver& receiver, void (Method::*method)(Parameters...)) {
    (receiver.*method)(Argument<Parameters>::From(*this)...);
  }

  template <class T>
  struct Argument;
  template <class T>
  struct Argument<T&> {
    static T& From(Container& container) { return container.Get<T>(); }
  };
  template <class T>
  struct Argument<T*> {
    static T* From(Container& container) { return container.Find<T>(); }
  };
  template <class T>
  struct Argument<Ref<T>> {
    static Ref<T> From(Container& container) { return Ref<T>(container.Find<T>()); }
  };
  template <class T>
  struct Argument<std::shared_ptr<T>> {
    static std::shared_ptr<T> From(Container& container) { return container.FindShared<T>(); }
  };
  template <class T, BindingId Id>
  struct Argument<Named<T, Id>> {
    static Named<T, Id> From(Container& container) { return {container.Find<T>(Id.text)}; }
  };

  Container* parent_;
  std::map<Key, std::shared_ptr<Entry>> entries_;
  std::vector<std::shared_ptr<Entry>> made_;  // in the order in which they were ready
};

}  // namespace Engine
