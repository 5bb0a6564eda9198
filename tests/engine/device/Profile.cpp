/*
 * Checks that MOKURA_DEVICE chooses the platform and that the device's id is kept in the home
 * folder.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "support/TemporaryHome.h"

namespace Engine {
namespace {

TEST(Device, IsADesktopUnlessToldOtherwise) {
  unsetenv("MOKURA_DEVICE");
  EXPECT_EQ(App().Service<Device>().platform, Platform::Desktop);
  EXPECT_EQ(App().Service<Device>().model, "desktop");
  EXPECT_GT(App().Service<Device>().memoryMegabytes, 100);
  setenv("MOKURA_DEVICE", "phone", 1);
  EXPECT_EQ(App().Service<Device>().platform, Platform::Android);
  // The environment belongs to the whole program, so the variable must not stay for later tests.
  unsetenv("MOKURA_DEVICE");
}

TEST(Device, KeepsItsIdForLife) {
  std::string first;
  {
    TemporaryHome home;
    first = App().Service<Device>().UniqueId();
    EXPECT_EQ(first.size(), 36u);
    // Each App() is a new app, so the same id can only come from what the first one stored.
    EXPECT_EQ(App().Service<Device>().UniqueId(), first);
  }
  TemporaryHome other;
  EXPECT_NE(App().Service<Device>().UniqueId(), first);
}

}  // namespace
}  // namespace Engine
