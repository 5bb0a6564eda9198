#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIRect.h"

namespace Mokura::Editor {

// What a sheet leaves of the screen, from (0, 0) at the lower left to (1, 1).
Rect FreePartOfScreen(const UIRect& sheet);

// A camera that was turned to show something, and how it goes back.
class TurnedView {
 public:
  // Until the object stands in the middle of that part of the screen, unless it is seen there already.
  void TurnToShow(Camera& camera, const SceneObject& object, Rect part);
  void TurnBack();  // unless the user has turned it since

 private:
  Ref<Camera> camera_;  // null: it wasn't turned
  Quaternion before_ = Identity, after_ = Identity;
};

}  // namespace Mokura::Editor
