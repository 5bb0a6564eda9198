#include "scene_objects/annotations/AnnotationTarget.h"

#include "engine/scene/App.h"

void AnnotationTarget::Initialize(SceneObject& target, Vec3 offset) {
  if (targetSceneObject) Destroy(*targetSceneObject);
  targetSceneObject = CreateObject("annotation target " + Owner().Name(), &target);
  targetSceneObject->SetLocalPosition({-offset.x, offset.y, -offset.z});
}

// While the part is hidden, the object stays where it was.
void AnnotationTarget::OnLateUpdate() {
  if (targetSceneObject && targetSceneObject->IsActive()) Owner().SetPosition(targetSceneObject->Position());
}

void AnnotationTarget::OnComponentDestroyed() {
  if (targetSceneObject) Destroy(*targetSceneObject);
}
