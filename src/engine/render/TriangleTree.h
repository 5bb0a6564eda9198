#pragma once
#include <optional>
#include <vector>

#include "engine/render/Mesh.h"

namespace Engine {

struct TriangleHit {
  float distance = 0;
  uint32_t triangle = 0;  // counted over all sub-meshes
  Vec3 weights{0};        // of its three corners
};

// The triangles of a mesh, sorted in boxes within boxes so that a ray meets few of them.
class TriangleTree {
 public:
  explicit TriangleTree(const Mesh& mesh);

  enum class Sides { Front, Back, Both };
  std::optional<TriangleHit> Cast(const Ray& ray, Sides sides, float maxDistance) const;
  // Vertex numbers of a triangle's corners, and its sub-mesh.
  const uint32_t* Corners(uint32_t triangle) const { return &corners_[triangle * 3]; }
  uint32_t SubMeshOf(uint32_t triangle) const;

  // The mesh's own tree, made when first asked for.
  static const TriangleTree& Of(const Mesh& mesh);

 private:
  struct Node {
    Vec3 min;
    uint32_t first;  // its first triangle, or the second of its two nodes; the first one follows it
    Vec3 max;
    uint32_t count;  // of triangles; 0 for a node with nodes
  };
  struct Triangle {
    Vec3 corner, edge1, edge2;
    uint32_t number;
  };
  struct Source;
  void Build(std::vector<Source>& sources, size_t begin, size_t end);

  uint32_t version_ = 0;
  std::vector<Node> nodes_;
  std::vector<Triangle> triangles_;
  std::vector<uint32_t> corners_;
  std::vector<uint32_t> subMeshEnds_;
};

}  // namespace Engine
