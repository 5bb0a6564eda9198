#pragma once
#include <algorithm>
#include <random>

namespace Engine {

// For what needn't be repeatable or secret.
inline std::minstd_rand& RandomSource() {
  thread_local std::minstd_rand source(std::random_device{}());
  return source;
}

inline float RandomBetween(float from, float to) {
  return from + (to - from) * std::generate_canonical<float, 24>(RandomSource());
}

// From 0 to count - 1; 0 when there is nothing to choose from.
inline int RandomIndex(size_t count) {
  return std::uniform_int_distribution<int>(0, std::max(int(count), 1) - 1)(RandomSource());
}

}  // namespace Engine
