#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/tasks/Background.h"

namespace Engine {

// Simpler forms of a mesh, for where nobody can see the difference: small on the screen, or in the shadow
// map. They use the mesh's own vertices. Made once a mesh has stayed the same for a few pictures, on another
// thread unless it is small.
class MeshLevels {
 public:
  struct Level {
    // In the mesh's units: how far its surface is off, and the size of what is lit differently.
    float shapeError = 0, lightError = 0;
    std::vector<std::vector<uint32_t>> subMeshes;  // indices
  };

  // Makes them now, on another thread: hundreds of copies need them from the first picture on.
  static void Prepare(const Mesh& mesh);
  // From fine to coarse, without the mesh itself; empty until they are ready.
  static const std::vector<Level>& Of(const Mesh& mesh);
  // The coarsest level with no greater errors; 0 is the mesh itself.
  static uint32_t Choose(const Mesh& mesh, float shapeError, float lightError);
  // For whoever knows better ones than can be found; the mesh is not to change any more.
  static void Set(const Mesh& mesh, std::vector<Level> levels);

 private:
  static constexpr int quiet = 3;  // pictures
  static MeshLevels& Own(const Mesh& mesh);
  void Make(const Mesh& mesh, size_t mostAtOnce);  // triangles, on this thread

  uint32_t version_ = 0;
  int timesSeen_ = 0;
  std::shared_ptr<WorkJob<std::function<std::vector<Level>()>>> pending_;
  std::vector<Level> levels_;
};

}  // namespace Engine
