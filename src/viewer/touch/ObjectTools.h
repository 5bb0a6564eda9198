#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Viewer {

// Turns objects that were mirrored, so that their scale becomes positive.
class ConvertNegativeScale final : public Component {
 public:
  void OnFirstFrame() override;
};

// Those of this folder that objects of the library may carry.
void RegisterTouchComponents();

}  // namespace Mokura::Viewer
