/*
 * Finds the nearest triangle that a ray hits without testing them all. The constructor gathers the
 * triangles of all sub-meshes, and Build halves them again and again, giving each half a box. Cast
 * walks those boxes from near to far and skips what lies behind the best hit so far. Triangles are
 * reordered for this, but each keeps its number in the mesh, by which Corners and SubMeshOf
 * answer.
 */
#include "engine/render/TriangleTree.h"

#include <algorithm>
#include <cmath>

namespace Engine {

struct TriangleTree::Source {
  Bounds bounds;
  Vec3 center;
  uint32_t number;
};

TriangleTree::TriangleTree(const Mesh& mesh) : version_(mesh.Version()) {
  for (const SubMesh& part : mesh.subMeshes) {
    if (part.topology == MeshTopology::Triangles) {
      for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
        const uint32_t* corner = &part.indices[i];
        size_t count = mesh.positions.size();
        // A triangle with a corner that leads nowhere becomes a single point, which no ray hits.
        // It isn't dropped, as that would shift the numbers of those after it.
        bool isGood = corner[0] < count && corner[1] < count && corner[2] < count;
        for (int k = 0; k < 3; ++k) corners_.push_back(isGood ? corner[k] : 0);
      }
    }
    // Sub-meshes without triangles get an entry too, so that places in this list remain sub-mesh
    // numbers.
    subMeshEnds_.push_back(corners_.size() / 3);
  }

  std::vector<Source> sources;
  sources.reserve(corners_.size() / 3);
  for (uint32_t i = 0; i < corners_.size() / 3; ++i) {
    Bounds bounds;
    for (int k = 0; k < 3; ++k) bounds.Add(mesh.positions[corners_[i * 3 + k]]);
    sources.push_back({bounds, bounds.Center(), i});
  }
  if (sources.empty()) return;
  // Enough for all nodes: a run is split from five triangles on, so each half has at least two.
  // Five triangles make three nodes.
  nodes_.reserve(sources.size());
  Build(sources, 0, sources.size());

  triangles_.reserve(sources.size());
  // Build has sorted the sources by now, so the triangles of a leaf lie side by side.
  for (const Source& source : sources) {
    const uint32_t* corner = Corners(source.number);
    Vec3 a = mesh.positions[corner[0]];
    triangles_.push_back({a, mesh.positions[corner[1]] - a, mesh.positions[corner[2]] - a, source.number});
  }
}

void TriangleTree::Build(std::vector<Source>& sources, size_t begin, size_t end) {
  Bounds bounds, centers;
  for (size_t i = begin; i < end; ++i) {
    bounds.Add(sources[i].bounds);
    centers.Add(sources[i].center);
  }
  size_t place = nodes_.size();
  nodes_.push_back({bounds.min, uint32_t(begin), bounds.max, uint32_t(end - begin)});
  Vec3 size = centers.Size();
  // If all centers are in one place, no split could part them, and they stay one leaf however many
  // they are.
  if (end - begin <= 4 || size == Vec3(0)) return;

  int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  size_t middle = (begin + end) / 2;
  std::nth_element(sources.begin() + begin, sources.begin() + middle, sources.begin() + end,
                   [axis](const Source& a, const Source& b) { return a.center[axis] < b.center[axis]; });
  Build(sources, begin, middle);
  // The second half's place is known once the first half is built. The node is looked up by
  // number, as a reference wouldn't outlive growth of the list.
  nodes_[place].first = nodes_.size();
  nodes_[place].count = 0;
  Build(sources, middle, end);
}

std::optional<TriangleHit> TriangleTree::Cast(const Ray& ray, Sides sides, float maxDistance) const {
  std::optional<TriangleHit> best;
  if (nodes_.empty()) return best;
  // Not infinite: a box whose side holds the ray would be missed.
  Vec3 inverse;
  for (int i = 0; i < 3; ++i) {
    inverse[i] = 1 / (std::abs(ray.direction[i]) > 1e-20f ? ray.direction[i] : 1e-20f);
  }
  auto enters = [&](const Node& node) {
    // Where the ray crosses the box's three pairs of planes, in lengths of its direction. It is in
    // the box from the last entry to the first exit; one that starts inside enters at 0.
    Vec3 a = (node.min - ray.origin) * inverse, b = (node.max - ray.origin) * inverse;
    Vec3 low = glm::min(a, b), high = glm::max(a, b);
    float enter = std::max({low.x, low.y, low.z, 0.0f}),
          leave = std::min({high.x, high.y, high.z, maxDistance});
    return enter <= leave ? enter : INFINITY;
  };
  auto test = [&](const Triangle& triangle) {
    Vec3 p = glm::cross(ray.direction, triangle.edge2);
    float side = glm::dot(triangle.edge1, p);  // > 0: seen from the front
    // 0 means that the ray runs along the triangle's plane or the triangle has no area; dividing
    // by it would give no place.
    if (side == 0 || (sides == Sides::Front && side < 0) || (sides == Sides::Back && side > 0)) return;
    Vec3 away = ray.origin - triangle.corner, q = glm::cross(away, triangle.edge1);
    float u = glm::dot(away, p) / side, v = glm::dot(ray.direction, q) / side;
    constexpr float seam = 1e-5f;  // a ray at the common edge of two triangles must not slip through
    if (u < -seam || v < -seam || u + v > 1 + seam) return;
    float distance = glm::dot(triangle.edge2, q) / side;
    if (distance < 0 || distance > maxDistance) return;
    // From here on, farther boxes and triangles fail against this shorter limit.
    maxDistance = distance;
    best = {distance, triangle.number, {1 - u - v, u, v}};
  };

  struct Waiting {
    uint32_t node;
    float enter;
  } stack[64];  // enough: each step halves the triangles
  int count = 0;
  float enter = enters(nodes_[0]);
  if (enter < INFINITY) stack[count++] = {0, enter};
  while (count > 0) {
    auto [number, nodeEnter] = stack[--count];
    // A closer hit may have been found since this node was put on the stack.
    if (nodeEnter > maxDistance) continue;
    const Node& node = nodes_[number];
    for (uint32_t i = 0; i < node.count; ++i) test(triangles_[node.first + i]);
    if (node.count > 0) continue;
    Waiting nearer{number + 1, enters(nodes_[number + 1])}, farther{node.first, enters(nodes_[node.first])};
    // The nearer node goes on last and so comes off first, which shortens maxDistance early.
    if (farther.enter < nearer.enter) std::swap(nearer, farther);
    if (farther.enter < INFINITY) stack[count++] = farther;
    if (nearer.enter < INFINITY) stack[count++] = nearer;
  }
  return best;
}

uint32_t TriangleTree::SubMeshOf(uint32_t triangle) const {
  // The first end beyond the number: with ends 2, 2 and 5, triangle 2 is in sub-mesh 2, and the
  // empty sub-mesh 1 is passed over.
  return std::upper_bound(subMeshEnds_.begin(), subMeshEnds_.end(), triangle) - subMeshEnds_.begin();
}

// Builds again once the mesh's version has moved on. That replaces the old tree, so a reference
// shouldn't be kept across changes of the mesh.
const TriangleTree& TriangleTree::Of(const Mesh& mesh) {
  if (!mesh.triangles || mesh.triangles->version_ != mesh.Version()) {
    mesh.triangles = std::make_shared<TriangleTree>(mesh);
  }
  return *mesh.triangles;
}

}  // namespace Engine
