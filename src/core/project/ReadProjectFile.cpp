#include "core/project/ReadProjectFile.h"

#include "engine/storage/Files.h"

namespace Mokura {

Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path) {
  auto file = Files::Read(path);
  return file ? PmokLoader::Read(*file) : file.AsFailure();
}

}  // namespace Mokura
