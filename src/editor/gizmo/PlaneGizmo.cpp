/*
 * Turns the grid to an axis and gives it that axis's colours.
 */
#include "editor/gizmo/PlaneGizmo.h"

namespace Mokura::Editor {

void PlaneGizmo::SetAxis(Axis axis) {
  // Rows follow the order of Axis, with the reverse axes last; those differ only in their angles.
  // Changed colours show at the next SetAxis.
  const struct {
    Vec3 angles;
    Vec4 shaderAxis;
    const Colors& colors;
  } rows[] = {{{0, 0, -90}, {0, 0, 1, 0}, XAxisColor}, {{0, 0, 0}, {0, 1, 0, 0}, YAxisColor},
              {{90, 0, 0}, {1, 0, 0, 0}, ZAxisColor},  {{0, 0, 90}, {0, 0, 1, 0}, XAxisColor},
              {{0, 0, 180}, {0, 1, 0, 0}, YAxisColor}, {{-90, 0, 0}, {1, 0, 0, 0}, ZAxisColor}};
  const auto& row = rows[int(axis)];
  Owner().SetEulerAngles(row.angles);
  Look().SetVector("_Axis", row.shaderAxis);
  SetColor(row.colors.lines);
  SetBaseColor(row.colors.between);
  CurrentAxis = axis;
}

}  // namespace Mokura::Editor
