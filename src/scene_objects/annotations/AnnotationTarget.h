#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Pins its object to a part of another one. While the part is hidden, the object stays where it was.
class AnnotationTarget : public Component {
 public:
  // The offset is in the part's space, seen from behind: x and z count the other way.
  void Initialize(SceneObject& target, Vec3 offset);

  void OnLateUpdate() override;  // after animations

 private:
  Ref<SceneObject> target_;
  Vec3 offset_{0};
};

}  // namespace Mokura
