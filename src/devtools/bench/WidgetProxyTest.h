#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// Shows how the styled message popup looks.
class WidgetProxyTest final : public Component {
 public:
  void OnFirstFrame() override;
};

}  // namespace Mokura::DevTools
