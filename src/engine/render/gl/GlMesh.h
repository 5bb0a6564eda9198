#pragma once
#include <vector>

#include "engine/render/DrawPlan.h"
#include "engine/render/gl/GlObject.h"

namespace Engine {

// Where the surface shader finds what it reads for each vertex and for each copy of a mesh.
enum VertexInput : GLuint {
  PositionInput,
  NormalInput,
  UvInput,
  ColorInput,
  InstanceInput,  // three rows of the matrix, then the colour
  SecondUvInput = InstanceInput + 4,
};

// What the graphics card has of a Mesh.
struct GlMesh : Mesh::Gpu {
  struct Part {
    size_t offset;
    GLsizei count;
    GLenum mode;
  };

  GlReleasesPtr releases;
  uint32_t version = 0, structureVersion = 0;
  GlObject vertices, indices, layout;
  GLenum indexType = GL_UNSIGNED_SHORT;
  size_t levelCount = 0;
  std::vector<Part> parts;  // the sub-meshes, then those of each simpler level
};

class GlMeshes {
 public:
  explicit GlMeshes(GlReleasesPtr releases) : releases_(std::move(releases)) {}

  // The instances' records are in the stream.
  void Draw(const Batch& batch, const GlStream& instances);

 private:
  GlMesh& Take(const Mesh& mesh);  // brings it up to date
  static void UploadVertices(const Mesh& mesh, GlMesh& record);
  static void UploadIndices(const Mesh& mesh, GlMesh& record);

  GlReleasesPtr releases_;
};

}  // namespace Engine
