/*
 * Paints a picture of seventy random discs and squares that depends on nothing but the number and
 * the size, so a test can ask for the same poster again and get the same pixels.
 */
#pragma once
#include <random>

#include "engine/images/Picture.h"

namespace Engine {

// A picture full of detail, another one for each number.
inline Picture MakePoster(int number, int width = 420, int height = 300) {
  std::mt19937 dice(number * 97 + 5);
  auto next = [&](int below) { return int(dice() % uint32_t(below)); };
  Picture poster(width, height, FromHsv({number * 0.17f, 0.25f, 0.95f}));
  for (int i = 0; i < 70; ++i) {
    // The first twenty shapes measure up to 97 pixels, the later ones up to 41, so small ones come
    // to lie over large ones.
    int x = next(width), y = next(height), size = 8 + next(i < 20 ? 90 : 34);
    bool isRound = next(2) == 0;
    Color color = FromHsv({next(100) / 100.0f, 0.3f + next(60) / 100.0f, 0.2f + next(75) / 100.0f});
    for (int dy = -size / 2; dy < size / 2; ++dy) {
      for (int dx = -size / 2; dx < size / 2; ++dx) {
        // A disc of size 40 keeps what is within 20 pixels of its middle, as 40 * 40 / 4 is 20
        // squared.
        if (isRound && dx * dx + dy * dy > size * size / 4) continue;
        if (x + dx < 0 || y + dy < 0 || x + dx >= width || y + dy >= height) continue;
        poster.Set(x + dx, y + dy, color);
      }
    }
  }
  return poster;
}

}  // namespace Engine
