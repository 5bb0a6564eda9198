/*
 * Makes simpler index lists for a mesh with meshoptimizer, measures how wrong they look, and keeps
 * them with the mesh until its structure version changes. Of counts its calls and lets Make run on
 * the third, at once for small meshes and as a TaskPool job for others; a later call of Of
 * collects the job's result. Simplify builds the levels from fine to coarse and Compare gives them
 * the errors by which Choose picks one.
 */
#include "engine/render/MeshLevels.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>

#include "engine/render/TriangleTree.h"

namespace Engine {
namespace {

constexpr size_t FewTriangles = 200, ManyTriangles = 5000;

// Of the square on a triangle, which is twice its own.
float AreaOf(const Mesh& mesh, const uint32_t* corner) {
  Vec3 a = mesh.positions[corner[0]], b = mesh.positions[corner[1]], c = mesh.positions[corner[2]];
  return glm::length(glm::cross(b - a, c - a));
}

// What shows a surface where it isn't, or lit as if it ran another way: how far off it is, or how large the
// triangle that bends the light. Looked for in the middle of the mesh's own triangles. `moved`: how far,
// where it is out of reach.
MeshLevels::Level Compare(const Mesh& simple, const Mesh& mesh, float moved) {
  MeshLevels::Level level;
  constexpr size_t looks = 20000;
  TriangleTree tree(simple);
  // Rays start this far in front of the surface and run as far behind it, so a surface still in
  // place is hit at exactly this distance. With a reach of 0.02, a hit at 0.025 means an error of
  // 0.005.
  const float reach = glm::length(mesh.GetBounds().Size()) * 0.02f;
  // Limits the rays on large meshes: 50000 triangles give a step of 3, so about 16700 are looked
  // at.
  const size_t step = mesh.TriangleCount() / looks + 1;
  float allArea = 0, lostArea = 0;
  for (const SubMesh& part : mesh.subMeshes) {
    if (part.topology != MeshTopology::Triangles) continue;
    for (size_t i = 0; i + 2 < part.indices.size(); i += step * 3) {
      const uint32_t* corner = &part.indices[i];
      Vec3 middle(0), normal(0);
      for (int k = 0; k < 3; ++k) {
        middle += mesh.positions[corner[k]] / 3.0f;
        normal += mesh.normals[corner[k]];
      }
      // Normals that cancel out give no direction to cast along.
      if (glm::dot(normal, normal) < 1e-6f) continue;
      normal = glm::normalize(normal);
      auto hit = tree.Cast({middle + normal * reach, -normal}, TriangleTree::Sides::Front, 2 * reach);
      level.shapeError = std::max(level.shapeError, hit ? std::abs(hit->distance - reach) : reach);
      float area = AreaOf(mesh, corner);
      allArea += area;
      if (!hit) {
        lostArea += area;
        continue;
      }
      const uint32_t* seen = tree.Corners(hit->triangle);
      Vec3 shown(0);
      // The simple mesh has no normals of its own here; its indices also fit the full mesh's list,
      // as both have the same vertices.
      for (int k = 0; k < 3; ++k) shown += mesh.normals[seen[k]] * hit->weights[k];
      float bend = glm::length(glm::cross(glm::normalize(shown), normal));
      // The bend is the sine of the angle between the two normals, so differences below about 6
      // degrees don't count. The root turns the area into a length, comparable with shapeError.
      if (bend > 0.1f) level.lightError = std::max(level.lightError, bend * std::sqrt(AreaOf(mesh, seen)));
    }
  }
  if (lostArea > 0.05f * allArea) {  // what lies behind it has come to light, in whatever colour
    level.shapeError = std::max(level.shapeError, moved);
    // Choose then takes this level only for callers that accept an infinite light error, and so
    // don't care about lighting.
    level.lightError = INFINITY;
  }
  return level;
}

// Returns how far the surface has moved.
float SimplifyPart(std::vector<uint32_t>& indices, const Mesh& mesh, size_t triangles, bool melts) {
  // Needs at least one position. The callers pass parts with more than 50 triangles, whose indices
  // Make has checked against the positions.
  const float* positions = &mesh.positions[0].x;
  const size_t vertices = mesh.positions.size(), wanted = triangles * 3;
  std::vector<uint32_t> simple(indices.size());
  float error = 0;
  // The sloppy way ignores how triangles are connected and so can join separate parts. The other
  // keeps the connections and may stop above the wanted count, when going on would cost more than
  // a tenth of the mesh's size.
  simple.resize(melts ? meshopt_simplifySloppy(simple.data(), indices.data(), indices.size(), positions,
                                               vertices, sizeof(Vec3), wanted, 1, &error)
                      : meshopt_simplify(simple.data(), indices.data(), indices.size(), positions, vertices,
                                         sizeof(Vec3), wanted, 0.1f, 0, &error));
  // With nothing left the part would vanish, so it keeps its old indices and counts as unmoved.
  if (simple.empty()) return 0;
  indices = std::move(simple);
  // meshoptimizer gives the error relative to the mesh's extent; the scale turns it into the
  // mesh's units.
  return error * meshopt_simplifyScale(positions, vertices, sizeof(Vec3));
}

// For shadows of crowds only: what has many small parts has them melted together.
MeshLevels::Level Melted(const Mesh& mesh, MeshLevels::Level level) {
  level.lightError = INFINITY;
  for (size_t i = 0; i < level.subMeshes.size(); ++i) {
    std::vector<uint32_t>& indices = level.subMeshes[i];
    if (mesh.subMeshes[i].topology != MeshTopology::Triangles || indices.size() / 3 <= FewTriangles / 4)
      continue;
    float error = SimplifyPart(indices, mesh, FewTriangles / 4, true);
    level.shapeError = std::max(level.shapeError, error);
  }
  return level;
}

// Tries shares from 1/2 down to 1/64, six at most. It starts from the full mesh in each round, so
// errors don't pile up from level to level, and ends early when a round keeps more than 80% of the
// last count or falls below 50 triangles.
std::vector<MeshLevels::Level> Simplify(const Mesh& mesh) {
  std::vector<MeshLevels::Level> levels;
  Mesh simple;
  simple.positions = mesh.positions;
  size_t countBefore = mesh.TriangleCount();
  for (float share = 0.5f; share > 0.01f; share *= 0.5f) {
    simple.subMeshes = mesh.subMeshes;
    float moved = 0;
    for (SubMesh& part : simple.subMeshes) {
      size_t count = part.indices.size() / 3;
      if (part.topology != MeshTopology::Triangles || count <= FewTriangles / 4) continue;
      moved = std::max(moved, SimplifyPart(part.indices, mesh, size_t(count * share), false));
    }
    size_t count = simple.TriangleCount();
    if (count > countBefore * 0.8f) break;
    countBefore = count;
    MeshLevels::Level level = Compare(simple, mesh, moved);
    // Comes after Compare, which still needs the indices. Parts that weren't simplified are
    // included, so that the lists match the mesh's subMeshes by position.
    for (SubMesh& part : simple.subMeshes) level.subMeshes.push_back(std::move(part.indices));
    levels.push_back(std::move(level));
    if (count < FewTriangles / 4) break;
  }
  if (!levels.empty() && countBefore > FewTriangles / 4) levels.push_back(Melted(mesh, levels.back()));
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

// Must pass before ShapeOf and Simplify run, as they look up positions by index without a check.
bool HasOnlyGoodIndices(const Mesh& mesh) {
  for (const SubMesh& part : mesh.subMeshes) {
    for (uint32_t index : part.indices) {
      if (index >= mesh.positions.size()) return false;
    }
  }
  return true;
}

}  // namespace

// Goes by the structure version, so a mesh that merely moved keeps its levels. After a change a
// fresh object replaces the old one, along with its count and any job it was waiting for.
MeshLevels& MeshLevels::Own(const Mesh& mesh) {
  // Copies of a mesh share them until one is changed.
  if (!mesh.levels || mesh.levels->version_ != mesh.StructureVersion()) {
    mesh.levels = std::make_shared<MeshLevels>();
    mesh.levels->version_ = mesh.StructureVersion();
  }
  return *mesh.levels;
}

void MeshLevels::Make(const Mesh& mesh, size_t mostAtOnce) {
  // Set before the early return, so that a mesh that gets no levels isn't tried again at the next
  // call.
  timesSeen_ = quiet;
  size_t count = mesh.TriangleCount();
  bool isPainted = !mesh.colors.empty();  // the simpler forms would lose what is painted on even parts
  if (count < FewTriangles || isPainted || !HasOnlyGoodIndices(mesh)) return;
  // The job works on its own copy, as the mesh may change or be gone before it ends.
  auto simplify = [shape = ShapeOf(mesh)] { return Simplify(shape); };
  // Prepare passes 0, which sends even small meshes to the other thread.
  if (count < mostAtOnce) {
    levels_ = simplify();
  } else {
    pending_ = std::make_shared<decltype(pending_)::element_type>(std::move(simplify));
    App::Current().Service<TaskPool>().Run(pending_);
  }
}

void MeshLevels::Prepare(const Mesh& mesh) {
  MeshLevels& own = Own(mesh);
  if (own.timesSeen_ < quiet) own.Make(mesh, 0);
}

const std::vector<MeshLevels::Level>& MeshLevels::Of(const Mesh& mesh) {
  MeshLevels& own = Own(mesh);
  if (own.timesSeen_ < quiet && ++own.timesSeen_ == quiet) own.Make(mesh, ManyTriangles);
  // Clearing pending_ in the same step makes sure that the result is taken once.
  if (own.pending_ && own.pending_->IsDelivered()) own.levels_ = std::exchange(own.pending_, nullptr)->Take();
  return own.levels_;
}

void MeshLevels::Set(const Mesh& mesh, std::vector<Level> levels) {
  // A new object, not a change to the present one, which copies of the mesh may share.
  mesh.levels = std::make_shared<MeshLevels>();
  mesh.levels->version_ = mesh.StructureVersion();
  mesh.levels->timesSeen_ = quiet;
  mesh.levels->levels_ = std::move(levels);
}

uint32_t MeshLevels::Choose(const Mesh& mesh, float shapeError, float lightError) {
  const auto& levels = Of(mesh);
  uint32_t chosen = 0;
  while (chosen < levels.size() && levels[chosen].shapeError <= shapeError &&
         levels[chosen].lightError <= lightError)
    ++chosen;
  return chosen;
}

}  // namespace Engine
