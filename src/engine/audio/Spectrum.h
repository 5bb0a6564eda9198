#pragma once
#include <span>

namespace Engine {

// The strength of each of `values.size()` bands in twice as many samples, seen through a Blackman window. A
// sine wave from -1 to 1 gives 1 in its band. Sizes are powers of two.
void ReadSpectrum(std::span<const float> samples, std::span<float> values);

}  // namespace Engine
