#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/math/Color.h"

namespace Mokura {

// The colours that people choose from.
enum class AnnotationColor { LightBlue, Blue, Purple, Pink, Red, Orange };

inline constexpr std::array<std::array<int, 3>, 6> annotationColors{
    {{57, 162, 236}, {12, 58, 229}, {152, 57, 236}, {236, 57, 231}, {236, 57, 57}, {236, 165, 57}}};

// Magenta for a number that is none of them.
inline Color ParseAnnotationColor(AnnotationColor color) {
  if (size_t(color) >= annotationColors.size()) return {1, 0, 1};
  auto [r, g, b] = annotationColors[size_t(color)];
  return {float(r) / 255, float(g) / 255, float(b) / 255};
}

}  // namespace Mokura
