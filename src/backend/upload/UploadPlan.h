#pragma once
#include <string>
#include <vector>

namespace Mokura {

// Which of the user's files are kept on the servers, and under which path there.
struct UploadItem {
  std::string storagePath, localPath;
  bool operator==(const UploadItem&) const = default;
};

// `files` are full paths below `root`. A file may be kept in several places, but each place keeps one file.
std::vector<UploadItem> PlanUploads(const std::string& root, const std::vector<std::string>& files);

}  // namespace Mokura
