#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// For the engine's own walks over a tree: the object itself, then all below it, depth first.
namespace Engine {

inline void CollectObjects(SceneObject& object, std::vector<SceneObject*>& found) {
  found.push_back(&object);
  for (SceneObject* child : object.Children()) CollectObjects(*child, found);
}

// As references: the hooks that are called for them may destroy some.
inline std::vector<Ref<Component>> ComponentsBelow(SceneObject& object) {
  std::vector<SceneObject*> objects;
  CollectObjects(object, objects);
  std::vector<Ref<Component>> components;
  for (SceneObject* below : objects) {
    components.insert(components.end(), below->Components().begin(), below->Components().end());
  }
  return components;
}

}  // namespace Engine
