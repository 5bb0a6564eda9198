#pragma once
#include "core/project/Instantiable.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Where a record puts its object, within the object's parent. What is no number reads as 0, in the scale
// as 1.
struct Placement {
  Vec3 position, rotation, scale;

  explicit Placement(const Instantiable& record);
  void ApplyTo(SceneObject& object) const;

  static void Write(const SceneObject& object, Instantiable& record);
};

}  // namespace Mokura
