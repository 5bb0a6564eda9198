#pragma once
#include <functional>
#include <string>
#include <vector>

#include "backend/Locations.h"
#include "core/project/PmokLoader.h"

namespace Mokura {

// What a project needs from the servers before it can be shown.
namespace ProjectDownloads {

struct Source {
  std::string address, path;  // where from, where to
  bool isOldBundle = false;   // its version is kept, see BundleVersions
};
struct Download {
  std::string objectId;         // the inventory id; empty for videos and thumbnails
  std::vector<Source> sources;  // tried in this order until one answers
};
struct Plan {
  std::vector<Download> objects;
  std::vector<Download> videos, thumbnails;
  int videoCount = 0;  // with those that are here already

  bool IsEmpty() const { return objects.empty() && videos.empty() && thumbnails.empty(); }
};

// `exists` tells whether a file is on this device. Items whose names can't be trusted are left out.
Plan Make(const PmokLoader::PMOKData& project, const Locations& where,
          const std::function<bool(const std::string& path)>& exists);

std::string ThumbnailOf(const std::string& video);  // the address of a video's picture, beside it

std::string DisplayName(const std::string& objectId);  // "11_furnitures_17_red-chair" -> "red chair"

}  // namespace ProjectDownloads

}  // namespace Mokura
