#pragma once
#include <string>

#include "backend/Locations.h"
#include "engine/data/Json.h"

namespace Mokura {

// Which versions of the library's bundles are on this device, and which are the latest, by inventory id.
class BundleVersions {
 public:
  explicit BundleVersions(const Locations& where);

  // A bundle without a known version counts as current.
  bool IsCurrent(const std::string& inventoryId) const;
  void MarkDownloaded(const std::string& inventoryId);  // in its latest version
  void Save() const;

 private:
  std::string path_;
  Json latest_, onDevice_;
  bool canSave_ = true;
};

}  // namespace Mokura
