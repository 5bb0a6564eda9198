#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

// Pins its object to a part of another one.
class AnnotationTarget : public Component {
 public:
  // The offset is in the part's space, seen from behind: x and z count the other way.
  void Initialize(SceneObject& target, Vec3 offset);

  void OnLateUpdate() override;  // after animations
  void OnComponentDestroyed() override;

 private:
  Ref<SceneObject> targetSceneObject;  // the place, on the part
};
