/*
 * Writes to the CanvasScaler of the same object, adding one where none exists. CanvasTabletScaler
 * does so once, at creation, and leaves other devices alone. DeviceCanvasScaler waits for an app
 * scene to load, since its choice depends on that scene's name as well as on the screen.
 */
#include "ui/resting/CanvasTabletScaler.h"

#include <algorithm>

#include "core/device/TabletDetector.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Mokura {

void CanvasTabletScaler::OnComponentCreated() {
  if (!TabletDetector::TabletDevice()) return;
  auto& scaler = Owner().GetOrAddComponent<CanvasScaler>();
  scaler.referenceResolution = referenceResolution;
  if (setMatchWidthOrHeight) scaler.matchWidthOrHeight = 0.5f;
}

void DeviceCanvasScaler::OnComponentCreated() {
  GetApp().SceneLoaded.Subscribe(*this, [this](AppScene& scene, LoadMode) {
    sceneName_ = scene.Name();
    UpdateCanvas();
  });
}

void DeviceCanvasScaler::UpdateCanvas() {
  // Landscape is asked first, so a tablet on its side gets 0.5 and not 1. A scene listed in
  // landscapeScene gets 0.5 even while the screen is upright.
  Owner().GetOrAddComponent<CanvasScaler>().matchWidthOrHeight = IsLandscape()                    ? 0.5f
                                                                 : TabletDetector::TabletDevice() ? 1.0f
                                                                                                  : 0.0f;
}

bool DeviceCanvasScaler::IsLandscape() const {
  return !GetApp().Service<Screen>().IsPortrait() ||
         std::find(landscapeScene.begin(), landscapeScene.end(), sceneName_) != landscapeScene.end();
}

}  // namespace Mokura
