/*
 * Deactivates the given objects and returns a Subscription that reactivates just those it switched
 * off, skipping references that are empty by then.
 */
#include "core/utilities/HideObjects.h"

namespace Mokura {

Subscription HideObjects(const std::vector<Ref<SceneObject>>& objects) {
  std::vector<Ref<SceneObject>> hidden;
  for (auto& object : objects) {
    if (!object || !object->IsActiveSelf()) continue;
    object->SetActive(false);
    hidden.push_back(object);
  }
  return Subscription([hidden] {
    for (auto& object : hidden) {
      if (object) object->SetActive(true);
    }
  });
}

}  // namespace Mokura
