/*
 * Draws a marker in three layers: a mosaic over the whole square, a pale card in the middle, and
 * the project's picture on the card. Pattern and main colours follow from a number computed from
 * the project's id, so the same id gives the same surroundings for any picture.
 */
#include "site/MarkerPicture.h"

#include <algorithm>

#include "engine/images/Mosaic.h"

namespace Mokura::Site {

namespace {

// The card leaves (1024 - 800) / 2 = 112 pixels of mosaic on each side, and the picture leaves 16
// pixels of card.
constexpr int edge = 1024, card = 800, view = 768;  // pixels
const Color white{0.98f, 0.96f, 0.93f};

uint32_t NumberOf(const std::string& text) {  // the same on each computer
  uint32_t number = 2166136261u;
  // The cast matters: where char is signed, bytes above 127 would otherwise give another number.
  // The product wraps around at 32 bits.
  for (char letter : text) number = (number ^ uint8_t(letter)) * 16777619u;
  return number;
}

// The picture must not be larger than the one below it, or the offsets become negative. Each pixel
// has four values.
void Paste(const Picture& from, Picture& onto) {  // in its middle
  int left = (onto.width - from.width) / 2, bottom = (onto.height - from.height) / 2;
  for (int y = 0; y < from.height; ++y) {
    std::copy_n(from.Row(y), from.width * 4, onto.Row(bottom + y) + left * 4);
  }
}

}  // namespace

Picture MakeMarkerPicture(const Picture& thumbnail, const std::string& projectId) {
  uint32_t number = NumberOf(projectId);
  float hue = float(number % 360) / 360;
  // The accent lies opposite on the colour wheel and stays below 1: a hue of 0.25 gives 0.75, and
  // 0.75 gives 0.25.
  Color ground = FromHsv({hue, 0.5f, 0.8f}),
        accent = FromHsv({hue < 0.5f ? hue + 0.5f : hue - 0.5f, 0.7f, 0.75f});
  Picture marker =
      DrawMosaic(edge, {ground, accent, white, {0.12f, 0.2f, 0.31f}, {0.97f, 0.78f, 0.4f}}, number);
  Paste(Picture(card, card, white), marker);
  int side = std::min(thumbnail.width, thumbnail.height);
  Picture middle =
      Cropped(thumbnail, (thumbnail.width - side) / 2, (thumbnail.height - side) / 2, side, side);
  Paste(Resized(middle, view, view), marker);
  return marker;
}

}  // namespace Mokura::Site
