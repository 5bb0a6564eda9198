#pragma once
#include <string>

#include "engine/device/DeviceProfile.h"

namespace Engine {

struct HostOptions {
  std::string title = "Mokura";
  std::string id = "mokura";  // names the program to the desktop
  std::string shaderFolder;
  DeviceProfile profile = DeviceProfile::FromEnvironment();
};

}  // namespace Engine
