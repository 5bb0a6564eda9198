/*
 * Keeps a drag as its start and a signed size, so it may run in any direction; Minimum and Maximum
 * sort the corners.
 */
#include "editor/selection/RectangularSelector.h"

namespace Mokura::Editor {

void RectangularSelector::SetDownInput(Vec2 input) {
  origin_ = input;
  size_ = Vec2(0);
}

void RectangularSelector::SetExecutingInput(Vec2 input) { size_ = input - origin_; }

void RectangularSelector::ResetRectSelection() { size_ = Vec2(0); }

std::vector<SceneObject*> RectangularSelector::SetUpInput(const SceneObject& objectHolder) const {
  std::vector<SceneObject*> inside;
  if (!mainCamera_) return inside;
  Vec2 minimum = Minimum();
  Rect area{minimum.x, minimum.y, Maximum().x - minimum.x, Maximum().y - minimum.y};
  for (SceneObject* child : objectHolder.Children()) {
    if (!child->IsActive() || child->Tag() == "hidden" || RestrictedTags.contains(child->Tag())) continue;
    // An object counts by the point of its position, not by its outline.
    Vec3 point = mainCamera_->WorldToScreen(child->Position());
    // Points behind the camera can also project into the rectangle.
    bool isInFront = point.z > 0;
    if (isInFront && area.Contains(Vec2(point))) inside.push_back(child);
  }
  return inside;
}

}  // namespace Mokura::Editor
