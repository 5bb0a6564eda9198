#pragma once
#include <fstream>
#include <string>
#include <vector>

#include "app/AppDriver.h"
#include "support/DeviceNamed.h"

namespace Mokura {

// Takes pictures of the app's screens on one kind of device.
class AppGallery : public AppDriver {
 public:
  AppGallery(const std::string& folder, const DeviceProfile& profile)
      : AppDriver(profile), prefix_(folder + "/" + profile.name + "-") {}

  void Take(const std::string& name) {  // as "<folder>/<device>-<name>.png"
    app.Step(0.02f);
    Bytes file = EncodePng(app.Service<Graphics>().ReadScreen());
    std::ofstream picture(prefix_ + name + ".png", std::ios::binary);
    picture.write(reinterpret_cast<const char*>(file.data()), long(file.size()));
    if (!picture.flush()) std::fprintf(stderr, "%s%s.png can't be written\n", prefix_.c_str(), name.c_str());
  }

 private:
  std::string prefix_;
};

// The body of main() of a program PROGRAM FOLDER [phone|tablet|desktop ...]. Without a device it takes all.
template <class Gallery>
int TakeOnDevices(int count, char** arguments) {
  std::vector<std::string> names(arguments + std::min(count, 2), arguments + count);
  if (names.empty()) names = {"phone", "tablet", "desktop"};
  for (const std::string& name : names) {
    auto profile = DeviceNamed(name);
    if (count < 2 || !profile) {
      std::fprintf(stderr, "usage: %s FOLDER [phone|tablet|desktop ...]\n", arguments[0]);
      return 2;
    }
    Gallery(arguments[1], *profile).TakeAll();
  }
  return 0;
}

}  // namespace Mokura
