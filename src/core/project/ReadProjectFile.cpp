/*
 * Reads a project from disk through PmokLoader::Read. When the disk fails, the log gets the
 * detailed message and the caller a short one with the same cause.
 */
#include "core/project/ReadProjectFile.h"

#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path) {
  auto file = Files::Read(path);
  if (file) return PmokLoader::Read(*file);
  Logger::Error(file.Error());
  return Failure{"The disk can\u2019t read it.", file.AsFailure().cause};
}

std::string ExplainUnreadable(const std::string& failure) {
  return "This project can't be opened. Its file is damaged.\n" + failure;
}

}  // namespace Mokura
