#pragma once
#include <string>

#include "Studio.h"

namespace Mokura {

// A picture for the scanner to find, to be printed or shown on a screen: a view in a mosaic of many small
// shapes, no two corners of which look alike.
struct Print {
  static constexpr int edge = 1024, viewWidth = 768, viewHeight = 634;  // pixels

  std::string title, line;
  int ground, accent;  // colours of the mosaic
  uint32_t pattern;    // another number, another mosaic
  Engine::Picture view;

  Engine::Picture Draw(const std::string& resources) const;
};

}  // namespace Mokura
