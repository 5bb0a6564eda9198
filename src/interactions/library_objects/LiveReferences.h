#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Lists in which some of the objects or components may have gone.

template <class T, class Action>
void ForEachLiving(const std::vector<Ref<T>>& list, Action action) {
  for (const Ref<T>& entry : list) {
    if (T* living = entry.Get()) action(*living);
  }
}

inline void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  ForEachLiving(objects, [active](SceneObject& object) { object.SetActive(active); });
}

// Null for a position that the list doesn't have, too.
template <class T>
T* LivingAt(const std::vector<Ref<T>>& list, int position) {
  return position >= 0 && size_t(position) < list.size() ? list[position].Get() : nullptr;
}

}  // namespace Mokura::Interactions
