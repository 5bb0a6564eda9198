#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/math/Math.h"

namespace Engine {

// Red, green, blue and alpha from 0 to 1, as people name colours (sRGB).
struct Color {
  float r = 0, g = 0, b = 0, a = 1;

  bool operator==(const Color&) const = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  Vec4 AsVec4() const { return {r, g, b, a}; }

  static const Color White, Black, Clear, Red, Green, Blue, Grey;
};

bool Approximately(Color a, Color b, float tolerance = 1.0f / 255);
Color Lerp(Color a, Color b, float t);
Vec3 ToLinear(Color color);  // for light calculations

// "#RGB", "#RRGGBB", "#RRGGBBAA" or a plain colour name such as "red"; nothing for any other text.
std::optional<Color> ParseHtmlColor(std::string_view text);
std::string HtmlRgb(Color color);   // "RRGGBB", without "#"
std::string HtmlRgba(Color color);  // "RRGGBBAA"

struct Hsv {
  float h = 0, s = 0, v = 0;  // each 0 to 1
};
Hsv ToHsv(Color color);
Color FromHsv(Hsv hsv, float alpha = 1);

}  // namespace Engine
