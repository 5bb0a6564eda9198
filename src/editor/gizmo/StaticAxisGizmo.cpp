/*
 * Draws three lines through the origin and numbers the metres along them. The first frame builds
 * the lines and a row of labels for each axis; every late update then places the labels for the
 * camera's current position, unless the container is hidden or there is no main camera.
 */
#include "editor/gizmo/StaticAxisGizmo.h"

#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura::Editor {

void StaticAxisGizmo::OnFirstFrame() {
  PositionNumberTemplate->Owner().SetActive(false);
  LineRenderer* lines[] = {xLineRenderer.Get(), yLineRenderer.Get(), zLineRenderer.Get()};
  AxisLabels* labels[] = {&PositionNumbersX, &PositionNumbersY, &PositionNumbersZ};
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 end(0);
    end[axis] = float(countText);
    lines[axis]->points = {-end, end};
    labels[axis]->Create(2 * countText + 1, *PositionNumberTemplate, *lines[axis], axis == 1);
  }
  container->SetActive(GetApp().Service<Preferences>().GetInt(preference) == 1);
}

void StaticAxisGizmo::OnLateUpdate() {
  Camera* camera = Camera::Main(GetApp());
  if (!container->IsActiveSelf() || !camera) return;
  AxisLabels* labels[] = {&PositionNumbersX, &PositionNumbersY, &PositionNumbersZ};
  for (int axis = 0; axis < 3; ++axis) {
    for (int number = -countText; number <= countText; ++number) {
      if (number == 0) continue;  // where the axes meet there is none
      Vec3 place(0);
      place[axis] = float(number);
      // With countText 8, number -8 takes label 0 and number 8 takes label 16; label 8 belongs to
      // the origin and is passed over.
      labels[axis]->Show(number + countText, number, place, camera->Owner().Position());
    }
  }
}

}  // namespace Mokura::Editor
