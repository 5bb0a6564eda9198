/*
 * Computes colours from a position in metres, with no stored pictures and no state, so the same
 * place gives the same colour on each call. An integer hash feeds smooth noise, sums of noise make
 * grain and leaves, and the public functions blend or pick fixed colours by the results. Planks
 * builds on Wood; Rug, Garden and Landscape also take the size of the whole rectangle, because
 * their layout is fitted to it.
 */
#include "Paints.h"

#include <algorithm>
#include <cmath>

using namespace Engine;

namespace {

// Unsigned arithmetic wraps, so negative cells work too. The 24 bits kept fit a float exactly, and
// both 0 and 1 can come out.
float Random(int x, int y) {
  uint32_t value = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
  value = (value ^ value >> 13) * 1274126177u;
  return float((value ^ value >> 16) & 0xFFFFFF) / 0xFFFFFF;
}

// Soft hills and valleys from 0 to 1, about one unit wide.
float Noise(Vec2 at) {
  Vec2 cell = glm::floor(at), part = at - cell;
  // The slope becomes 0 at both ends of a cell, so neighbouring cells join without a crease; 0.25
  // becomes 0.156.
  part = part * part * (3.0f - 2.0f * part);
  int x = int(cell.x), y = int(cell.y);
  float low = Lerp(Random(x, y), Random(x + 1, y), part.x);
  return Lerp(low, Lerp(Random(x, y + 1), Random(x + 1, y + 1), part.x), part.y);
}
// The weights add up to 1, which keeps the sum from 0 to 1 like Noise itself.
float Clouds(Vec2 at) { return Noise(at) * 0.55f + Noise(at * 2.1f) * 0.3f + Noise(at * 4.3f) * 0.15f; }

Color Rgb(int rgb) { return {(rgb >> 16 & 255) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f}; }
Color Darker(Color color, float factor) { return {color.r * factor, color.g * factor, color.b * factor}; }
// A threshold with a ramp as wide as `softness`: 0.5 on the edge, 0 half a ramp below it and 1
// half a ramp above.
float Step(float edge, float value, float softness) { return Clamp01((value - edge) / softness + 0.5f); }

}  // namespace

Color Wood(Vec2 at) {
  float bend = Noise(at * Vec2(1.5f, 4)) * 0.04f;
  // Stretched far more across y than along x, so the grain runs along x. Planks relies on this.
  float grain = Clouds({at.x * 5, (at.y + bend) * 130});
  float rings = 0.5f + 0.5f * std::sin((at.y + bend * 2) * 95 + Noise(at * 3.0f) * 4);
  return Darker(Lerp(Rgb(0xBD8A57), Rgb(0xDCB07C), grain * 0.7f + rings * 0.3f), 0.93f + 0.07f * grain);
}

Color Planks(Vec2 at) {
  constexpr float width = 0.145f, length = 1.35f;
  int row = int(std::floor(at.x / width));
  // Each row is shifted by its own share of a plank, so that the ends of neighbouring rows do not
  // line up.
  float along = at.y + Random(row, 5) * length;
  int plank = int(std::floor(along / length));
  float tone = Random(row, plank);
  // The axes are swapped because planks run along y and grain along x. The tone also moves each
  // plank to another piece of the wood.
  Color wood = Wood(Vec2(along, at.x) + tone * 13.0f);
  wood = Lerp(wood, Rgb(0xA87245), 0.15f + 0.3f * tone);
  float across = at.x / width - float(row), end = along / length - float(plank);
  // Metres to the nearest edge of the plank: up to 1 mm is fully dark, from 5 mm on the wood has
  // its full colour.
  float gap = std::min(std::min(across, 1 - across) * width, std::min(end, 1 - end) * length);
  return Darker(wood, 0.62f + 0.38f * Step(0.003f, gap, 0.004f));
}

Color Rug(Vec2 at, Vec2 size) {
  Vec2 inside = glm::min(at, size - at);
  float border = std::min(inside.x, inside.y);
  float weave = 0.94f + 0.06f * Random(int(at.x * 260), int(at.y * 260));
  const Color cream = Rgb(0xEDE3D0), teal = Rgb(0x3C7377), rust = Rgb(0xC26D4C), sand = Rgb(0xD9BE93);
  if (border < 0.05f) return Darker(cream, weave);
  if (border < 0.075f) return Darker(teal, weave);
  // Diamonds in rows, each with another one inside.
  Vec2 cells = (at - size * 0.5f) / 0.26f + 0.5f, cell = glm::floor(cells);
  // The two distances from the cell's middle, added, give diamonds. At 0.5 they would touch the
  // cell's sides, so 0.46 leaves a gap of cream.
  Vec2 from = glm::abs(cells - cell - 0.5f);
  float diamond = from.x + from.y;
  int kind = std::abs(int(cell.x) + int(cell.y) * 2) % 3;
  Color color = cream;
  if (diamond < 0.46f) color = kind == 0 ? teal : kind == 1 ? rust : sand;
  if (diamond < 0.3f) color = cream;
  if (diamond < 0.17f) color = kind == 1 ? teal : rust;
  return Darker(color, weave);
}

Color Garden(Vec2 at, Vec2 size) {
  Vec2 part = at / size;
  Color sky = Lerp(Rgb(0xFFFBF0), Rgb(0xCFE6F7), Clamp01((part.y - 0.45f) * 2));
  float trees = 0.42f + 0.2f * Noise({part.x * 7, 1}) + 0.06f * Clouds(part * Vec2(30, 18));
  Color leaves = Lerp(Rgb(0x86A76B), Rgb(0xDCE5A8), Clouds(part * Vec2(26, 18)));
  Color lawn = Rgb(0xC9D79A);
  Color below = Lerp(lawn, leaves, Step(0.3f, part.y, 0.05f));
  return Lerp(below, sky, Step(trees, part.y, 0.05f));
}

Color Landscape(Vec2 at, Vec2 size) {
  Vec2 part = at / size;
  Color color = Lerp(Rgb(0xF6DDBB), Rgb(0xF1B58A), Clamp01(part.y * 1.4f - 0.4f));
  if (glm::distance(at, size * Vec2(0.64f, 0.66f)) < size.x * 0.13f) color = Rgb(0xD9603B);
  const Color hills[] = {Rgb(0xD99A78), Rgb(0x8FA79A), Rgb(0x4C7D80), Rgb(0x27505A)};
  for (int i = 0; i < 4; ++i) {
    // The base falls by 0.13 from hill to hill, and later hills paint over earlier ones, so the
    // order of the colours runs from far to near.
    float height =
        0.52f - i * 0.13f + 0.07f * std::sin(part.x * (4 + i) + i * 2.1f) + 0.03f * std::sin(part.x * 11 + i);
    if (part.y < height) color = hills[i];
  }
  float border = std::min({at.x, at.y, size.x - at.x, size.y - at.y});
  return border < 0.045f ? Rgb(0xF7F3EA) : color;
}
