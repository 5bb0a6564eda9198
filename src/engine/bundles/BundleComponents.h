#pragma once
#include <functional>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The kinds of components that objects in bundles can have beside their meshes and clips. The engine's
// colliders and bodies are known from the start; the app adds its own:
//
//   RegisterBundleComponent<Magnet>("Magnet", [](const Magnet& magnet, Json& json) { json.Set("force",
//   magnet.force); },
//                                   [](Magnet& magnet, const Json& json) { magnet.force =
//                                   json["force"].AsFloat(15); });
struct BundleComponentKind {
  std::function<bool(const Component&, Json&)> save;  // false: of another class
  std::function<void(SceneObject&, const Json&)> load;
};
void RegisterBundleComponent(std::string kind, BundleComponentKind functions);

template <class T>
BundleComponentKind MakeBundleComponentKind(std::function<void(const T&, Json&)> save,
                                            std::function<void(T&, const Json&)> load) {
  return {[save](const Component& component, Json& json) {
            if (typeid(component) != typeid(T)) return false;
            save(static_cast<const T&>(component), json);
            return true;
          },
          [load](SceneObject& object, const Json& json) {
            object.AddComponent<T>([&](T& made) { load(made, json); });
          }};
}
template <class T>
void RegisterBundleComponent(std::string kind, std::function<void(const T&, Json&)> save,
                             std::function<void(T&, const Json&)> load) {
  RegisterBundleComponent(std::move(kind), MakeBundleComponentKind<T>(std::move(save), std::move(load)));
}

// Points in the JSON of components: [x, y, z].
Json PointToJson(Vec3 point);
Vec3 PointFromJson(const Json& list, Vec3 fallback);

// The components of the object and of all that is active below it: a list of {"object": path, "kind": …, …}.
Json SaveComponents(const SceneObject& root);
void LoadComponents(SceneObject& root, const Json& list);  // unknown kinds are logged and left out

}  // namespace Engine
