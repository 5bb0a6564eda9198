#include "engine/render/MeshLevels.h"

#include <meshoptimizer.h>

namespace Engine {
namespace {

constexpr size_t FewTriangles = 200, ManyTriangles = 20000;

std::vector<MeshLevels::Level> Simplify(const std::vector<Vec3>& positions,
                                        const std::vector<SubMesh>& subMeshes) {
  std::vector<MeshLevels::Level> levels;
  const float* points = &positions[0].x;
  float scale = meshopt_simplifyScale(points, positions.size(), sizeof(Vec3));
  size_t countBefore = 0;
  for (const SubMesh& part : subMeshes) countBefore += part.indices.size();

  for (float share = 0.5f; share > 0.01f; share *= 0.5f) {
    MeshLevels::Level level;
    size_t count = 0;
    for (const SubMesh& part : subMeshes) {
      auto& indices = level.subMeshes.emplace_back(part.indices);
      if (part.topology == MeshTopology::Triangles && indices.size() / 3 > FewTriangles / 4) {
        float error = 0;
        size_t wanted = size_t(part.indices.size() / 3 * share) * 3;
        indices.resize(meshopt_simplify(indices.data(), part.indices.data(), part.indices.size(), points,
                                        positions.size(), sizeof(Vec3), wanted, 0.1f, 0, &error));
        level.error = std::max(level.error, error * scale);
      }
      count += indices.size();
    }
    if (count > countBefore * 0.8f) break;
    countBefore = count;
    levels.push_back(std::move(level));
    if (count / 3 < FewTriangles / 4) break;
  }
  return levels;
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
  if (!mesh.levels) mesh.levels = std::make_shared<MeshLevels>();
  MeshLevels& own = *mesh.levels;
  if (own.version_ != mesh.StructureVersion()) {
    own = MeshLevels();
    own.version_ = mesh.StructureVersion();
  }
  constexpr int quiet = 3;
  if (own.timesSeen_ <= quiet && ++own.timesSeen_ == quiet) {
    size_t count = mesh.TriangleCount();
    bool isPainted = !mesh.colors.empty();  // the simpler forms would lose what is painted on even parts
    if (count >= FewTriangles && !isPainted && HasOnlyGoodIndices(mesh)) {
      auto when = count < ManyTriangles ? std::launch::deferred : std::launch::async;
      own.pending_ = std::async(when, Simplify, mesh.positions, mesh.subMeshes);
      if (when == std::launch::deferred) own.pending_.wait();
    }
  }
  if (own.pending_.valid() && own.pending_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    own.levels_ = own.pending_.get();
  }
  return own.levels_;
}

uint32_t MeshLevels::Choose(const Mesh& mesh, float error) {
  const auto& levels = Of(mesh);
  uint32_t chosen = 0;
  while (chosen < levels.size() && levels[chosen].error <= error) ++chosen;
  return chosen;
}

}  // namespace Engine
