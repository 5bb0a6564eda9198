#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "core/events/CreationTypes.h"
#include "engine/scene/Component.h"

namespace Mokura::Editor {

class CreationManager;
class GizmoController;

// Turns gestures and typed numbers into changes of the selection, within the world's boundary and, with
// snapping, in steps. Owns the editor's one gizmo.
class TransformTool final : public Component {
 public:
  enum class MoveMode { AllAxis, XZAxis };  // XZAxis: drags stay level, lifting is a gesture of its own

  Vec3 worldBoundary{50};
  Wired<GizmoController> globalGizmo{"globalGizmo"};
  MoveMode MoveSetting = MoveMode::XZAxis;
  float moveSnapValue = 0.5f, rotateSnapValue = 15, scaleSnapValue = 0.25f;
  bool IsTransforming = false;  // a gesture on the gizmo is under way

  void Constructor(CreationManager& creationManager) { creationManager_ = creationManager; }

  void SetGlobalGizmoActive(bool isActive);
  void SetGlobalGizmoPosition(Vec3 position);
  void Move(Vec3 target);  // of the selection's centre
  void MoveDelta(Vec3 delta);
  void Lift(float value);
  void Scale(float scale);  // of a pinch, since it began
  void ScaleDelta(float delta);
  void Rotate(float degrees);  // about the axis along which the camera looks
  void RotateDelta(float degrees, Vec3 axis);
  void ResetDeltaRotation();
  void Flip(Axis flipAxis);
  Axis GetRotateAxis() const;
  static Vec3 GetAxisNormal(Axis axis);
  static float Round(float value, float nearest, float fairness);
  void ShowRotateGizmo() { isGizmoActive_ = true; }
  void HideRotateGizmo() { isGizmoActive_ = false; }

  void OnFirstFrame() override;

 private:
  Ref<CreationManager> creationManager_;
  bool isGizmoActive_ = false;
};

}  // namespace Mokura::Editor
