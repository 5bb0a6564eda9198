/*
 * Reads the build's settings record from the resources and lets the developer start override its
 * environment.
 */
#include "core/state/MokuraRuntimeSettings.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

std::shared_ptr<MokuraRuntimeSettings> MokuraRuntimeSettings::Load() {
  std::string path = Resources::Path("AppSettings.json");
  auto text = Files::ReadText(path);
  // A failed file read becomes a failed parse result, so one log line below serves both cases.
  auto read = text ? FromJson<MokuraRuntimeSettings>(*text) : text.AsFailure();
  if (read && isDevStart) read->Environment = EnvironmentType::DEV;
  if (read) return std::make_shared<MokuraRuntimeSettings>(*read);
  Logger::Error(path + ": " + read.Error());
  return nullptr;
}

}  // namespace Mokura
