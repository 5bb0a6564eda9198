#pragma once
#include "core/Engine.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// Shows one of two things.
class SwapToggle final : public UIComponent {
 public:
  Wired<SceneObject> OnObject{"OnObject"}, OffObject{"OffObject"};
  void OnComponentCreated() override;
};

}  // namespace Mokura
