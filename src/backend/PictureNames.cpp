/*
 * Turns a project's name into a safe part of a file name and builds dated picture names from it;
 * an empty project name gives way to "Mokura".
 */
#include "backend/PictureNames.h"

#include <cstdint>
#include <string_view>

#include "backend/projects/CurrentProject.h"
#include "engine/base/LocalTime.h"

namespace Mokura {

std::string AsFileName(std::string name) {
  for (char& letter : name) {
    if (uint8_t(letter) < ' ' || std::string_view("/\\:*?\"<>|").find(letter) != std::string_view::npos) {
      letter = '_';
    }
  }
  constexpr size_t longest = 100;  // bytes
  // A three-byte letter at bytes 99 to 101 moves the end from 100 back to 99, so the letter is
  // dropped as a whole.
  size_t end = std::min(name.size(), longest);
  while (end < name.size() && end > 0 && (uint8_t(name[end]) & 0xC0) == 0x80) --end;  // whole letters
  return name.substr(0, end);
}

std::string NameForPicture(const std::string& extension) {
  std::string name = AsFileName(CurrentProject().Name);
  return (name.empty() ? "Mokura" : name) + LocalTimeText(" %Y-%m-%d %H.%M.%S") + extension;
}

}  // namespace Mokura
