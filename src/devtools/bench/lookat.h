#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// Turns to the camera about the upright axis.
class lookat final : public Component {
 public:
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
