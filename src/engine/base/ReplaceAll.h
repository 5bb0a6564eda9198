#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Each `part` that stands in the text, from left to right. What was put in isn't looked at again.
inline std::string ReplaceAll(std::string_view text, std::string_view part, std::string_view with) {
  std::string replaced;
  for (size_t at; !part.empty() && (at = text.find(part)) != text.npos; text.remove_prefix(at + part.size())) {
    replaced.append(text.substr(0, at)).append(with);
  }
  return replaced.append(text);
}

}  // namespace Engine
