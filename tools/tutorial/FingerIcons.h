#pragma once
#include <string>
#include <vector>

#include "engine/images/Picture.h"

namespace Mokura {

// What fingers do, as white drawings: dots where they touch, arrows where they go.
struct FingerIcon {
  std::string file;
  Engine::Picture picture;
};
std::vector<FingerIcon> DrawFingerIcons();

}  // namespace Mokura
