#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "core/events/CreationTypes.h"
#include "engine/scene/SceneObject.h"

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
  // Of a pinch since its last step: returns what it has used of the factor, 0 before the next step is
  // reached. The pinch goes on with the rest: `gathered *= multiplier; gathered -= tool.Scale(gathered);`
  float Scale(float scale);
  void ScaleDelta(float delta);
  void Rotate(float degrees);  // about the axis along which the camera looks
  void RotateDelta(float degrees, Vec3 axis);
  void ResetDeltaRotation() { totalRotation_ = Vec3(0); }
  void Flip(Axis flipAxis);
  Axis GetRotateAxis() const;
  static Vec3 GetAxisNormal(Axis axis);
  static float Round(float value, float nearest, float fairness);
  void ShowRotateGizmo() { isGizmoActive_ = true; }
  void HideRotateGizmo() { isGizmoActive_ = false; }

  void OnFirstFrame() override;

 private:
  // What a gesture has gathered towards its next step.
  struct StepCounter {
    float gathered = 0;
    float Add(float value, float step);  // the step that it has reached, or 0
  };

  Ref<CreationManager> creationManager_;
  bool isGizmoActive_ = false;
  StepCounter rotateSteps_, scaleSteps_;
  Vec3 totalRotation_{0};  // of the one-finger rotation under way
};

}  // namespace Mokura::Editor
