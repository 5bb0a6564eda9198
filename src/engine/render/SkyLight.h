#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/render/Environment.h"

namespace Engine {

// The light from all around a scene, made ready for the surface shader.
struct SkyLight {
  static constexpr int CubeSize = 32;
  static constexpr int Levels = 5;

  // Light on a surface by its normal: spherical harmonics, linear colours. Without a picture only the first
  // three, which depend on the height, are not 0.
  std::array<Vec3, 9> harmonics{};

  // What surfaces mirror. Without a picture three colours say it all.
  bool hasPicture = false;
  Vec3 above{0}, around{0}, below{0};
  // With one: for each level, from sharp to soft, six faces in OpenGL's order. The bytes hold the
  // root of a quarter of the light.
  std::array<std::vector<uint8_t>, Levels> cube;

  static SkyLight From(const Sky& sky, const AmbientLight& ambient);
};

}  // namespace Engine
