/*
 * Measures a model's boundaries and fits the marker to them, in each frame or when UpdatePosition
 * is called.
 */
#include "editor/resting/BoundaryGizmo.h"

namespace Mokura::Editor {

void BoundaryGizmo::OnUpdate() {
  if (UpdateEveryFrame) UpdatePosition();
}

void BoundaryGizmo::UpdatePosition() {
  if (!targetModel) return;
  boundaryData = *MeshBoundaryFinder::CalculateBoundaries(targetModel.Get());
  // Each boundary point gives one coordinate of a corner. With left at 1 and right at 5, the size
  // is 4 and the centre 5 - 2 = 3.
  Vec3 last(boundaryData.right.x, boundaryData.top.y, boundaryData.back.z);
  colliderSize = last - Vec3(boundaryData.left.x, boundaryData.bottom.y, boundaryData.front.z);
  colliderMarker->Owner().SetPosition(last - colliderSize * 0.5f);
  colliderMarker->Owner().SetLocalScale(colliderSize);
  vertices = MeshBoundaryFinder::GetVertices(*targetModel);
}

}  // namespace Mokura::Editor
