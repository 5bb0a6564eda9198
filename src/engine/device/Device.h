#pragma once
#include <string>

#include "engine/device/DeviceProfile.h"

namespace Engine {

class App;

enum class Platform { Android, Ios, Desktop };

// What the app runs on: the device that the window stands for, with this machine's strength. An app service;
// tests change the fields.
class Device {
 public:
  explicit Device(App& app);

  // A desktop profile is a desktop; phones and tablets count as Android devices.
  void SetProfile(const DeviceProfile& profile);

  Platform platform = Platform::Android;
  std::string model;
  bool hasGyroscope = true;  // AR by motion tracking; on a desktop a simulated room stands in for it
  int processorCount = 1;
  int processorMegahertz = 0;  // 0: unknown
  int memoryMegabytes = 0;

  // Tells this installation from all others: made up at the first call, kept with the app's files.
  const std::string& UniqueId();

 private:
  App& app_;
  std::string uniqueId_;
};

}  // namespace Engine
