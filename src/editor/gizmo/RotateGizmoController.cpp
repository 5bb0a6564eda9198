/*
 * Scales the rod with the camera's distance and swaps its material.
 */
#include "editor/gizmo/RotateGizmoController.h"

#include "editor/CreationManager.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

void RotateGizmoController::Constructor(CreationManager& creationManager) {
  creationManager_ = creationManager;
}

void RotateGizmoController::SetRodAxisMaterial(MaterialPtr material) {
  if (auto* renderer = rotateRodGizmo->GetComponentInChildren<Renderer>(true)) {
    renderer->SetMaterial(std::move(material));
  }
}

void RotateGizmoController::OnUpdate() {
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return;
  // A camera 20 m away gives 2, one 5 m away 0.5.
  float size = glm::distance(camera->Owner().Position(), Owner().Position()) / 10;
  Vec3 scale = Owner().LocalScale();
  // Eases towards the new size without overshooting: a frame of 0.02 s covers a fifth of the gap,
  // and from 0.1 s on all of it.
  Owner().SetLocalScale(Lerp(scale, {size, size, scale.z}, Clamp01(10 * GetApp().Time().Delta())));
}

}  // namespace Mokura::Editor
