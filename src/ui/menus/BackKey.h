#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Whether keys are for the app scene: no text field has them, and no popup waits for an answer.
bool AreKeysForScene(App& app);

// For what lies over an app scene for a while, such as a sheet or a choice. While the subscription lives,
// going back by key calls `close` in place of leaving the scene. The layer that came last goes first.
Subscription CloseByBackKey(App& app, std::function<void()> close);

// Calls what a scene's builder wired when the user goes back by key: Escape, as a phone's back button.
class BackKey final : public Component {
 public:
  CallbackList OnBack;

  void OnUpdate() override;
};

}  // namespace Mokura
