#pragma once
#include <functional>
#include <string>

#include "engine/data/Json.h"
#include "engine/data/Record.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The kinds of components that objects in bundles can have beside their meshes and clips. The engine's
// colliders, bodies and animators are known from the start; the app adds its own:
//
//   RegisterBundleComponent<Magnet>("Magnet", [](Magnet& magnet, const Json& json) {
//     magnet.target = magnet.Owner().Root().FindChild(json["target"].AsText());
//   });
//
// What a class lists by RECORD_FIELDS is read without being asked for; one that needs no more has no
// function.
struct BundleComponentKind {
  std::function<Component&(SceneObject&)> add;
  std::function<void(Component&, const Json&)> load;  // when all components of the template are there
  std::function<bool(const Component&)> matches;
  std::function<bool(const Component&, Json&)> save{};  // false: of another class. None: isn't written
};
void RegisterBundleComponent(std::string kind, BundleComponentKind functions);

void ReadFields(void* component, const RecordType& type, const Json& json);

template <class T>
BundleComponentKind MakeBundleComponentKind(std::function<void(T&, const Json&)> load) {
  return {[](SceneObject& object) -> Component& { return object.AddComponent<T>(); },
          [load](Component& component, const Json& json) {
            T& made = static_cast<T&>(component);
            if constexpr (requires(FieldList& list) { made.Fields(list); }) {
              RecordType type{&made, sizeof(T), {}};
              FieldList list(&made, type);
              made.Fields(list);
              ReadFields(&made, type, json);
            }
            if (load) load(made, json);
          },
          [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; }};
}
template <class T>
void RegisterBundleComponent(std::string kind, std::function<void(T&, const Json&)> load = {}) {
  RegisterBundleComponent(std::move(kind), MakeBundleComponentKind<T>(std::move(load)));
}

// The object's first component of that kind; null when there is none.
Component* FindBundleComponent(const SceneObject& object, const std::string& kind);

// Stands for a component of any kind in an object that is to be written: a tool needn't know the class.
struct ComponentRecord : Component {
  Json json;  // {"kind": "Magnet", "force": 3}
};

// Points in the JSON of components: [x, y, z].
Json PointToJson(Vec3 point);
Vec3 PointFromJson(const Json& list, Vec3 fallback);

// The components of the object and of all that is active below it: a list of {"object": path, "kind": …, …}.
Json SaveComponents(const SceneObject& root);
// Into a template, where no hook runs. Unknown kinds are logged and left out.
void LoadComponents(SceneObject& root, const Json& list);

}  // namespace Engine
