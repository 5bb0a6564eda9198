#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Lets everything fall to where its own lower side points.
class GravityDirection final : public Component {
 public:
  void OnUpdate() override { Pull(Owner().UpDirection()); }
  void OnComponentDisabled() override { Pull(Up); }

 private:
  void Pull(Vec3 up);
};

}  // namespace Mokura::Interactions
