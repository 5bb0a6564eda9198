/*
 * Turns gesture input into moves, scalings, rotations and flips, which the selection manager
 * carries out around the selection's anchor. With snapping on, absolute values are rounded to a
 * grid, while small increments are gathered until they exceed a step. The gizmo supplies the
 * current axis and is told to redraw its radial fill after rotations. The running total of
 * RotateDelta lasts until ResetDeltaRotation is called.
 */
#include "editor/transform/TransformTool.h"

#include <algorithm>
#include <cmath>

#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/SelectionBounds.h"

namespace Mokura::Editor {

void TransformTool::OnFirstFrame() { SetGlobalGizmoActive(false); }

void TransformTool::SetGlobalGizmoActive(bool isActive) {
  globalGizmo->Owner().SetActive(isActive);
  if (isActive) globalGizmo->Refresh();
}

void TransformTool::SetGlobalGizmoPosition(Vec3 position) { globalGizmo->SetGizmoPosition(position); }

float TransformTool::Round(float value, float nearest, float fairness) {
  return std::floor(value / nearest + fairness) * nearest;
}

// Gives at most one step per call and then starts again from 0, dropping the surplus. With a step
// of 15, a first 10 returns 0; a second makes 20, returns 15 and forgets the other 5. Exactly 15
// isn't enough yet.
float TransformTool::StepCounter::Add(float value, float step) {
  gathered += value;
  if (std::abs(gathered) <= step) return 0;
  return std::copysign(step, std::exchange(gathered, 0));
}

void TransformTool::Move(Vec3 target) {
  target = glm::clamp(target, -worldBoundary, worldBoundary);
  if (creationManager_->Snap) {
    Vec3 present = creationManager_->MSelectManager.CenterPoint();
    // The axis across the gizmo is left unrounded; the remainder by 3 maps every value of Axis to
    // a component of the vector.
    int acrossGizmo = int(globalGizmo->CurrentAxis.Get()) % 3;
    for (int axis = 0; axis < 3; ++axis) {
      bool stays = std::abs(target[axis] - present[axis]) < 0.001f;  // as a table's height while it slides
      if (axis != acrossGizmo && !stays) target[axis] = Round(target[axis], moveSnapValue, 0.5f);
    }
  }
  creationManager_->MSelectManager.MoveByAnchor(target);
}

void TransformTool::MoveDelta(Vec3 delta) {
  if (SceneObject* anchor = creationManager_->AnchorObject()) anchor->Translate(delta, true);
}

void TransformTool::Lift(float value) { MoveDelta({0, value / 100, 0}); }

float TransformTool::Scale(float scale) {
  float change = scale - 1;
  // Rounding switches at half a step: with 0.25, a factor of 1.1 gives 0 and 1.2 gives 0.25. The
  // result can exceed the change asked for, which is why the caller subtracts what is returned.
  if (creationManager_->Snap) change = Round(change, scaleSnapValue, 0.5f);
  if (change != 0) creationManager_->MSelectManager.ScaleDeltaAroundAnchor(change);
  return change;
}

void TransformTool::ScaleDelta(float delta) {
  if (creationManager_->Snap) delta = scaleSteps_.Add(delta, scaleSnapValue);
  if (delta != 0) creationManager_->MSelectManager.ScaleDeltaAroundAnchor(delta);
}

void TransformTool::Rotate(float degrees) {
  if (!globalGizmo->GlobalRotateGizmoEnabled()) return;
  if (creationManager_->Snap) degrees = rotateSteps_.Add(degrees, rotateSnapValue);
  if (degrees != 0) {
    creationManager_->MSelectManager.RotateAroundAnchorDelta(-degrees, GetAxisNormal(GetRotateAxis()));
  }
  globalGizmo->UpdateRadialFillGizmo();
}

void TransformTool::RotateDelta(float degrees, Vec3 axis) {
  if (creationManager_->Snap) degrees = rotateSteps_.Add(degrees, rotateSnapValue);
  totalRotation_ += axis * degrees;
  // For an axis along one coordinate the sum is the signed angle so far: 20 degrees about (0, -1,
  // 0) make -20, passed on as 20 about (0, 1, 0). Unlike Rotate, this hands over the whole total
  // each time, not the new part.
  float total = totalRotation_.x + totalRotation_.y + totalRotation_.z;
  creationManager_->MSelectManager.RotateAroundAnchor(-total, glm::abs(axis));
  globalGizmo->UpdateRadialFillGizmo();
}

void TransformTool::Flip(Axis flipAxis) {
  Vec3 factors = FlipFactors(flipAxis, globalGizmo->CurrentAxis, globalGizmo->GetRelativeTopSide());
  creationManager_->MSelectManager.FlipAroundAnchor(factors);
}

Axis TransformTool::GetRotateAxis() const {
  SceneObject* anchor = creationManager_->AnchorObject();
  Camera* camera = creationManager_->GetCurrentCamera();
  // X is only a fallback for when there is nothing to turn or no camera to look from.
  if (!anchor || !camera) return Axis::X;
  if (IsTransforming) return globalGizmo->CurrentAxis;  // whatever size a turn gives the selection
  Vec3 center = creationManager_->MSelectManager.GetCenterPoint(*anchor);
  return FacedAxis(camera->Owner().Position() - center, SelectionBounds(*creationManager_).Size());
}

Vec3 TransformTool::GetAxisNormal(Axis axis) { return AxisNormal(axis); }

}  // namespace Mokura::Editor
