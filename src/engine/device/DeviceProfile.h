#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/math/Geometry.h"

namespace Engine {

// The device that a desktop window stands for.
struct DeviceProfile {
  std::string name;
  int width, height;  // pixels of the device's screen; the window has its shape
  float dpi;
  int topInset, bottomInset;  // pixels of the notch and the system bar; the rest is the safe area
  bool fillsWindow;           // a desktop: the window may have any size

  static DeviceProfile Phone() { return {"phone", 1080, 2340, 440, 0, 0, false}; }
  static DeviceProfile Tablet() { return {"tablet", 2000, 1200, 224, 0, 0, false}; }
  static DeviceProfile Desktop() { return {"desktop", 1280, 800, 96, 0, 0, true}; }
  static DeviceProfile FromEnvironment();  // the one that MOKURA_DEVICE names; a desktop by default
  static std::optional<DeviceProfile> Named(std::string_view name) {
    for (auto& profile : {Phone(), Tablet(), Desktop()}) {
      if (profile.name == name) return profile;
    }
    return {};
  }

  Rect SafeArea(int screenWidth, int screenHeight) const {
    float scale = float(screenHeight) / float(height);
    float bottom = float(bottomInset) * scale;
    return {0, bottom, float(screenWidth), float(screenHeight) - bottom - float(topInset) * scale};
  }
};

}  // namespace Engine
