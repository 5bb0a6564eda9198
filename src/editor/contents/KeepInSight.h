#pragma once
#include <optional>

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

  // For pictures of the project, which are taken from where the user was.
  void BeginPicture();
  void EndPicture();

 private:
  struct Eye {
    Vec3 position{0};
    Quaternion rotation = Identity;
  };
  static Eye EyeOf(const Camera& camera);
  void MoveTo(const Eye& eye);
  bool IsThere() const;  // where it was moved, or on the way there

  Ref<Camera> camera_;
  Eye before_, after_;
  std::optional<Eye> beforePicture_;
  bool isAway_ = false;
  Tween move_;
};

}  // namespace Mokura::Editor
