#pragma once
#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "editor/gizmo/TransformButton.h"
#include "engine/events/Reactive.h"
#include "engine/scene/Component.h"

namespace Mokura::Editor {

class RadialFillGizmo;

// The frame around the selection, on the side that faces the camera, with its handles. It follows the
// selection and never changes it: gestures do, through the TransformTool.
class GizmoController final : public Component {
 public:
  enum class Side { Up, Down, Right, Left };  // the edge that the camera sees on top when the gizmo lies flat
  struct EnabledAxisSettings {
    bool XAxis = true, YAxis = true, ZAxis = true, XReverseAxis = true, YReverseAxis = true,
         ZReverseAxis = true;
    void SetAll(bool isEnabled);
    bool IsEnabled(Axis axis) const;
  };

  Wired<TransformButton> globalRotate{"globalRotate"}, scaleButton{"scaleButton"}, liftButton{"liftButton"};
  Wired<RadialFillGizmo> radialFillGizmo{"radialFillGizmo"};
  EnabledAxisSettings EnabledAxisSetting;
  Reactive<Axis> CurrentAxis{Axis::X};  // along which the camera looks at the selection

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  // Which handles the user may use; the tutorial restricts them.
  void SetScaleGizmoEnabled(bool isEnabled);
  void SetLiftGizmoEnabled(bool isEnabled);
  void SetGlobalRotateGizmoEnabled(bool isEnabled);
  void SetMovementGizmoEnabled(bool isEnabled);
  bool ScaleGizmoEnabled() const { return scaleGizmoEnabled_; }
  bool LiftGizmoEnabled() const { return liftGizmoEnabled_; }
  bool GlobalRotateGizmoEnabled() const { return globalRotateGizmoEnabled_; }
  bool MovementGizmoEnabled() const { return movementGizmoEnabled_; }

  bool IsRotateGizmoInsideCamera() const { return isRotateButtonInside_; }
  bool IsObjectTooBig() const { return isObjectTooBig_; }  // a corner lies out of view
  Vec3 BoundingBox() const { return boundingBox_; }
  Side GetRelativeTopSide() const;

  void CalculateGizmoDirection();
  void UpdateTransformPlaneGizmoSize();
  void UpdateButtonPositions();
  void ForceUpdateGizmoSizes();
  void SetGizmoPosition(Vec3 position);
  void AdjustPosition(Vec3 position);
  void AdjustScale();
  void Refresh();
  void UpdateRadialFillGizmo();
  void ResetRadialFillGizmo();
  void RotateRotateButton(Vec3 anchorPoint, Vec3 rotateAxis, float degrees);
  void SetRotateButtonAlpha(float alpha);

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  bool scaleGizmoEnabled_ = true, liftGizmoEnabled_ = true, globalRotateGizmoEnabled_ = true,
       movementGizmoEnabled_ = true;
  bool isRotateButtonInside_ = true, isObjectTooBig_ = false;
  Vec3 boundingBox_{0};
};

// Builds it with its handles below `parent`, or at the top of the app scene.
GizmoController& AddGizmo(SceneObject* parent);

}  // namespace Mokura::Editor
