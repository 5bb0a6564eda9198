/*
 * Ties a shared mesh to the Renderer interface; the mesh may be null, and PickedMesh then returns
 * null.
 */
#pragma once
#include "engine/render/Renderer.h"

namespace Engine {

// Shows a mesh.
class MeshRenderer : public Renderer {
 public:
  MeshPtr mesh;

  Bounds WorldBounds() const override;
  void Collect(const ViewPoint& from, std::vector<DrawItem>& items) override;
  const Mesh* PickedMesh() const override { return mesh.get(); }
};

}  // namespace Engine
