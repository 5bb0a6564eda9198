#include "engine/render/MeshLevels.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>

#include "engine/render/TriangleTree.h"

namespace Engine {
namespace {

constexpr int Quiet = 3;  // pictures
constexpr size_t FewTriangles = 200, ManyTriangles = 5000;

// What shows a surface where it isn't, or lit as if it ran another way: how far off it is, or how large the
// triangle that bends the light. Looked for in the middle of the mesh's own triangles.
float ErrorOf(const Mesh& simple, const Mesh& mesh) {
  constexpr size_t looks = 20000;
  TriangleTree tree(simple);
  const float reach = glm::length(mesh.GetBounds().Size()) * 0.02f;
  const size_t step = mesh.TriangleCount() / looks + 1;
  float error = 0;
  for (const SubMesh& part : mesh.subMeshes) {
    if (part.topology != MeshTopology::Triangles) continue;
    for (size_t i = 0; i + 2 < part.indices.size(); i += step * 3) {
      const uint32_t* corner = &part.indices[i];
      Vec3 middle(0), normal(0);
      for (int k = 0; k < 3; ++k) {
        middle += mesh.positions[corner[k]] / 3.0f;
        normal += mesh.normals[corner[k]];
      }
      if (glm::dot(normal, normal) < 1e-6f) continue;
      normal = glm::normalize(normal);
      auto hit = tree.Cast({middle + normal * reach, -normal}, TriangleTree::Sides::Front, 2 * reach);
      error = std::max(error, hit ? std::abs(hit->distance - reach) : reach);
      if (!hit) continue;

      const uint32_t* seen = tree.Corners(hit->triangle);
      Vec3 shown(0), a = mesh.positions[seen[0]], b = mesh.positions[seen[1]], c = mesh.positions[seen[2]];
      for (int k = 0; k < 3; ++k) shown += mesh.normals[seen[k]] * hit->weights[k];
      float bend = glm::length(glm::cross(glm::normalize(shown), normal));
      if (bend > 0.1f) error = std::max(error, bend * std::sqrt(glm::length(glm::cross(b - a, c - a))));
    }
  }
  return error;
}

std::vector<MeshLevels::Level> Simplify(const Mesh& mesh) {
  std::vector<MeshLevels::Level> levels;
  Mesh simple;
  simple.positions = mesh.positions;
  size_t countBefore = mesh.TriangleCount();
  float worstError = glm::length(mesh.GetBounds().Size()) * 0.1f;
  for (float share = 0.5f; share > 0.01f; share *= 0.5f) {
    simple.subMeshes = mesh.subMeshes;
    for (SubMesh& part : simple.subMeshes) {
      std::vector<uint32_t>& indices = part.indices;
      if (part.topology != MeshTopology::Triangles || indices.size() / 3 <= FewTriangles / 4) continue;
      size_t wanted = size_t(indices.size() / 3 * share) * 3;
      indices.resize(meshopt_simplify(indices.data(), std::vector(indices).data(), indices.size(),
                                      &mesh.positions[0].x, mesh.positions.size(), sizeof(Vec3), wanted, 0.1f,
                                      0, nullptr));
    }
    size_t count = simple.TriangleCount();
    if (count > countBefore * 0.8f) break;
    countBefore = count;
    float error = ErrorOf(simple, mesh);
    if (error > worstError) break;
    MeshLevels::Level& level = levels.emplace_back(MeshLevels::Level{.error = error});
    for (SubMesh& part : simple.subMeshes) level.subMeshes.push_back(std::move(part.indices));
    if (count < FewTriangles / 4) break;
  }
  return levels;
}

// Without what simplifying doesn't need, and with normals.
Mesh ShapeOf(const Mesh& mesh) {
  Mesh shape;
  shape.positions = mesh.positions;
  shape.normals = mesh.normals;
  shape.subMeshes = mesh.subMeshes;
  if (shape.normals.size() != shape.positions.size()) shape.RecalculateNormals();
  return shape;
}

bool HasOnlyGoodIndices(const Mesh& mesh) {
  for (const SubMesh& part : mesh.subMeshes) {
    for (uint32_t index : part.indices) {
      if (index >= mesh.positions.size()) return false;
    }
  }
  return true;
}

}  // namespace

const std::vector<MeshLevels::Level>& MeshLevels::Of(const Mesh& mesh) {
  // Copies of a mesh share them until one is changed.
  if (!mesh.levels || mesh.levels->version_ != mesh.StructureVersion()) {
    mesh.levels = std::make_shared<MeshLevels>();
    mesh.levels->version_ = mesh.StructureVersion();
  }
  MeshLevels& own = *mesh.levels;
  if (own.timesSeen_ < Quiet && ++own.timesSeen_ == Quiet) {
    size_t count = mesh.TriangleCount();
    bool isPainted = !mesh.colors.empty();  // the simpler forms would lose what is painted on even parts
    if (count >= FewTriangles && !isPainted && HasOnlyGoodIndices(mesh)) {
      auto simplify = [shape = ShapeOf(mesh)] { return Simplify(shape); };
      if (count < ManyTriangles) {
        own.levels_ = simplify();
      } else {
        own.pending_ = std::make_shared<decltype(own.pending_)::element_type>(std::move(simplify));
        App::Current().Service<TaskPool>().Run(own.pending_);
      }
    }
  }
  if (own.pending_ && own.pending_->IsDelivered()) own.levels_ = std::exchange(own.pending_, nullptr)->Take();
  return own.levels_;
}

void MeshLevels::Set(const Mesh& mesh, std::vector<Level> levels) {
  mesh.levels = std::make_shared<MeshLevels>();
  mesh.levels->version_ = mesh.StructureVersion();
  mesh.levels->timesSeen_ = Quiet;
  mesh.levels->levels_ = std::move(levels);
}

uint32_t MeshLevels::Choose(const Mesh& mesh, float error) {
  const auto& levels = Of(mesh);
  uint32_t chosen = 0;
  while (chosen < levels.size() && levels[chosen].error <= error) ++chosen;
  return chosen;
}

}  // namespace Engine
