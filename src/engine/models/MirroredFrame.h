#pragma once
#include "engine/math/Math.h"

// Model files are right-handed, the engine is left-handed. Both have y up and models that look along +z, so x
// changes its sign and nothing comes out mirrored or inside out: triangles change their direction with it.
// Each function is its own inverse.
namespace Engine::Mirrored {

inline Vec3 Point(Vec3 point) { return {-point.x, point.y, point.z}; }
inline Quaternion Rotation(Quaternion turn) { return {turn.w, turn.x, -turn.y, -turn.z}; }
// The side of the bitangent changes too.
inline Vec4 Tangent(Vec4 tangent) { return {-tangent.x, tangent.y, tangent.z, -tangent.w}; }
inline Matrix4 Matrix(Matrix4 matrix) {
  for (int i = 1; i < 4; ++i) {
    matrix[0][i] = -matrix[0][i];
    matrix[i][0] = -matrix[i][0];
  }
  return matrix;
}
// Between a picture's top left and its bottom left as the origin.
inline Vec2 Uv(Vec2 uv) { return {uv.x, 1 - uv.y}; }

}  // namespace Engine::Mirrored
