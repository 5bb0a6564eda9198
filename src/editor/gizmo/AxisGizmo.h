/*
 * Declares the axis display: transform events switch its container on and off, and the late update
 * places lines and labels while it is on.
 */
#pragma once
#include <array>

#include "core/Engine.h"
#include "core/events/TransformEvents.h"
#include "editor/gizmo/AxisLabels.h"

namespace Mokura::Editor {

class CreationManager;

// Three short axes at the anchor while it is moved or lifted, with the next whole metres.
class AxisGizmo final : public Component {
 public:
  Wired<LineRenderer> xLineRenderer{"xLineRenderer"}, yLineRenderer{"yLineRenderer"},
      zLineRenderer{"zLineRenderer"};
  Wired<TextRenderer> PositionNumberTemplate{"PositionNumberTemplate"};
  // Its active flag is the only record of whether the axes are shown.
  Wired<SceneObject> container{"container"};
  AxisLabels PositionNumbersX, PositionNumbersY, PositionNumbersZ;
  int countText = 5;  // for each axis
  // Through rounding, the last label can stand countText + 0.5 from the anchor, here 5.5, so a
  // larger count needs a longer line.
  float width = 0.3f, lineLength = 6;

  void Constructor(CreationManager& creationManager);

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  void OnMoveStart(const TransformEvents::TransformMoveStartEvent&) { Show(); }
  void OnLiftStart(const TransformEvents::TransformLiftStartEvent&) { Show(); }
  void OnMoveFinish(const TransformEvents::TransformMoveFinishEvent&) { container->SetActive(false); }
  void OnLiftFinish(const TransformEvents::TransformLiftFinishEvent&) { container->SetActive(false); }
  void Show();

  Ref<CreationManager> creationManager_;
};

}  // namespace Mokura::Editor
