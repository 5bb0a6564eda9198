#include "core/project/ReadProjectFile.h"

#include "engine/storage/Files.h"

namespace Mokura {

Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path) {
  auto file = Files::Read(path);
  return file ? PmokLoader::Read(*file) : file.AsFailure();
}

std::string ExplainUnreadable(const std::string& failure) {
  return "This project can't be opened. Its file is damaged.\n" + failure;
}

}  // namespace Mokura
