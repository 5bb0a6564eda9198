/*
 * Makes a lens from a vertical angle and converts between camera space and pixels; a height of
 * 1000 at 90 degrees gives focal length 500.
 */
#include "engine/ar/ARDevice.h"

#include <cmath>

namespace Engine {

ARLens ARLens::WithFieldOfView(Vec2 size, float verticalDegrees) {
  float focalLength = size.y / 2 / std::tan(ToRadians(verticalDegrees) / 2);
  return {size, Vec2(focalLength), size * 0.5f};
}

Vec2 ARLens::ToPicture(Vec3 point) const { return center + Vec2(point) / point.z * focalLength; }
Vec3 ARLens::ToDirection(Vec2 inPicture) const { return {(inPicture - center) / focalLength, 1}; }

}  // namespace Engine
