#include "core/project/ReadProjectFile.h"

#include "engine/storage/Files.h"

namespace Mokura {

Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path) {
  auto file = Files::Read(path);
  return file ? PmokLoader::Read(*file) : file.AsFailure();
}

std::string ExplainUnreadable(const std::string& failure) {
  return std::string(unreadableProject) + "\n" + failure;
}

}  // namespace Mokura
