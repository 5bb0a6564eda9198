/*
 * Gathers what the app may ask about its device: strength from the running machine, platform and
 * model from a profile, and an identifier kept in a file. The strength is read once, at
 * construction; the identifier waits until somebody asks for it.
 */
#include "engine/device/Device.h"

#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Engine {
namespace {

// The first source counts in kilohertz: 2800000 gives 2800. Where it can't be read, the value
// stays 0 and the first "cpu MHz" line decides; `atoi` stops at the point, so "2400.000" gives
// 2400. Without either the result is 0.
int ReadProcessorMegahertz() {
  int kilohertz = 0;
  std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> kilohertz;
  if (kilohertz > 0) return kilohertz / 1000;
  std::ifstream processors("/proc/cpuinfo");
  for (std::string line; std::getline(processors, line);) {
    if (line.starts_with("cpu MHz")) return std::atoi(line.c_str() + line.find(':') + 1);
  }
  return 0;
}

}  // namespace

DeviceProfile DeviceProfile::FromEnvironment() {
  const char* name = std::getenv("MOKURA_DEVICE");
  if (!name) return Desktop();
  auto profile = Named(name);
  if (!profile) Logger::Warning("MOKURA_DEVICE is none of phone, tablet, desktop: " + std::string(name));
  return profile.value_or(Desktop());
}

// The bytes of memory are multiplied in 64 bits, since they soon exceed an int; the shift then
// makes megabytes of them. 2097152 pages of 4096 bytes give 8192.
Device::Device(App& app)
    : processorCount(int(std::thread::hardware_concurrency())),
      processorMegahertz(ReadProcessorMegahertz()),
      memoryMegabytes(int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20)),
      app_(app) {
  SetProfile(DeviceProfile::FromEnvironment());
}

void Device::SetProfile(const DeviceProfile& profile) {
  platform = profile.fillsWindow ? Platform::Desktop : Platform::Android;
  model = profile.name;
}

// Looks in memory, then in the file, and only then makes a new one. An unreadable or empty file
// counts as none. If writing fails, the new one still holds until the app ends, but the next start
// won't find it.
const std::string& Device::UniqueId() {
  if (!uniqueId_.empty()) return uniqueId_;
  std::string path = app_.Service<Storage>().Root() + "/device-id";
  uniqueId_ = Files::ReadText(path).ValueOr("");
  if (!uniqueId_.empty()) return uniqueId_;
  uniqueId_ = NewGuid();
  if (auto written = Files::Write(path, uniqueId_); !written) Logger::Error("device id: " + written.Error());
  return uniqueId_;
}

}  // namespace Engine
