/*
 * Measures how far a drag has turned about a centre and shows it as a partly filled ring. The
 * first UpdateRotation after a Reset fixes position, plane, start angle and size; later calls only
 * follow the angle. Reset empties both discs and lets the next call begin a new turn.
 */
#include "editor/gizmo/RadialFillGizmo.h"

#include <cmath>

#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/transform/TransformTool.h"

namespace Mokura::Editor {

using FillDirection = RadialFillPlaneController::FillDirection;

void RadialFillGizmo::Constructor(CreationManager& creationManager, TransformTool& transformTool) {
  creationManager_ = creationManager;
  transformTool_ = transformTool;
}

void RadialFillGizmo::OnFirstFrame() {
  Reset();
  RadialFillPlane->SetInnerRadius(0.45f);
  RadialFillPlaneBG->SetInnerRadius(0.45f);
}

void RadialFillGizmo::Reset() {
  turn_.Reset();
  RadialFillPlane->SetMaskValue(0);
  RadialFillPlaneBG->SetMaskValue(0);
}

// When the rotate gizmo isn't inside the camera, the ring stands in the middle of the view, 5 m
// away.
Vec3 RadialFillGizmo::Center() const {
  if (transformTool_->globalGizmo->IsRotateGizmoInsideCamera()) {
    return creationManager_->MSelectManager.CenterPoint();
  }
  return creationManager_->GetCurrentCamera()->ViewportToWorld({0.5f, 0.5f, 5});
}

void RadialFillGizmo::SetRotation(Axis axis) {
  bool isX = axis == Axis::X || axis == Axis::Xreverse, isY = axis == Axis::Y || axis == Axis::Yreverse;
  Owner().SetLocalEulerAngles(isX ? Vec3(0, 270, 0) : isY ? Vec3(90, 0, 0) : Vec3(0));
  Color color = isX ? XAxisColor : isY ? YAxisColor : ZAxisColor;
  RadialFillPlane->SetColor(color);
  // The background is a darker form of the same colour: 0.91 becomes 0.81, and parts below 0.1
  // become 0.
  auto darker = [](float part) { return Clamp01(part - 0.1f); };
  RadialFillPlaneBG->SetColor({darker(color.r), darker(color.g), darker(color.b), BGAlpha});
}

void RadialFillGizmo::UpdateRotation(Vec3 inputPosition, InputType type) {
  if (!creationManager_->AnchorObject()) return;
  Axis axis = transformTool_->globalGizmo->CurrentAxis;
  Vec3 center = Center();
  if (!turn_.IsStarted()) {
    Owner().SetPosition(center);
    SetRotation(axis);
    // Needs the rotation just set, as the plane's normal is the owner's forward direction.
    targetPlane_ = Plane(Owner().ForwardDirection(), center);
  }

  Vec3 point = inputPosition;
  if (type == InputType::ScreenPosition) {
    Ray ray = creationManager_->GetCurrentCamera()->ScreenRay(Vec2(inputPosition));
    auto distance = targetPlane_.Cast(ray);
    // A ray that misses the plane leaves the turn as it was. If it hadn't started, the next call
    // sets up the plane again.
    if (!distance) return;
    point = ray.At(*distance);
  }

  // Points from the finger to the centre: for axis Z, a finger 2 m to the +x side gives (-2, 0)
  // and 180 degrees. The half turn of the disc's quad makes up for that.
  Vec3 way = center - point;
  bool isX = axis == Axis::X || axis == Axis::Xreverse, isY = axis == Axis::Y || axis == Axis::Yreverse;
  float angle = isX ? std::atan2(way.y, way.z) : isY ? std::atan2(way.z, way.x) : std::atan2(way.y, way.x);
  if (!turn_.IsStarted()) {
    turn_.Start(ToDegrees(angle));
    RadialFillPlane->Owner().SetLocalEulerAngles({0, 0, turn_.StartAngle()});
    // Twice the radius, so a finger 2 m from the centre gives a scale of 4. Taken only at the
    // start, so the ring keeps its size during the drag.
    for (auto* disc : {RadialFillPlane.Get(), RadialFillPlaneBG.Get()}) disc->SetScale(2 * glm::length(way));
  }
  turn_.Follow(ToDegrees(angle));
  RadialFillPlane->SetDirection(turn_.GrowsAngle() ? FillDirection::CCW : FillDirection::CW);
  RadialFillPlane->SetMaskValue(turn_.Share());
  RadialFillPlaneBG->SetMaskValue(1);
}

}  // namespace Mokura::Editor
