#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Turns a mark that says "loading".
class Spinner final : public Component {
 public:
  float speed = 6;  // degrees a frame
  bool reverse = false;

  void OnUpdate() override { Owner().Rotate({0, 0, reverse ? -speed : speed}); }
};

// A ring with a bright part that goes round.
SceneObject& AddSpinner(SceneObject& parent, float size = 36);

}  // namespace Mokura
