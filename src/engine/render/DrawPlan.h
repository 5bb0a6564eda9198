#pragma once
#include <vector>

#include "engine/render/Look.h"
#include "engine/render/ShadowFit.h"
#include "engine/render/View.h"

namespace Engine {

// One copy of a mesh in the scene, as the shaders read it.
struct MeshInstance {
  Vec4 toWorldX, toWorldY, toWorldZ;  // rows of the matrix
  Vec4 color;
};

// Copies of one sub-mesh that are drawn with one call, or an overlay list.
struct Batch {
  const Look* look = nullptr;
  const Mesh* mesh = nullptr;
  uint32_t subMesh = 0;
  uint32_t level = 0;       // see MeshLevels
  bool isMirrored = false;  // its triangles run the other way round
  bool receivesShadows = true;
  uint32_t firstInstance = 0, count = 0;
  Bounds bounds;  // of all its copies, in the world
  const OverlayList* overlay = nullptr;
};

// The order in which a view's things are drawn: with few changes of state, solid things near the camera
// first, see-through ones from far to near.
struct DrawPlan {
  std::vector<MeshInstance> instances;
  std::vector<Batch> solid, transparent;
  std::vector<Batch> shadows, farShadows;  // in the map's parts; without a look: plain ones

  DrawPlan(const View& view, Looks& looks, const ShadowFit& fit);

 private:
  struct Entry;
  struct Entries;
  static std::vector<Entry> NearestGroupFirst(std::vector<Entry> entries);
  void AddBatches(const std::vector<Entry>& entries, std::vector<Batch>& batches);
};

}  // namespace Engine
