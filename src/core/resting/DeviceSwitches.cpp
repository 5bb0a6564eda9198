/*
 * Fits scene objects to the device, by form factor as soon as the component is created, or by
 * platform at the first frame.
 */
#include "core/resting/DeviceSwitches.h"

#include "core/device/TabletDetector.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"

namespace Mokura {

void TabletBehaviour::OnComponentCreated() {
  // Equal truth values mean that the device is of the wanted kind: on a phone with Mobile both
  // sides are false, and the part stays.
  if (TabletDetector::TabletDevice() == (deviceType == device::Tablet)) return;
  if (destroyThisSceneObject) {
    Destroy(Owner());
  } else {
    customActionFunctionActions.Invoke();
  }
}

void HideSpecificPlatform::OnFirstFrame() {
  Platform platform = GetApp().Service<Device>().platform;
  bool hides = platform == Platform::Android ? android : platform == Platform::Ios ? ios : editor;
  if (!hides) return;
  for (const Ref<SceneObject>& object : objectDisable) {
    if (object) object->SetActive(false);
  }
}

}  // namespace Mokura
