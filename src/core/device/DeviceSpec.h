#pragma once

namespace Mokura {

// How strong the device is. Preferences keep the level as "DeviceLevel"; who reads it takes 1 when it is
// missing.
namespace DeviceSpec {

enum class DeviceLevel { Low, Medium, High };

// Every device that runs the app today is rated high; the log has what it was rated on.
DeviceLevel CheckDeviceLevel();

}  // namespace DeviceSpec

}  // namespace Mokura
