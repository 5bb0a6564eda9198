/*
 * Compares the screen with the last size and orientation, which all instances share, and signals
 * what differs.
 */
#include "core/device/DeviceChange.h"

#include "engine/scene/App.h"

namespace Mokura {

void DeviceChange::OnComponentCreated() {
  auto& screen = GetApp().Service<Screen>();
  resolution = screen.Size();
  orientation = screen.Orientation();
  screen.Changed.Subscribe(*this, [this] { Check(); });
}

void DeviceChange::Check() {
  auto& screen = GetApp().Service<Screen>();
  // The shared value is updated before listeners run, so another instance's check finds no
  // difference.
  if (resolution != screen.Size()) OnResolutionChange.Raise(resolution = screen.Size());
  if (orientation != screen.Orientation()) OnOrientationChange.Raise(orientation = screen.Orientation());
}

}  // namespace Mokura
