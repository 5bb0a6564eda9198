/*
 * Draws three lines with whole-number labels from the selection's anchor during a move or lift.
 * The start events activate the container and the finish events deactivate it, and OnLateUpdate
 * works only while it is active. It reads the anchor and camera anew each frame, then hands every
 * label its number and place.
 */
#include "editor/gizmo/AxisGizmo.h"

#include "core/events/EventManager.h"
#include "editor/CreationManager.h"

namespace Mokura::Editor {

void AxisGizmo::Constructor(CreationManager& creationManager) { creationManager_ = creationManager; }

void AxisGizmo::OnFirstFrame() {
  PositionNumberTemplate->Owner().SetActive(false);
  PositionNumbersX.Create(countText, *PositionNumberTemplate, *xLineRenderer, false);
  PositionNumbersY.Create(countText, *PositionNumberTemplate, *yLineRenderer, true);
  PositionNumbersZ.Create(countText, *PositionNumberTemplate, *zLineRenderer, false);
  container->SetActive(false);
  Listen(*this, &AxisGizmo::OnMoveStart);
  Listen(*this, &AxisGizmo::OnLiftStart);
  Listen(*this, &AxisGizmo::OnMoveFinish);
  Listen(*this, &AxisGizmo::OnLiftFinish);
}

void AxisGizmo::Show() {
  if (creationManager_->AnchorObject()) container->SetActive(true);
}

void AxisGizmo::OnLateUpdate() {
  if (!container->IsActiveSelf()) return;
  SceneObject* anchor = creationManager_->AnchorObject();
  Camera* camera = creationManager_->GetCurrentCamera();
  // Once hidden here, the axes stay hidden until the next start event finds an anchor.
  if (!anchor || !camera) return container->SetActive(false);

  Vec3 position = anchor->Position(), cameraPosition = camera->Owner().Position();
  Owner().SetPosition(position);
  LineRenderer* lines[] = {xLineRenderer.Get(), yLineRenderer.Get(), zLineRenderer.Get()};
  AxisLabels* labels[] = {&PositionNumbersX, &PositionNumbersY, &PositionNumbersZ};
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 end = position;
    end[axis] += lineLength;
    lines[axis]->SetWidth(width);
    lines[axis]->points = {position, end};
    // At 2.4 the labels run from 3 to 7, at 2.6 from 4 to 8. Rounding keeps the first label at
    // least half a metre from the anchor.
    int nearest = int(RoundHalfToEven(position[axis]));
    for (size_t i = 0; i < labels[axis]->Count(); ++i) {
      int number = nearest + 1 + int(i);
      Vec3 place = position;
      place[axis] = float(number);
      labels[axis]->Show(i, number, place, cameraPosition);
    }
  }
}

}  // namespace Mokura::Editor
