#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Calls what a scene's builder wired when the user goes back by key: Escape, as a phone's back button. A
// popup that is open is answered first.
class BackKey final : public Component {
 public:
  CallbackList OnBack;

  void OnUpdate() override;
};

}  // namespace Mokura
