/*
 * Keeps the colour readable in CurrentColor besides setting it on the material.
 */
#include "editor/gizmo/RadialFillPlaneController.h"

namespace Mokura::Editor {

void RadialFillPlaneController::SetColor(Color color) {
  CurrentColor = color;
  Look().SetColor(color);
}

}  // namespace Mokura::Editor
