/*
 * Keeps what is derived from a mesh's lists in step with them: versions, bounds, normals and
 * tangents. Whoever edits the lists marks the mesh, and GetBounds compares versions to see whether
 * its cached box still holds. The recalculating methods mark it themselves; tangents rest on the
 * normals, which are made first if their count doesn't match the positions.
 */
#include "engine/render/Mesh.h"

#include <atomic>
#include <cmath>

namespace Engine {

// Never the same for two states of any meshes: a copy that is changed can't be taken for its original.
void Mesh::MarkMoved() {
  static std::atomic<uint32_t> last{1};
  version_ = ++last;
}

void Mesh::MarkChanged() {
  // Both versions end up with the same number; MarkMoved alone leaves structureVersion_ behind,
  // which is how a move is told from a change of structure.
  MarkMoved();
  structureVersion_ = version_;
}

const Bounds& Mesh::GetBounds() const {
  // boundsVersion_ starts at 0 and version_ at 1, so the first call computes too.
  if (boundsVersion_ != version_) {
    bounds_ = {};
    for (Vec3 position : positions) bounds_.Add(position);
    boundsVersion_ = version_;
  }
  return bounds_;
}

size_t Mesh::TriangleCount() const {
  size_t count = 0;
  for (const SubMesh& part : subMeshes) {
    if (part.topology == MeshTopology::Triangles) count += part.indices.size() / 3;
  }
  return count;
}

void Mesh::RecalculateNormals() {
  normals.assign(positions.size(), Vec3(0));
  for (const SubMesh& part : subMeshes) {
    if (part.topology != MeshTopology::Triangles) continue;
    for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
      uint32_t a = part.indices[i], b = part.indices[i + 1], c = part.indices[i + 2];
      // Its length is twice the area: large triangles count for more.
      Vec3 normal = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
      normals[a] += normal;
      normals[b] += normal;
      normals[c] += normal;
    }
  }
  for (Vec3& normal : normals) {
    float length = glm::length(normal);
    // A vertex of no triangle, or whose triangles cancel out, has length 0 and gets Up instead of
    // a division by zero.
    normal = length > 0 ? normal / length : Up;
  }
  MarkChanged();
}

void Mesh::RecalculateTangents() {
  if (normals.size() != positions.size()) RecalculateNormals();
  tangents.assign(positions.size(), Vec4(1, 0, 0, 1));
  MarkChanged();
  if (uvs.size() != positions.size()) return;

  std::vector<Vec3> alongU(positions.size(), Vec3(0)), alongV(positions.size(), Vec3(0));
  for (const SubMesh& part : subMeshes) {
    if (part.topology != MeshTopology::Triangles) continue;
    for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
      const uint32_t* corner = &part.indices[i];
      Vec3 edge1 = positions[corner[1]] - positions[corner[0]],
           edge2 = positions[corner[2]] - positions[corner[0]];
      Vec2 uv1 = uvs[corner[1]] - uvs[corner[0]], uv2 = uvs[corner[2]] - uvs[corner[0]];
      // Twice the signed area in the picture: uv steps (1, 0) and (0, 1) give 1, so u is edge1 and
      // v is edge2.
      float area = uv1.x * uv2.y - uv2.x * uv1.y;
      if (area == 0) continue;
      Vec3 u = (edge1 * uv2.y - edge2 * uv1.y) / area, v = (edge2 * uv1.x - edge1 * uv2.x) / area;
      for (int k = 0; k < 3; ++k) {
        alongU[corner[k]] += u;
        alongV[corner[k]] += v;
      }
    }
  }
  for (size_t i = 0; i < positions.size(); ++i) {
    Vec3 tangent = alongU[i] - normals[i] * glm::dot(normals[i], alongU[i]);
    float length = glm::length(tangent);
    // No direction is left without usable uvs around the vertex. Any perpendicular will do, but a
    // normal close to Up needs Right, as its cross product with Up would vanish.
    if (length < 1e-12f) {
      tangent = glm::cross(normals[i], std::abs(normals[i].y) < 0.9f ? Up : Right);
      length = glm::length(tangent);
    }
    float side = glm::dot(glm::cross(normals[i], tangent), alongV[i]) < 0 ? -1.0f : 1.0f;
    tangents[i] = Vec4(tangent / length, side);
  }
}

}  // namespace Engine
