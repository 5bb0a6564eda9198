#pragma once
#include <string>

namespace Engine {

// What is left of a text when neither case counts, in whatever script, nor how its accents were typed. For
// comparing names, not for reading.
std::string FoldCase(const std::string& text);

}  // namespace Engine
