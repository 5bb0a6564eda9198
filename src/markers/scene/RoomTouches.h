#pragma once
#include "core/Engine.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// In the simulated room the same fingers look around and turn projects: those that begin on a project belong
// to it, to their end, and all others to the room. With a real camera this does nothing.
class RoomTouches final : public Component {
 public:
  Wired<Camera> camera{"camera"};
  Wired<SceneObject> targets{"targets"};  // above all projects

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnUpdate() override;

 private:
  bool IsOnProject(Vec2 point) const;
  void SetTurning(bool isAllowed);

  bool isLookingAround_ = false;
};

}  // namespace Mokura::Markers
