#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// Shows in the log how properties work, on a sample player.
class Game final : public Component {
 public:
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
