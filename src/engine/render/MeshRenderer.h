#pragma once
#include "engine/render/Renderer.h"

namespace Engine {

// Shows a mesh.
class MeshRenderer : public Renderer {
 public:
  MeshPtr mesh;

  Bounds WorldBounds() const override;
  void Collect(const ViewPoint& from, std::vector<DrawItem>& items) override;
};

}  // namespace Engine
