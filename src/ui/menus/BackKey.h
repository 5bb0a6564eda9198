#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Whether keys are for the app scene: no text field has them, and no popup waits for an answer.
bool AreKeysForScene(App& app);

// Calls what a scene's builder wired when the user goes back by key: Escape, as a phone's back button.
class BackKey final : public Component {
 public:
  CallbackList OnBack;

  void OnUpdate() override;
};

}  // namespace Mokura
