/*
 * Turns a sky and the ambient light into what a surface shader needs: nine harmonics for matt
 * light, and either three colours or a cube in five levels for reflections. SkyLight::From looks
 * at the light once in the direction of each texel of a small cube, storing it for the mirror and
 * adding it to the harmonics in the same pass. With a picture, the cube then goes through
 * MakeLevels, where each level is softened from the one before and packed into bytes. Colours are
 * made linear before any mixing or summing.
 */
#include "engine/render/SkyLight.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

using Face = std::vector<Vec3>;
using Cube = std::array<Face, 6>;

// The point on a cube of half-width 1 that a place on a face stands for, so its length runs from 1
// to about 1.73; ForEachTexel brings it to length 1. Look undoes this mapping, so a change to one
// face has to be made in both.
Vec3 DirectionOf(int face, float u, float v) {  // u, v: -1 to 1
  switch (face) {
    case 0:
      return {1, -v, -u};
    case 1:
      return {-1, -v, u};
    case 2:
      return {u, 1, v};
    case 3:
      return {u, -1, -v};
    case 4:
      return {u, -v, 1};
    default:
      return {-u, -v, -1};
  }
}

template <class Visit>
void ForEachTexel(int size, Visit visit) {
  for (int face = 0; face < 6; ++face) {
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) {
        Vec2 place((x + 0.5f) * 2 / size - 1, (y + 0.5f) * 2 / size - 1);
        float length2 = 1 + glm::dot(place, place);
        // A texel's area on the cube is 4 / size², and it shrinks by the cube of its distance from
        // the centre, as it is both farther away and seen at a slant. Near a corner, where length2
        // is close to 3, a texel counts about a fifth of one in the middle. Over all six faces the
        // angles add up to about 4 pi.
        float solidAngle = 4 / (float(size * size) * length2 * std::sqrt(length2));
        visit(face, y * size + x, DirectionOf(face, place.x, place.y) / std::sqrt(length2), solidAngle);
      }
    }
  }
}

// Finds the face by the largest component and divides by it, so the direction may have any length
// but 0. Softened relies on this, as its sample directions aren't of length 1.
Vec3 Look(const Cube& cube, int size, Vec3 direction) {
  Vec3 reach = glm::abs(direction);
  int face;
  float u, v;
  if (reach.x >= reach.y && reach.x >= reach.z) {
    face = direction.x > 0 ? 0 : 1;
    u = (direction.x > 0 ? -direction.z : direction.z) / reach.x;
    v = -direction.y / reach.x;
  } else if (reach.y >= reach.z) {
    face = direction.y > 0 ? 2 : 3;
    u = direction.x / reach.y;
    v = (direction.y > 0 ? direction.z : -direction.z) / reach.y;
  } else {
    face = direction.z > 0 ? 4 : 5;
    u = (direction.z > 0 ? direction.x : -direction.x) / reach.z;
    v = -direction.y / reach.z;
  }
  // A value of 1 gives size itself, one past the last texel, so it is clamped: with size 32, 32
  // becomes 31.
  auto texel = [size](float value) { return std::clamp(int((value * 0.5f + 0.5f) * size), 0, size - 1); };
  return cube[face][texel(v) * size + texel(u)];
}

// The colour rises fast above the horizon: at a height of 0.25 it is already half way to the top.
// Downwards it is wholly the ground's from a third on.
Vec3 Blend(Vec3 above, Vec3 around, Vec3 below, float height) {
  return height > 0 ? glm::mix(around, above, std::sqrt(height))
                    : glm::mix(around, below, std::min(-height * 3, 1.0f));
}

Vec3 PictureLight(const Picture& picture, float rotation, Vec3 direction) {
  // Straight along +z is the middle of the picture, and the rotation is in degrees. Taking off the
  // floor wraps what runs over an edge: -0.25 becomes 0.75.
  float across = std::atan2(direction.x, direction.z) / (2 * Pi) + 0.5f - rotation / 360;
  // Row 0 is straight down. The clamp keeps a direction rounded to slightly over 1 from giving
  // NaN.
  float up = std::asin(std::clamp(direction.y, -1.0f, 1.0f)) / Pi + 0.5f;
  int x = int((across - std::floor(across)) * picture.width) % picture.width;
  int y = std::clamp(int(up * picture.height), 0, picture.height - 1);
  return ToLinear(picture.At(x, y));
}

// A softer picture: each texel takes the mean of a cone of the level before.
Cube Softened(const Cube& before, int sizeBefore, float coneSine) {
  int size = sizeBefore / 2;
  Cube soft;
  for (Face& face : soft) face.resize(size * size);
  ForEachTexel(size, [&](int face, int texel, Vec3 direction, float) {
    // Near the vertical the cross product with Up would shrink to nothing and couldn't be
    // normalized, so another axis takes over there.
    Vec3 right = glm::normalize(glm::cross(std::abs(direction.y) < 0.9f ? Up : Right, direction));
    Vec3 up = glm::cross(direction, right);
    Vec3 sum = Look(before, sizeBefore, direction);
    constexpr int samples = 16;
    for (int i = 0; i < samples; ++i) {
      // The root spreads the samples evenly over the disc; without it they would crowd in the
      // middle. The radius goes from 0.18 to 0.98 of coneSine.
      float radius = coneSine * std::sqrt((i + 0.5f) / samples), angle = i * 2.39996f;  // a sunflower
      Vec3 aside = right * std::cos(angle) + up * std::sin(angle);
      sum += Look(before, sizeBefore, direction + aside * radius);
    }
    soft[face][texel] = sum / float(samples + 1);
  });
  return soft;
}

std::vector<uint8_t> Pack(const Cube& cube) {
  std::vector<uint8_t> packed;
  for (const Face& face : cube) {
    for (Vec3 light : face) {
      // The root leaves more of the 256 steps to dark light. Light of 1 becomes 128, and 4 or more
      // becomes 255.
      for (int i = 0; i < 3; ++i)
        packed.push_back(std::lround(255 * std::sqrt(std::clamp(light[i] / 4, 0.0f, 1.0f))));
      packed.push_back(255);
    }
  }
  return packed;
}

std::array<std::vector<uint8_t>, SkyLight::Levels> MakeLevels(Cube cube) {
  const float cones[SkyLight::Levels] = {0, 0.12f, 0.3f, 0.55f, 0.9f};
  std::array<std::vector<uint8_t>, SkyLight::Levels> levels;
  int size = SkyLight::CubeSize;
  for (int level = 0; level < SkyLight::Levels; ++level) {
    if (level > 0) {
      // Softens what the last level left, so the blurs add up and each cone only has to bring the
      // rest. The sizes are 32, 16, 8, 4 and 2.
      cube = Softened(cube, size, cones[level]);
      size /= 2;
    }
    levels[level] = Pack(cube);
  }
  return levels;
}

}  // namespace

SkyLight SkyLight::From(const Sky& sky, const AmbientLight& ambient) {
  SkyLight light;
  light.hasPicture = sky.kind == Sky::Kind::Picture && sky.picture && !sky.picture->Pixels().IsEmpty();
  bool isPictureLit = light.hasPicture && ambient.comesFromSky;
  bool isGradientLit = ambient.comesFromSky && sky.kind == Sky::Kind::Gradient;
  // These three light matt surfaces through the harmonics. The ones in light are for reflections
  // and are changed further below.
  Vec3 above = ToLinear(isGradientLit ? sky.top : ambient.above) * ambient.intensity;
  Vec3 around = ToLinear(isGradientLit ? sky.horizon : ambient.around) * ambient.intensity;
  Vec3 below = ToLinear(isGradientLit ? sky.ground : ambient.below) * ambient.intensity;

  light.above = above;
  light.around = around;
  light.below = glm::mix(below, around, 0.3f);
  if (sky.kind == Sky::Kind::Gradient) {
    // Paler than it is: a deep blue sky would turn gold green.
    light.above = glm::mix(ToLinear(sky.top), ToLinear(sky.horizon), 0.6f) * ambient.intensity;
    light.around = ToLinear(sky.horizon) * ambient.intensity;
    light.below = glm::mix(below, ToLinear(sky.ground) * ambient.intensity, 0.5f);
  }

  Picture picture;
  // 128 by 64 pixels: a face spans a quarter of the way around, so its 32 texels meet about 32
  // columns and one look per texel is enough.
  if (light.hasPicture) picture = Resized(sky.picture->Pixels(), 4 * CubeSize, 2 * CubeSize);
  Cube mirrored;
  for (Face& face : mirrored) face.resize(CubeSize * CubeSize);
  std::array<Vec3, 9> sums{};
  ForEachTexel(CubeSize, [&](int face, int texel, Vec3 d, float solidAngle) {
    Vec3 seen(0);
    if (light.hasPicture) seen = PictureLight(picture, sky.rotation, d) * ambient.intensity;
    mirrored[face][texel] = seen;
    // Reflections show the picture even when the ambient light has colours of its own; then the
    // harmonics come from those colours.
    Vec3 part = (isPictureLit ? seen : Blend(above, around, below, d.y)) * solidAngle;
    const float basis[9] = {1,         d.y,       3 * d.y * d.y - 1,    d.x, d.z, d.x * d.y,
                            d.y * d.z, d.x * d.z, d.x * d.x - d.z * d.z};
    for (int i = 0; i < 9; ++i) sums[i] += part * basis[i];
  });
  // Squared norms of the basis, and how much of each band a matt surface takes up, over pi.
  constexpr float band0 = 1 / (4 * Pi), band1 = 3 / (4 * Pi) * 2 / 3, band2 = 15 / (4 * Pi) / 4;
  // The order is that of basis, and a reader of the harmonics has to use the same functions in
  // that order. Even light of 1 sums to 4 pi in the first, which band0 brings back to 1.
  const float weights[9] = {band0, band1, band2 / 12, band1, band1, band2, band2, band2, band2 / 4};
  for (int i = 0; i < 9; ++i) light.harmonics[i] = sums[i] * weights[i];
  if (light.hasPicture) light.cube = MakeLevels(std::move(mirrored));
  return light;
}

}  // namespace Engine
