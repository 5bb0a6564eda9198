#pragma once
#include <memory>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "editor/gestures/GestureTargets.h"
#include "engine/input/GestureHost.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "ui/motion/CameraGlide.h"

namespace Mokura::Editor {

class CreationManager;
class TransformButton;
class TransformTool;

// The editor's touches: they work on the selection when they begin on its gizmo, and else on the camera. Taps
// and long presses go to the CreationManager.
class GesturesManager final : public Component {
 public:
  // What the tutorial allows.
  struct CameraSettingsOverrider {
    bool IsOverriding = false;
    Vec3 PosHit{0};  // the pivot then
    bool RotateAroundX = true, RotateAroundY = true, PanX = true, PanY = true;
    bool AllowFocusToAnchor = true;  // also while it doesn't override
  };

  bool ZoomCameraEnabled = true, RotateCameraEnabled = true, PanCameraEnabled = true;
  bool UseCameraBoundary = true;
  Vec3 cameraBoundaryMin{-60, 0.3f, -60}, cameraBoundaryMax{60, 60, 60};
  CameraSettingsOverrider CameraOverrider;
  Wired<Camera> cam{"cam"};
  uint32_t LandLayer = 0, ObjectLayer = 0;  // what the camera turns about
  bool transformGesture = true;             // two fingers may scale and turn the selection
  bool multipleSelecting = false;           // taps count for nothing

  std::shared_ptr<LongPressGesture> longPressGesture;
  std::shared_ptr<PanGesture> rotateGesture, panGesture;  // with one finger and with two
  std::shared_ptr<ScaleGesture> scaleGesture;
  std::shared_ptr<RotateGesture> twoFingersRotateGesture;
  std::shared_ptr<TapGesture> tapGesture;
  std::shared_ptr<OneTouchRotateGesture> oneTouchRotateGesture;

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  void SetSimultaneousAllGestures(bool allow);  // drags, pinches and twists
  void SetTwoFingerGestures(bool allowSimultaneousExecution);

  TransformButton* FindHandle(Vec2 point) const { return HitGizmo(point).handle; }

  Vec3 PosHit() const { return posHit_; }  // the point about which the camera turns
  void StartRotateCamera();
  void RotateCamera(Vec2 delta);  // in points, as the next one
  void PanCamera(Vec2 delta);
  void ScaleCamera(float metres);  // backwards

  void OnFirstFrame() override;
  void OnComponentEnabled() override { StartRoutine(IEAnnounceCamera()); }
  void OnUpdate() override;
  void OnComponentDisabled() override;

 private:
  template <class Gesture>
  void Add(std::shared_ptr<Gesture>& gesture, void (GesturesManager::*handler)());
  void LongPressGesture_Updated();
  void RotateGesture_Updated();
  void PanGesture_Updated();
  void ScaleGesture_Updated();
  void TwoFingerRotateGesture_Updated();
  void TapGesture_Updated();
  void OneTouchRotateGesture_Updated();

  void OnCreationStateChanged(const BuildModeEvents::CreationStateEvent& event);
  void OnCameraPlaced(const BuildModeEvents::SetCameraPositionAndTarget&) { glide_.Stop(); }

  // --- The selection
  struct GizmoHit {
    TransformButton* handle = nullptr;
    std::optional<Vec3> inFrame{};  // where the frame or the selection itself was hit
  };
  GizmoHit HitGizmo(Vec2 point) const;
  GizmoTouch TouchGizmo(Vec2 point);  // presses the handle there
  void ReleaseHandle();
  bool DoTouchGizmo(const GestureRecognizer& gesture);
  bool IsTransforming() const { return IsOfSelection(target_); }
  void StartTransformation(GestureTarget target);
  void AnnounceStart(GestureTarget target);
  // The one end of all: also when a gesture is broken off. A mistaken one changes nothing.
  void EndTransformation(bool wasMistaken = false);
  void StartDrag();
  void Drag(Vec2 delta);  // in points
  void MoveSelection(Vec2 finger);
  void TapHandle(TransformButton& handle);
  Plane DragPlane(Vec3 touched) const;
  Vec3 RotationPivot() const;
  std::optional<Vec2> FindRotationCenter(Vec2 finger);

  // --- The camera
  Camera& View() const;
  Vec3 FindPivot() const;
  float HeightOfCamera() const;
  bool IsMovingCamera() const;
  void TakeCamera();
  void AnnounceRest();

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;

  GestureTarget target_ = GestureTarget::Nothing;
  Ref<TransformButton> selectedTransformButton_;
  Vec3 startTouchPos_{0};  // where a finger last touched the gizmo
  PlaneDrag drag_;
  float pinch_ = 1;                // the factor that is still to be applied
  bool hasRotatedBefore_ = false;  // with nothing else in between
  bool hasTakenAlong_ = false;     // the finger that is down, by a long press

  CameraGlide glide_;
  Vec3 posHit_{0};
  bool isFocusToAnchorObject_ = false;  // the camera has already turned to the anchor
  PerLife<Tween> focus_;
};

}  // namespace Mokura::Editor
