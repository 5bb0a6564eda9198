#pragma once
#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace Engine {

// Whether one of the parts is somewhere in the text.
inline bool HasAny(std::string_view text, std::initializer_list<std::string_view> parts) {
  return std::any_of(parts.begin(), parts.end(), [&](auto part) { return text.find(part) != text.npos; });
}

}  // namespace Engine
