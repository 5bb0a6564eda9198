#include "engine/base/LocalTime.h"

#include <ctime>

namespace Engine {

std::string LocalTimeText(const char* format) {
  std::time_t now = std::time(nullptr);
  std::tm parts{};
  localtime_r(&now, &parts);
  char text[128];
  return {text, std::strftime(text, sizeof text, format, &parts)};
}

}  // namespace Engine
