/*
 * Places the mesh's bounds in the world and passes the mesh on for drawing; without one, nothing
 * is collected.
 */
#include "engine/render/MeshRenderer.h"

namespace Engine {

Bounds MeshRenderer::WorldBounds() const {
  return mesh ? mesh->GetBounds().Transformed(Owner().LocalToWorld()) : Bounds();
}

void MeshRenderer::Collect(const ViewPoint&, std::vector<DrawItem>& items) {
  if (mesh) CollectMesh(*mesh, Owner().LocalToWorld(), WorldBounds(), items);
}

}  // namespace Engine
