/*
 * Joins a resource name to the resource folder, reading the environment at each call and not
 * checking that the file exists.
 */
#include "core/state/Resources.h"

#include <cstdlib>

namespace Mokura {

std::string Resources::Path(std::string_view name) {
  const char* folder = std::getenv("MOKURA_RESOURCES");
  return std::string(folder ? folder : MOKURA_RESOURCES) + "/" + std::string(name);
}

}  // namespace Mokura
