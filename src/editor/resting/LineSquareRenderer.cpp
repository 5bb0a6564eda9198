/*
 * Rebuilds a line in each late update from the places of the faces' points, face by face, skipping
 * points that are not set.
 */
#include "editor/resting/LineSquareRenderer.h"

#include <cmath>

namespace Mokura::Editor {

float LineSquareRenderer::GetHeight() const {
  // The absolute value makes the order of the axes irrelevant: heights of 1 and 3 give 2 either
  // way.
  return std::abs(MiddleAxis->Position().y - YAxis->Position().y);
}

// After the points have moved.
void LineSquareRenderer::OnLateUpdate() {
  if (!lineRenderer) lineRenderer = GetComponent<LineRenderer>();
  if (!lineRenderer) return;
  lineRenderer->isInWorldSpace = true;
  lineRenderer->points.clear();
  for (const FaceData& face : faceData) {
    for (auto& point : face.facePoints) {
      if (point) lineRenderer->points.push_back(point->Position());
    }
  }
}

}  // namespace Mokura::Editor
