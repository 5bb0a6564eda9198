#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Of the letters A to Z; all others stay, so that UTF-8 does.
inline std::string LowerCase(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) {
    if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
  }
  return lower;
}

}  // namespace Engine
