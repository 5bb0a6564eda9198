/*
 * Writes a moment as local time; text that doesn't fit the 128 bytes with its terminator comes out
 * empty.
 */
#include "engine/base/LocalTime.h"

namespace Engine {

std::string LocalTimeText(std::time_t moment, const char* format) {
  std::tm parts{};
  localtime_r(&moment, &parts);
  char text[128];
  return {text, std::strftime(text, sizeof text, format, &parts)};
}

std::string LocalTimeText(const char* format) { return LocalTimeText(std::time(nullptr), format); }

}  // namespace Engine
