#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace Mokura::Viewer {

// Keeps a camera aimed at the newest child of an object.
class CameraFollow final : public Component {
 public:
  Ref<SceneObject> target;
  Vec3 offset{0, 2, -5};  // from the child to the camera

  size_t ChildCount() const { return target ? target->ChildCount() : 0; }

  void OnComponentEnabled() override;
  void OnUpdate() override;

 private:
  size_t currentIndex_ = 0;  // how many children there were when the camera last moved
  PerLife<Tween> move_;
};

// Turns the main camera about what it looks at while A or D is held.
class CameraRotate final : public Component {
 public:
  void OnUpdate() override;
};

}  // namespace Mokura::Viewer
