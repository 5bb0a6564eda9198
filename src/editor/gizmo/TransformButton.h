#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "core/events/CreationTypes.h"
#include "engine/events/Reactive.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

enum class TransformMode { Move, Scale, Rotate, Flip };  // Move: lifts

// One handle of the gizmo. It keeps its size on the screen.
class TransformButton final : public Component {
 public:
  Axis gestureDirection = Axis::X, transformDirection = Axis::X;
  TransformMode transformMode = TransformMode::Rotate;
  // Its size is its distance from the camera, divided by this, or by less where a finger would miss it.
  float sizeModifier = 20;
  float touchRadius = 0.5f, touchHeight = 1;  // of what is drawn, in sizes
  Vec3 touchCenter{0};
  Wired<MeshRenderer> look{"look"};
  Wired<CapsuleCollider> touchArea{"touchArea"};
  bool facesCamera = true;                      // its look does
  MaterialPtr xMaterial, yMaterial, zMaterial;  // of those that show an axis
  Reactive<bool> Interactable{true}, Triggered{false};

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  // The axis about which it turns the selection, or the factors that scale or flip it.
  Vec3 TransformNormal() const { return transformNormal_; }
  Vec3 GestureNormal() const { return gestureNormal_; }
  void SetTransformDirection(Axis axis);
  void InitializePosition(Vec3 position);  // in the gizmo; ResetPosition leads back there
  void InitializeRotation(Vec3 degrees) { Owner().SetLocalEulerAngles(degrees); }
  void ResetPosition() { Owner().SetLocalPosition(initPosition_); }
  void ForceUpdateSize();
  float TargetSize() const;
  void SetColor(Color color);  // multiplies its own colours; with alpha 0 nothing is seen of it
  void SetOcclusionAlpha(float alpha);
  void SetMaterialTo(Axis axis);

  void OnComponentCreated() override;
  void OnLateUpdate() override;

 private:
  void OnCameraMoved(const CameraEvents::CameraMovedEvent& event) { isCameraMoving_ = event.IsMoved; }
  void SetNormal();

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  Vec3 initPosition_{0}, transformNormal_{0}, gestureNormal_{0};
  bool isCameraMoving_ = false;
};

}  // namespace Mokura::Editor
