#pragma once
#include <string>

#include "engine/base/Result.h"

namespace Mokura {

// For the user: "The picture can't be saved. Is there room on the disk?" The failure's own words, which may
// name paths, go to the log. `otherwise`: where nothing better is known.
std::string ExplainUnwritten(const std::string& what, const Engine::Failure& failure,
                             const std::string& otherwise = "Is there room on the disk?");

}  // namespace Mokura
