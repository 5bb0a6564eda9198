#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// M deletes the projects that were copied to the device, all but the tutorial's.
class ClearCacheAsset final : public Component {
 public:
  static void Clear();
  void OnUpdate() override;
};

}  // namespace Mokura::DevTools
