#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CreationTypes.h"
#include "core/events/TransformEvents.h"
#include "editor/gizmo/GizmoGeometry.h"
#include "editor/gizmo/TransformButton.h"
#include "engine/events/Reactive.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Mokura::Editor {

class MovementGizmo;
class RadialFillGizmo;
class RotateGizmoController;

// The frame around the selection, on the side that faces the camera, with its handles. It follows the
// selection and never changes it: gestures do, through the TransformTool.
class GizmoController final : public Component {
 public:
  using Side = GizmoSide;
  struct EnabledAxisSettings {
    bool XAxis = true, YAxis = true, ZAxis = true, XReverseAxis = true, YReverseAxis = true,
         ZReverseAxis = true;
    void SetAll(bool isEnabled);
    bool IsEnabled(Axis axis) const;
  };

  Wired<TransformButton> globalRotate{"globalRotate"}, scaleButton{"scaleButton"}, liftButton{"liftButton"};
  Wired<TransformButton> xFlip{"xFlip"}, yFlip{"yFlip"}, zFlip{"zFlip"};
  Wired<RadialFillGizmo> radialFillGizmo{"radialFillGizmo"};
  Wired<RotateGizmoController> rotateGizmo{"rotateGizmo"};
  Wired<MovementGizmo> movementGizmo{"movementGizmo"};
  Wired<SceneObject> transformQuad{"transformQuad"};         // as large as the frame; dragging it moves
  Wired<BoxCollider> selectionArea{"selectionArea"};         // dragging the selection itself moves, too
  Wired<LineRenderer> quadLineRenderer{"quadLineRenderer"};  // the frame
  Wired<SceneObject> defaultGizmo{"defaultGizmo"}, flipGizmo{"flipGizmo"};
  Wired<SceneObject> independentGizmo{"independentGizmo"};  // stays upright, however the gizmo lies
  MaterialPtr xMaterial, yMaterial, zMaterial;
  float minWidth = 0.01f, maxWidth = 0.25f;  // of the frame's line, in metres

  EnabledAxisSettings EnabledAxisSetting;
  Reactive<Axis> CurrentAxis{Axis::X};  // along which the camera looks at the selection
  Reactive<bool> DefaultGizmo{true};    // else the handles that flip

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

  // Whether turns are measured about the selection's centre; else about a point in front of the camera.
  bool IsRotateGizmoInsideCamera() const { return isRotateButtonInside_; }
  bool IsObjectTooBig() const { return isObjectTooBig_; }  // a corner lies out of view
  Vec3 BoundingBox() const { return boundingBox_; }        // the selection's size with a margin
  Side GetRelativeTopSide() const;

  void CalculateGizmoDirection();
  void UpdateTransformPlaneGizmoSize();
  void UpdateButtonPositions();
  void ForceUpdateGizmoSizes();
  // The gizmo always stands at the middle of what is selected; the positions say only that it has moved.
  void SetGizmoPosition(Vec3 position);
  void AdjustPosition(Vec3 position);
  void AdjustScale();
  void Refresh();
  void UpdateRadialFillGizmo();
  void ResetRadialFillGizmo();
  void RotateRotateButton(Vec3 anchorPoint, Vec3 rotateAxis, float degrees);
  void SetRotateButtonAlpha(float alpha) { globalRotate->SetOcclusionAlpha(alpha); }

  void OnComponentCreated() override;
  void OnUpdate() override;

 private:
  enum class Gesture { None, Scale, Move, Lift, Rotate };

  void OnCameraMoved(const CameraEvents::CameraMovedEvent& event) { isCameraMoved_ = event.IsMoved; }
  void OnScaleStart(const TransformEvents::TransformScaleStartEvent&) { SetGesture(Gesture::Scale); }
  void OnMoveStart(const TransformEvents::TransformMoveStartEvent&) { SetGesture(Gesture::Move); }
  void OnLiftStart(const TransformEvents::TransformLiftStartEvent&) { SetGesture(Gesture::Lift); }
  void OnRotateStart(const TransformEvents::TransformRotateStartEvent&) { SetGesture(Gesture::Rotate); }
  void OnScaleFinish(const TransformEvents::TransformScaleFinishEvent&) { SetGesture(Gesture::None); }
  void OnMoveFinish(const TransformEvents::TransformMoveFinishEvent&) { SetGesture(Gesture::None); }
  void OnLiftFinish(const TransformEvents::TransformLiftFinishEvent&) { SetGesture(Gesture::None); }
  void OnRotateFinish(const TransformEvents::TransformRotateFinishEvent&) { SetGesture(Gesture::None); }
  void OnUndo(const BuildModeEvents::UndoProcessedEvent&) { Refresh(); }
  void OnRedo(const BuildModeEvents::RedoProcessedEvent&) { Refresh(); }

  void SetGesture(Gesture gesture);
  void UpdateVisibility();
  void SetFrameSize(Vec3 size);
  void UpdateFrameWidth();
  bool IsSeenFromAbove() const;
  bool IsOverLiftArrow(const TransformButton& handle, Vec2 middle, float radius) const;
  void PutWhereFree(TransformButton& handle, Vec3 corner);
  void UpdateFlipButtons(float angle);
  void UpdateIsTooBig(Vec3 corner, Vec3 oppositeCorner);

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  bool scaleGizmoEnabled_ = true, liftGizmoEnabled_ = true, globalRotateGizmoEnabled_ = true,
       movementGizmoEnabled_ = true;
  bool isRotateButtonInside_ = true, isObjectTooBig_ = false, isCameraMoved_ = false;
  Gesture gesture_ = Gesture::None;
  Vec3 boundingBox_{0};
  Vec3 frameSize_{1};  // towards which the frame grows
  PerLife<Tween> growth_;
};

// Builds it with its handles below `parent`, or at the top of the app scene.
GizmoController& AddGizmo(SceneObject* parent);

}  // namespace Mokura::Editor
