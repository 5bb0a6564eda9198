#pragma once
#include "core/Engine.h"
#include "editor/gizmo/AxisLabels.h"

namespace Mokura::Editor {

// The world's axes with their metres, for users who want them. The choice is kept under `preference`; whoever
// calls Show and Hide stores it there.
class StaticAxisGizmo final : public Component {
 public:
  static constexpr const char* preference = "ShowStaticAxis";

  Wired<LineRenderer> xLineRenderer{"xLineRenderer"}, yLineRenderer{"yLineRenderer"},
      zLineRenderer{"zLineRenderer"};
  Wired<TextRenderer> PositionNumberTemplate{"PositionNumberTemplate"};
  Wired<SceneObject> container{"container"};
  AxisLabels PositionNumbersX, PositionNumbersY, PositionNumbersZ;
  int countText = 8;  // metres on each side of the origin

  void Show() { container->SetActive(true); }
  void Hide() { container->SetActive(false); }

  void OnFirstFrame() override;
  void OnLateUpdate() override;
};

}  // namespace Mokura::Editor
