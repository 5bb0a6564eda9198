#pragma once
#include <optional>

#include "core/Engine.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/math/Geometry.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "engine/ui/UIRect.h"

namespace Mokura::Editor {

// What a sheet leaves of the screen, from (0, 0) at the lower left to (1, 1).
Rect FreePartOfScreen(const UIRect& sheet);

// The camera where sheets move it to show something, and how it goes back. One for all sheets: the next one
// may open while it is still on its way. Pictures of the project are taken from where the user was.
class MovedView final : public Component {
 public:
  // Until the object stands in the middle of that part of the screen, unless it is seen there already. One to
  // be read must be large enough for that, and seen from its front.
  void Show(Camera& camera, const SceneObject& object, Rect part, bool isRead);
  void Return();  // unless the user has moved it since

  void OnComponentCreated() override;

 private:
  using Eye = SceneProjectDataManager::Eye;
  void MoveTo(const Eye& eye);
  bool IsThere() const;  // where it was moved, also on the way
  void PutCamera(const Eye& eye);
  void BeginPicture();
  void EndPicture();

  Ref<Camera> camera_;
  Eye before_, moved_;  // where the user had it, and where it was put since
  std::optional<Eye> beforePicture_;
  bool isAway_ = false;
};

}  // namespace Mokura::Editor
