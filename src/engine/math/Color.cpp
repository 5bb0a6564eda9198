/*
 * Converts colors between floating-point channels, HTML notation, linear light and hue, saturation
 * and value. Channels normally run from 0 to 1, and so does the hue, where 1 is a full turn.
 * Parsing reports bad text as an empty result, while writing clamps channels that are out of
 * range.
 */
#include "engine/math/Color.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdint>
#include <cstdio>

#include "engine/base/LowerCase.h"

namespace Engine {

const Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0},
    Color::Red{1, 0, 0, 1}, Color::Green{0, 1, 0, 1}, Color::Blue{0, 0, 1, 1},
    Color::Grey{0.5f, 0.5f, 0.5f, 1};

bool Approximately(Color a, Color b, float tolerance) {
  return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance &&
         std::abs(a.b - b.b) <= tolerance && std::abs(a.a - b.a) <= tolerance;
}

Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// Undoes the sRGB curve, which is a straight line near black and a power above: 0.5 becomes about
// 0.214. Alpha is left out, as it isn't encoded that way.
Vec3 ToLinear(Color color) {
  auto linear = [](float value) {
    return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
  };
  return {linear(color.r), linear(color.g), linear(color.b)};
}

std::optional<Color> ParseHtmlColor(std::string_view text) {
  static constexpr std::array<std::pair<std::string_view, uint32_t>, 21> names = {{
      {"red", 0xff0000},       {"cyan", 0x00ffff},   {"blue", 0x0000ff},   {"darkblue", 0x0000a0},
      {"lightblue", 0xadd8e6}, {"purple", 0x800080}, {"yellow", 0xffff00}, {"lime", 0x00ff00},
      {"fuchsia", 0xff00ff},   {"white", 0xffffff},  {"silver", 0xc0c0c0}, {"grey", 0x808080},
      {"gray", 0x808080},      {"black", 0x000000},  {"orange", 0xffa500}, {"brown", 0xa52a2a},
      {"maroon", 0x800000},    {"green", 0x008000},  {"olive", 0x808000},  {"navy", 0x000080},
      {"teal", 0x008080},
  }};
  auto fromRgb = [](uint32_t rgb) {
    // Takes the bytes from the top: 0xffa500 gives 1, 165 / 255 and 0. The result is opaque.
    return Color{(rgb >> 16 & 255) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f, 1};
  };
  if (!text.starts_with('#')) {
    std::string lower = LowerCase(text);
    for (auto& [name, rgb] : names) {
      if (name == lower) return fromRgb(rgb);
    }
    return std::nullopt;
  }
  text.remove_prefix(1);
  // Has to come before `std::stoul`, which would throw on other text and accept a sign or "0x".
  if (text.find_first_not_of("0123456789abcdefABCDEF") != text.npos) return std::nullopt;
  std::string digits(text);
  if (digits.size() == 3 || digits.size() == 4) {
    std::string doubled;
    // Short forms repeat each digit: "f80" becomes "ff8800".
    for (char digit : digits) doubled.append(2, digit);
    digits = doubled;
  }
  // Also rejects a lone "#", which has passed the check of the digits.
  if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
  Color color = fromRgb(std::stoul(digits.substr(0, 6), nullptr, 16));
  // For "#ff000080" alpha is 128 / 255, about 0.5.
  if (digits.size() == 8) color.a = std::stoul(digits.substr(6), nullptr, 16) / 255.0f;
  return color;
}

namespace {
// Clamping keeps each channel to two hex digits. 0.5 gives 127.5, which is rounded to 128, or
// "80".
int ToByte(float value) { return static_cast<int>(std::lround(Clamp01(value) * 255)); }
}  // namespace

std::string HtmlRgb(Color color) { return HtmlRgba(color).substr(0, 6); }

std::string HtmlRgba(Color color) {
  // Eight digits and the closing zero.
  char text[9];
  std::snprintf(text, sizeof text, "%02X%02X%02X%02X", ToByte(color.r), ToByte(color.g), ToByte(color.b),
                ToByte(color.a));
  return text;
}

Hsv ToHsv(Color color) {
  float high = std::max({color.r, color.g, color.b});
  float range = high - std::min({color.r, color.g, color.b});
  // Greys have no hue, and black has no saturation either; going on would divide by zero.
  if (range == 0) return {0, 0, high};
  // Counts in sixths of the circle from the strongest channel: red at 0, green at 2, blue at 4.
  // For (1, 0, 0.5) this is -0.5, which becomes 5.5 and then a hue of about 0.917.
  float hue = high == color.r   ? (color.g - color.b) / range
              : high == color.g ? 2 + (color.b - color.r) / range
                                : 4 + (color.r - color.g) / range;
  return {(hue < 0 ? hue + 6 : hue) / 6, range / high, high};
}

Color FromHsv(Hsv hsv, float alpha) {
  // One formula serves the three channels, each shifted along the circle; the clamped part says
  // how much saturation takes away. For pure red, h = 0 and s = v = 1: offset 5 gives k = 5 and
  // min(5, -1), clamped to 0, so red stays 1. Offsets 3 and 1 both give 1, so green and blue are
  // 0.
  auto channel = [&](float offset) {
    float k = std::fmod(offset + hsv.h * 6, 6.0f);
    return hsv.v - hsv.v * hsv.s * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
  };
  return {channel(5), channel(3), channel(1), alpha};
}

}  // namespace Engine
