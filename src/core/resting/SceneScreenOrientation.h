#pragma once
#include <optional>
#include <vector>

#include "core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/scene/Component.h"

namespace Mokura {

// How an app scene is held: in one direction, either way up, or, when empty, in any. It stays so until the
// next scene with such a component.
class SceneScreenOrientation : public Component {
 public:
  std::optional<ScreenOrientation> screenOrientation = ScreenOrientation::Portrait;

  void ChangeOrientation();                        // applies it
  std::vector<ScreenOrientation> Allowed() const;  // none: all
  void OnComponentCreated() override { ChangeOrientation(); }
};

// On a panel that must be seen in another direction. Gives the scene its own back when the panel is disabled.
class ScreenOrientationOverrider : public Component {
 public:
  std::optional<ScreenOrientation> targetOrientation;  // empty: as the scene allows
  float delay = 0;                                     // seconds

  void OnComponentEnabled() override;
  void OnFirstFrame() override;
  void OnComponentDisabled() override;

 private:
  void Apply();

  Ref<SceneScreenOrientation> controller_;
};

}  // namespace Mokura
