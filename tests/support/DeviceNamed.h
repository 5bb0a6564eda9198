#pragma once
#include <cstdio>

#include "engine/device/DeviceProfile.h"

namespace Mokura {

// A device by its name, or by the size of its screen, such as 390x844: a desktop's
// where it is wider than high, since phones begin upright.
inline std::optional<Engine::DeviceProfile> DeviceNamed(const std::string& name) {
  int width = 0, height = 0;
  if (std::sscanf(name.c_str(), "%dx%d", &width, &height) != 2) return Engine::DeviceProfile::Named(name);
  bool isDesktop = width > height;
  return Engine::DeviceProfile{name, width, height, isDesktop ? 96.0f : 160.0f, 0, 0, isDesktop};
}

}  // namespace Mokura
