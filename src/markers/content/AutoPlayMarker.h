#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// Lets an object of one of the oldest projects play while its marker is in view.
class AutoPlayMarker final : public Component {
 public:
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

}  // namespace Mokura::Markers
