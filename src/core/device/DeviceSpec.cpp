/*
 * Logs the device's memory and processor figures and returns a level. The figures do not enter
 * into it: score and level are constants.
 */
#include "core/device/DeviceSpec.h"

#include "core/Engine.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

DeviceSpec::DeviceLevel DeviceSpec::CheckDeviceLevel() {
  constexpr int score = 40;
  constexpr DeviceLevel level = DeviceLevel::High;
  App& app = App::Current();
  const Device& device = app.Service<Device>();
  auto log = [](const char* what, int number) { Logger::Info(what + std::to_string(number)); };
  log("memory : ", device.memoryMegabytes);
  log("proc speed : ", device.processorMegahertz);
  log("proc count : ", device.processorCount);
  log("score : ", score);
  log("device level : ", int(level));
  // Only the score is stored here; QualitySettingsManager stores the level under "DeviceLevel"
  // after it has applied it.
  app.Service<Preferences>().SetInt("SpecScore", score);
  return level;
}

}  // namespace Mokura
