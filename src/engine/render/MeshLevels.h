#pragma once
#include <cstdint>
#include <future>
#include <vector>

#include "engine/render/Mesh.h"

namespace Engine {

// Simpler forms of a mesh, for where nobody can see the difference: small on the screen, or in the shadow
// map. They use the mesh's own vertices. Made on another thread once a mesh has stayed the same for a few
// pictures.
class MeshLevels {
 public:
  struct Level {
    float error = 0;  // how far its surface may lie from the mesh's, in the mesh's units
    std::vector<std::vector<uint32_t>> subMeshes;  // indices
  };

  // From fine to coarse, without the mesh itself; empty until they are ready.
  static const std::vector<Level>& Of(const Mesh& mesh);
  // The coarsest level with no greater error; 0 is the mesh itself.
  static uint32_t Choose(const Mesh& mesh, float error);

 private:
  uint32_t version_ = 0;
  int timesSeen_ = 0;
  std::future<std::vector<Level>> pending_;
  std::vector<Level> levels_;
};

}  // namespace Engine
