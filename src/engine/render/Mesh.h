#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Geometry.h"

namespace Engine {

class MeshLevels;
class TriangleTree;

enum class MeshTopology { Triangles, Lines };

struct SubMesh {
  std::vector<uint32_t> indices;  // triangles are seen from the side where they run clockwise
  MeshTopology topology = MeshTopology::Triangles;
};

struct BoneWeights {
  std::array<uint16_t, 4> bones{};
  std::array<float, 4> weights{};
};

// Another form that a mesh can take, wholly or in part: how far some of its vertices move for that.
struct MeshShape {
  std::string name;
  std::vector<uint32_t> vertices;
  std::vector<Vec3> positions, normals;  // differences, one for each of them
};

// Triangles to draw, shared by all renderers that show them. Lists other than `positions` may be empty.
class Mesh {
 public:
  std::string name;
  std::vector<Vec3> positions;
  std::vector<Vec3> normals;
  std::vector<Vec4> tangents;   // w: the side of the bitangent
  std::vector<Vec2> uvs;        // (0, 0) is the picture's bottom left
  std::vector<Vec2> secondUvs;  // for textures that lie on the mesh in a way of their own
  std::vector<Color> colors;
  std::vector<BoneWeights> boneWeights;
  std::vector<Matrix4> bindPoses;  // for each bone: mesh space to bone space
  std::vector<MeshShape> shapes;   // shown by SkinnedMeshRenderer
  std::vector<SubMesh> subMeshes;  // one material each

  // Call it after any change of the lists.
  void MarkChanged();
  // Cheaper, when only positions, normals and tangents have new values.
  void MarkMoved();
  const Bounds& GetBounds() const;
  uint32_t Version() const { return version_; }
  uint32_t StructureVersion() const { return structureVersion_; }  // stays when the mesh only moved

  void RecalculateNormals();
  void RecalculateTangents();
  size_t TriangleCount() const;

  struct Gpu {
    virtual ~Gpu() = default;
  };
  // What others keep with the mesh; they renew it when the version has changed.
  mutable std::shared_ptr<Gpu> gpu;
  mutable std::shared_ptr<MeshLevels> levels;
  mutable std::shared_ptr<TriangleTree> triangles;

 private:
  uint32_t version_ = 1;
  uint32_t structureVersion_ = 1;
  mutable uint32_t boundsVersion_ = 0;
  mutable Bounds bounds_;
};

using MeshPtr = std::shared_ptr<Mesh>;

// Ready-made shapes, centred on the origin; shared, not to be changed.
namespace Shapes {
MeshPtr Cube();                                // edge 1
MeshPtr Sphere();                              // diameter 1
MeshPtr Cylinder();                            // diameter 1, height 2
MeshPtr Capsule();                             // diameter 1, height 2
MeshPtr Plane();                               // 10 x 10, facing up
MeshPtr Quad();                                // 1 x 1, facing back (towards -z)
MeshPtr Cone();                                // diameter 1, height 1, standing on its centre of base
MeshPtr Torus(float radius, float thickness);  // radius: to the middle of the ring; a new mesh each time
}  // namespace Shapes

}  // namespace Engine
