#pragma once
#include <array>

#include "engine/images/Picture.h"

namespace Engine {

using MosaicColors = std::array<Color, 5>;

// A square of many small shapes, no two corners of which look alike: what stands in it is easy to recognise
// for a camera. Another seed, another mosaic.
Picture DrawMosaic(int edge, const MosaicColors& colors, uint32_t seed);

}  // namespace Engine
