/*
 * Components that show, hide or destroy scene objects, or run an action, depending on the device:
 * its gyroscope, its size class or its platform. TabletBehaviour decides on creation, the others
 * on the first frame.
 */
#include "core/device/DeviceSwitches.h"

#include "core/device/TabletDetector.h"
#include "core/state/GameStatic.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) {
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

void TabletBehaviour::OnComponentCreated() {
  // Nothing happens when device and `deviceType` agree. An object marked Tablet on a phone
  // compares false with true, and so goes on to be destroyed or to run its action.
  if (TabletDetector::TabletDevice() == (deviceType == device::Tablet)) return;
  if (destroyThisSceneObject) {
    Destroy(Owner());
  } else {
    customActionFunctionActions.Invoke();
  }
}

void HideSpecificPlatform::OnFirstFrame() {
  Platform platform = GetApp().Service<Device>().platform;
  // Any platform other than Android and iOS falls under `editor`.
  bool hides = platform == Platform::Android ? android : platform == Platform::Ios ? ios : editor;
  if (hides) SetActive(objectDisable, false);
}

}  // namespace Mokura
