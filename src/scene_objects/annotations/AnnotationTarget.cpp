/*
 * Moves its object to a stored offset in the target's space; the object's own rotation is left
 * alone.
 */
#include "scene_objects/annotations/AnnotationTarget.h"

namespace Mokura {

void AnnotationTarget::Initialize(SceneObject& target, Vec3 offset) {
  target_ = target;
  offset_ = {-offset.x, offset.y, -offset.z};
}

void AnnotationTarget::OnLateUpdate() {
  if (target_ && target_->IsActive()) Owner().SetPosition(target_->ToWorld(offset_));
}

}  // namespace Mokura
