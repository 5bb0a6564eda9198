#pragma once
#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "engine/events/Reactive.h"
#include "engine/math/Color.h"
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
  float sizeModifier = 20;  // its size is its distance from the camera, divided by this
  Reactive<bool> Interactable{true}, Triggered{false};

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  Vec3 TransformNormal() const { return transformNormal_; }
  Vec3 GestureNormal() const { return gestureNormal_; }
  void SetTransformDirection(Axis axis);
  void InitializePosition(Vec3 position);
  void InitializeRotation(Vec3 degrees);
  void ResetPosition();
  void ForceUpdateSize();
  void SetColor(Color color);
  void SetOcclusionAlpha(float alpha);

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  Vec3 transformNormal_{0}, gestureNormal_{0};
};

}  // namespace Mokura::Editor
