#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIRect.h"

namespace Mokura::Editor {

// What a sheet leaves of the screen, from (0, 0) at the lower left to (1, 1).
Rect FreePartOfScreen(const UIRect& sheet);

// A camera that was moved to show something, and how it goes back.
class MovedView {
 public:
  // Until the object stands in the middle of that part of the screen, unless it is seen there already. One to
  // be read must be large enough for that, and seen from its front.
  void Show(Camera& camera, const SceneObject& object, Rect part, bool isRead);
  void Return();  // unless the user has moved it since

 private:
  struct Eye {
    Vec3 position{0};
    Quaternion rotation = Identity;
  };
  void Move(Camera& camera, const Eye& eye);

  Ref<Camera> camera_;  // null: it wasn't moved
  Eye before_, after_;
  Tween move_;
};

}  // namespace Mokura::Editor
