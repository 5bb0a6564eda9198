#pragma once
#include "core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/events/Signal.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Tells all who listen when the screen has another size or the device was turned. App scenes that need it
// hold one; several of them report a change once.
class DeviceChange final : public Component {
 public:
  inline static Signal<Vec2> OnResolutionChange;  // pixels
  inline static Signal<ScreenOrientation> OnOrientationChange;

  // For whoever turns the screen by force.
  static void OrientationChanged(ScreenOrientation orientation) { OnOrientationChange.Raise(orientation); }

  void OnComponentCreated() override;

 private:
  void Check();

  inline static Vec2 resolution{0};
  inline static ScreenOrientation orientation = ScreenOrientation::Portrait;
};

}  // namespace Mokura
