#pragma once
#include <string>

#include "engine/device/DeviceProfile.h"

namespace Engine {

struct HostOptions {
  std::string title = "Mokura";
  std::string id = "mokura";  // names the program to the desktop
  std::string shaderFolder;
  bool beginsWithPage = false;  // of the web: what shows it starts while the window opens
  bool remembersPages = true;   // their cookies, caches and workers, until the next start
  DeviceProfile profile = DeviceProfile::FromEnvironment();
};

}  // namespace Engine
