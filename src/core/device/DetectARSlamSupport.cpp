/*
 * Switches two opposite sets of scene objects by one test, whether the device has a gyroscope. The
 * check runs on the first frame if DetectOnStart is set; otherwise it waits for a call to
 * CheckSupport.
 */
#include "core/device/DetectARSlamSupport.h"

#include "core/state/GameStatic.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) {
    // Empty references are skipped, so a list may have gaps.
    if (object) object->SetActive(active);
  }
}

}  // namespace

bool DetectARSlamSupport::DetectDeviceSupport() const { return GetApp().Service<Device>().hasGyroscope; }

void DetectARSlamSupport::CheckSupport() {
  bool isSupported = DetectDeviceSupport();
  SetActive(objectActive, isSupported);
  SetActive(objectDeactive, !isSupported);
}

void DetectARSlamSupport::ExitGame() { GetApp().LoadScene(GameStatic::PreviousScene()); }

void DetectARSlamSupport::OnFirstFrame() {
  if (DetectOnStart) CheckSupport();
}

}  // namespace Mokura
