#pragma once
#include "core/Engine.h"
#include "core/events/CreationTypes.h"
#include "editor/gizmo/RadialFillPlaneController.h"
#include "editor/gizmo/TurnCounter.h"
#include "engine/math/Geometry.h"

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// The ring that fills as far as the selection has been turned. It goes through the point that the finger
// drags.
class RadialFillGizmo final : public Component {
 public:
  enum class InputType { ScreenPosition, WorldPosition };

  Wired<RadialFillPlaneController> RadialFillPlane{"RadialFillPlane"}, RadialFillPlaneBG{"RadialFillPlaneBG"};
  Color XAxisColor = Color::Red, YAxisColor = Color::Green, ZAxisColor = Color::Blue;
  float BGAlpha = 0.1f;

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  void Reset();
  void UpdateRotation(Vec3 inputPosition, InputType type);
  void SetRotation(Axis axis);

  void OnFirstFrame() override;

 private:
  Vec3 Center() const;  // about which the turn is measured

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  Plane targetPlane_;
  TurnCounter turn_;
};

}  // namespace Mokura::Editor
