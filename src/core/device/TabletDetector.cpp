/*
 * Tells tablets by the screen diagonal: 1600 by 2560 pixels at 320 dpi is about 9.4 inches, over
 * the limit. Other platforms than Android never count.
 */
#include "core/device/TabletDetector.h"

#include "core/Engine.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"

namespace Mokura {

float TabletDetector::DeviceDiagonalSizeInInches2() {
  auto& screen = App::Current().Service<Screen>();
  return glm::length(screen.Size()) / screen.Dpi();
}

bool TabletDetector::TabletDevice() {
  return App::Current().Service<Device>().platform == Platform::Android &&
         DeviceDiagonalSizeInInches2() > 6.8f;
}

}  // namespace Mokura
