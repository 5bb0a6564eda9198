#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace Mokura {

bool IsPopupShown(App& app);  // over the app scene, which then gets no keys
// Whether keys are for the app scene: no text field has them, and no popup is shown.
bool AreKeysForScene(App& app);

// For what lies over an app scene for a while, such as a sheet or a choice. While the subscription lives,
// going back by key calls `close` in place of leaving the scene. The layer that came last goes first.
Subscription CloseByBackKey(App& app, std::function<void()> close);
// Presses the layer's own way out. While that can't be pressed, the layer is passed over.
Subscription CloseByBackKey(App& app, Button& wayOut);

// On something that covers an app scene while it is active.
class ClosedByBackKey final : public Component {
 public:
  Wired<Button> wayOut{"wayOut"};  // its own, which the key presses

  void OnComponentEnabled() override { backKey_ = CloseByBackKey(GetApp(), *wayOut); }
  void OnComponentDisabled() override { backKey_->End(); }

 private:
  PerLife<Subscription> backKey_;
};

// Calls what a scene's builder wired when the user goes back by key: Escape, as a phone's back button.
class BackKey final : public Component {
 public:
  CallbackList OnBack;

  void OnUpdate() override;
};

}  // namespace Mokura
