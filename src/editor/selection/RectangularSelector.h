#pragma once
#include <set>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Camera.h"

namespace Mokura::Editor {

// The rectangle that a drag spans over the screen, and the objects in it. Owned by the CreationManager.
class RectangularSelector {
 public:
  std::set<std::string> RestrictedTags;  // objects with these are never taken

  void SetMainCamera(Camera* camera) { mainCamera_ = camera; }
  void SetDownInput(Vec2 input);  // pixels from the lower left corner, as all points here
  void SetExecutingInput(Vec2 input);
  std::vector<SceneObject*> SetUpInput(const SceneObject& objectHolder) const;  // the children inside
  void ResetRectSelection();
  bool IsShown() const { return size_ != Vec2(0); }
  Vec2 Minimum() const { return glm::min(origin_, origin_ + size_); }
  Vec2 Maximum() const { return glm::max(origin_, origin_ + size_); }

 private:
  Vec2 origin_{0}, size_{0};
  Ref<Camera> mainCamera_;
};

}  // namespace Mokura::Editor
