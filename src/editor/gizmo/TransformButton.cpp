/*
 * Keeps one gizmo handle at a steady size on the screen and works out the vectors that its gesture
 * and its transform go by. SetNormal derives these from the directions and the mode, so a change
 * of either counts only once it has run again. In each late update the handle is scaled by its
 * distance from the camera, its look may be turned to match the camera, and its touch capsule is
 * placed anew; without a camera nothing changes.
 */
#include "editor/gizmo/TransformButton.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoGeometry.h"
#include "editor/transform/TransformTool.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

namespace {
constexpr float leastWidth = 34;  // on the screen, in the interface's units
}

void TransformButton::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

void TransformButton::OnComponentCreated() {
  initPosition_ = Owner().LocalPosition();
  Listen(*this, &TransformButton::OnCameraMoved);
  SetNormal();
}

void TransformButton::SetTransformDirection(Axis axis) {
  gestureDirection = axis == Axis::X || axis == Axis::Xreverse ? Axis::Z : Axis::X;
  transformDirection = axis;
  SetNormal();
}

void TransformButton::SetNormal() {
  gestureNormal_ = glm::abs(AxisNormal(gestureDirection));
  Vec3 direction = AxisNormal(transformDirection);
  transformNormal_ = glm::abs(direction);
  switch (transformMode) {
    case TransformMode::Move:
      break;
    case TransformMode::Rotate:
      // The sign stays here, unlike in the other modes, so that a reversed axis turns the other
      // way.
      transformNormal_ = direction;
      break;
    case TransformMode::Scale:
      gestureNormal_ = {1, 1, 0};
      transformNormal_ = Vec3(1);
      break;
    case TransformMode::Flip:
      // A direction of (1, 0, 0) gives the factors (-1, 1, 1), which mirror along that axis alone.
      if (direction == transformNormal_) transformNormal_ = Vec3(1) - direction * 2.0f;
      break;
  }
}

void TransformButton::InitializePosition(Vec3 position) {
  initPosition_ = position;
  ResetPosition();
  ForceUpdateSize();
}

float TransformButton::TargetSize() const {
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return 0;
  float finger = leastWidth * GetApp().Service<Screen>().PixelsPerUnit();
  // This is the divisor at which the handle is just `finger` pixels wide. With 1000 pixels of
  // height, a field of view of 90 degrees and a finger of 68 pixels it is 1000 / 136, about 7.35;
  // at distance 10 the size is then 1.36 instead of 10 / 20 = 0.5.
  float widest = camera->PixelArea().height / (2 * std::tan(ToRadians(camera->fieldOfView) / 2) * finger);
  return glm::distance(camera->Owner().Position(), Owner().Position()) / std::min(sizeModifier, widest);
}

void TransformButton::ForceUpdateSize() {
  // TargetSize returns 0 without a camera, which would make the handle vanish, so the old scale
  // stays.
  if (creationManager_->GetCurrentCamera()) Owner().SetLocalScale(Vec3(TargetSize()));
}

void TransformButton::SetColor(Color color) {
  look->color = color;
  look->SetEnabled(color.a > 0);
}

void TransformButton::SetOcclusionAlpha(float alpha) {
  for (size_t i = 0; i < look->materials.size(); ++i) {
    Material& material = look->OwnMaterial(i);
    material.SetColor("_OccludeColor", material.GetColor("_OccludeColor").WithAlpha(alpha));
  }
}

void TransformButton::SetMaterialTo(Axis axis) {
  const MaterialPtr* materials[] = {&xMaterial, &yMaterial, &zMaterial};
  look->SetMaterial(*materials[int(axis) % 3]);
}

void TransformButton::OnLateUpdate() {
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!camera) return;
  if (transformTool_->IsTransforming || isCameraMoving_) {
    // At 60 frames a second this covers a sixth of the remaining way per frame; a frame of 0.1
    // seconds or longer covers all of it.
    float share = Clamp01(10 * GetApp().Time().Delta());
    Owner().SetLocalScale(Lerp(Owner().LocalScale(), Vec3(TargetSize()), share));
  }
  if (facesCamera) look->Owner().SetRotation(camera->Owner().Rotation());
  // Half way to the camera, at half its size: there a ray finds it before the frame and the selection.
  touchArea->center = Owner().ToLocal((Owner().ToWorld(touchCenter) + camera->Owner().Position()) * 0.5f);
  // Half the size at half the distance covers the same part of the screen, so the finger still
  // meets what is drawn.
  touchArea->radius = touchRadius * 0.5f;
  touchArea->height = touchHeight * 0.5f;
  touchArea->SetEnabled(Interactable);  // one that rests doesn't keep the finger from what lies behind it
}

}  // namespace Mokura::Editor
