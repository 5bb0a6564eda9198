#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/math/Math.h"

namespace Mokura::DevTools {

// The parts of "11_furnitures_01_chair", from 0 on; "" when there are fewer.
inline std::string NameSegment(const std::string& name, int index) {
  size_t start = 0;
  for (; index > 0; --index) {
    start = name.find('_', start);
    if (start == name.npos) return "";
    ++start;
  }
  return name.substr(start, name.find('_', start) - start);
}

// "(1, 0.5, 0)"
inline std::string TextOf(Vec3 value) {
  return "(" + NumberText(value.x) + ", " + NumberText(value.y) + ", " + NumberText(value.z) + ")";
}

}  // namespace Mokura::DevTools
