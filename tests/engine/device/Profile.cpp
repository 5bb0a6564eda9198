#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "support/TemporaryHome.h"

namespace Engine {
namespace {

TEST(Device, IsAPhoneUnlessToldOtherwise) {
  unsetenv("MOKURA_DEVICE");
  EXPECT_EQ(App().Service<Device>().platform, Platform::Android);
  EXPECT_EQ(App().Service<Device>().model, "phone");
  EXPECT_GT(App().Service<Device>().memoryMegabytes, 100);
  setenv("MOKURA_DEVICE", "desktop", 1);
  EXPECT_EQ(App().Service<Device>().platform, Platform::Desktop);
  unsetenv("MOKURA_DEVICE");
}

TEST(Device, KeepsItsIdForLife) {
  std::string first;
  {
    TemporaryHome home;
    first = App().Service<Device>().UniqueId();
    EXPECT_EQ(first.size(), 36u);
    EXPECT_EQ(App().Service<Device>().UniqueId(), first);
  }
  TemporaryHome other;
  EXPECT_NE(App().Service<Device>().UniqueId(), first);
}

}  // namespace
}  // namespace Engine
