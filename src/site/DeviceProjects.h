#pragma once
#include <string>
#include <vector>

#include "backend/Locations.h"
#include "backend/records/RoomDB.h"
#include "engine/base/Bytes.h"

namespace Mokura::Site {

struct DeviceProject {
  RoomDB record;
  std::string file;
  bool isSample = true;
};

// The projects that are on this device, and the samples that came with the app. A sample that the user has
// changed is a project like any other, under the sample's id; one that was only looked at stays a sample.
class DeviceProjects {
 public:
  explicit DeviceProjects(Locations where) : where_(std::move(where)) {}

  std::vector<DeviceProject> OnDevice() const;
  std::vector<DeviceProject> Samples() const;
  Result<DeviceProject> Find(const std::string& id) const;
  static Result<Bytes> PictureOf(const DeviceProject& project);  // PNG or JPEG
  Result<void> Delete(const std::string& id) const;

 private:
  Result<DeviceProject> FindOnDevice(const std::string& id) const;

  Locations where_;
};

}  // namespace Mokura::Site
