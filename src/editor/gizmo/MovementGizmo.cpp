/*
 * Shows where the selection is while it moves. Show and Hide switch the display, and OnLateUpdate
 * then follows the anchor object in the Transform state. In the style PLANE it places the grid,
 * the ground mark and the plumb line, then fits the grid's spacing and the line's width to the
 * camera; in the style ARROW it stretches three bars from the starting point. Lift events and
 * SetTopSide only store values, which take effect at the next update.
 */
#include "editor/gizmo/MovementGizmo.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/gizmo/SelectionBounds.h"
#include "editor/transform/TransformTool.h"

namespace Mokura::Editor {

void MovementGizmo::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

void MovementGizmo::OnComponentCreated() {
  Hide();
  Listen(*this, &MovementGizmo::OnLiftStart);
  Listen(*this, &MovementGizmo::OnLiftFinish);
  // Another anchor begins a new way: its place becomes the starting point. Losing the anchor keeps
  // the old one.
  Own(creationManager_->OnAnchorChanged.Subscribe([this](SceneObject* anchor) {
    if (anchor) MoveToAnchor();
  }));
}

void MovementGizmo::Show() {
  isMoving_ = true;
  SetGizmoActive(true);
  SetGizmoSize(Vec3(0));
  MoveToAnchor();
}

void MovementGizmo::Hide() {
  isMoving_ = false;
  SetGizmoActive(false);
  SetGizmoSize(Vec3(0));
}

void MovementGizmo::MoveToAnchor() {
  SceneObject* anchor = creationManager_->AnchorObject();
  if (!anchor) return;
  startingPoint_ = anchor->Position();
  Owner().SetPosition(startingPoint_);
}

void MovementGizmo::SetGizmoActive(bool isActive) {
  bool hasPlane = GizmoType == MovementGizmoType::PLANE;
  groundIndicator->SetActive(isActive && hasPlane);
  lineIndicator->Owner().SetActive(isActive && hasPlane);
  planeGizmo->Owner().SetActive(isActive && hasPlane);
}

void MovementGizmo::SetGizmoSize(Vec3 way) {
  const Ref<SceneObject>* bars[] = {&xGizmo, &yGizmo, &zGizmo};
  for (int axis = 0; axis < 3; ++axis) {
    SceneObject* bar = bars[axis]->Get();
    if (!bar) continue;
    Vec3 size(1);
    // Only the bar's own axis is stretched, and a negative way turns it to the other side. A way
    // of (2, 0, -1) shows x and z and hides y.
    size[axis] = way[axis];
    bar->SetLocalScale(size);
    bar->SetActive(way[axis] != 0);  // a flat one would still be seen
  }
}

// Free movement uses the faced axis and level movement the ground. A lift needs an upright plane,
// so when the camera looks from above or below, the gizmo's top side picks one.
Axis MovementGizmo::PlaneAxis(bool isLevel, bool isLifting, Axis facedAxis, GizmoSide topSide) {
  if (!isLevel) return facedAxis;
  if (!isLifting) return Axis::Y;
  if (!LiesFlat(facedAxis)) return facedAxis;
  // In the order of GizmoSide: Up, Down, Right, Left.
  constexpr Axis facingCamera[] = {Axis::Z, Axis::Zreverse, Axis::X, Axis::Xreverse};
  return facingCamera[int(topSide)];
}

float MovementGizmo::GridSpacing(float closest, float cameraDistance) {
  constexpr float nearEnough = 20;  // metres
  // Rounds up to a power of two. With 0.5 as the closest, a camera 50 m away gives 50 / 20 = 2.5,
  // which becomes 4 and so a spacing of 2; up to 20 m it stays 0.5.
  return closest * std::exp2(std::ceil(std::log2(std::max(cameraDistance / nearEnough, 1.0f))));
}

void MovementGizmo::OnLateUpdate() {
  if (!isMoving_ || creationManager_->CurrentState() != CreationState::Transform) return;
  SceneObject* anchor = creationManager_->AnchorObject();
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!anchor || !camera) return SetGizmoActive(false);
  if (GizmoType == MovementGizmoType::ARROW) {
    return SetGizmoSize(anchor->Position() - startingPoint_ -
                        transformTool_->globalGizmo->BoundingBox() * 0.5f);
  }
  // Set on each update, so that the parts come back after an anchor or camera was missing.
  SetGizmoActive(true);
  // Goes first: UpdateSpacing reads the axis that is set here, and UpdateLineWidth the first point
  // of the line.
  FollowAnchor(*anchor);
  if (TrackCameraDistance) UpdateSpacing(*anchor, *camera);
  UpdateLineWidth(*camera);
}

void MovementGizmo::FollowAnchor(SceneObject& anchor) {
  Vec3 position = anchor.Position();
  Axis facedAxis = transformTool_->globalGizmo->CurrentAxis;
  bool isLevel = transformTool_->MoveSetting == TransformTool::MoveMode::XZAxis;

  constexpr float behind = 0.05f, aboveGround = 0.01f;
  Vec3 place = position - AxisNormal(facedAxis) * behind;
  // Level movement puts the grid just above the object's foot: a lowest point of 2 gives 2.01.
  if (isLevel && !isLifting_) place.y = BoundsOf(anchor).min.y + aboveGround;
  Owner().SetPosition(place);
  planeGizmo->SetFocusPos(place);
  planeGizmo->SetAxis(PlaneAxis(isLevel, isLifting_, facedAxis, topSide_));

  Vec3 ground(position.x, grid ? grid->Position().y : 0, position.z);
  groundIndicator->SetPosition(ground);
  groundIndicator->SetRotation(Identity);
  lineIndicator->points = {position, ground};
}

void MovementGizmo::UpdateSpacing(SceneObject& anchor, Camera& camera) {
  float distance = glm::distance(anchor.Position(), camera.Owner().Position());
  // Closes a part of the gap on each update. With a LerpRatio of 2, going from 1 to 41 passes 21,
  // then 31, so the spacing doesn't follow a jump of the camera at once.
  distanceToCamera_ -= (distanceToCamera_ - distance * CameraDistanceRatio) / LerpRatio;
  planeGizmo->SetGridSpacing(GridSpacing(transformTool_->moveSnapValue, distanceToCamera_));

  Vec3 size = BoundsOf(anchor).Size();
  // The extent across the plane doesn't count: a box of 2 by 5 by 3 on a level grid gives 3. The
  // remainder treats an axis and its reverse alike.
  size[int(planeGizmo->CurrentAxis) % 3] = 0;
  float boundaryScale = std::max({size.x, size.y, size.z});
  planeGizmo->Owner().SetLocalScale(Vec3(boundaryScale));
  planeGizmo->SetFullTransparencyDistance(boundaryScale * FullTransparencyDistance);
  planeGizmo->SetStartTransparencyDistance(boundaryScale * StartTransparencyDistance);
  planeGizmo->SetInvertTopSide(camera.Owner().Position().y < planeGizmo->GetBelowOpacity());
}

void MovementGizmo::UpdateLineWidth(Camera& camera) {
  float distance = glm::distance(lineIndicator->points.front(), camera.Owner().Position());
  // Grows with the distance to look about equally thick: 0.1 at 30 m, but at least 0.01 and at
  // most 0.25.
  lineIndicator->SetWidth(std::clamp(distance / 300, 0.01f, 0.25f));
}

}  // namespace Mokura::Editor
