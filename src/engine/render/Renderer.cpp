/*
 * Keeps renderers listed with the graphics service while they are enabled, and turns a mesh with
 * its materials into draw items. It also swaps a shared material for a copy of the renderer's own
 * when someone wants to change it.
 */
#include "engine/render/Renderer.h"

#include <algorithm>

#include "engine/render/Graphics.h"
#include "engine/render/View.h"

namespace Engine {

void Renderer::OnComponentEnabled() { GetApp().Service<Graphics>().Add(*this); }
void Renderer::OnComponentDisabled() { GetApp().Service<Graphics>().Remove(*this); }

Material& Renderer::OwnMaterial(size_t index) {
  if (materials.size() <= index) materials.resize(index + 1);
  MaterialPtr& place = materials[index];
  auto& own = *ownMaterials_;
  // Only a material that this renderer copied itself counts as its own. One put in that place from
  // elsewhere is copied again, so that changes don't reach other users of it.
  if (!place || std::find(own.begin(), own.end(), place.get()) == own.end()) {
    place = place ? std::make_shared<Material>(*place) : std::make_shared<Material>();
    if (!place->name.ends_with(" (Instance)")) place->name += " (Instance)";
    own.push_back(place.get());
  }
  return *place;
}

void Renderer::CollectMesh(const Mesh& mesh, const Matrix4& toWorld, const Bounds& bounds,
                           std::vector<DrawItem>& items) {
  static const Material plain;
  if (mesh.subMeshes.empty() || mesh.positions.empty()) return;
  uint32_t last = mesh.subMeshes.size() - 1;
  // Three sub-meshes with one material give three items with that material; one sub-mesh with two
  // materials gives two items of sub-mesh 0.
  uint32_t count = std::max<size_t>(mesh.subMeshes.size(), materials.size());
  for (uint32_t i = 0; i < count; ++i) {
    const Material* material =
        materials.empty() ? nullptr : materials[std::min<size_t>(i, materials.size() - 1)].get();
    items.push_back({.mesh = &mesh,
                     .subMesh = std::min(i, last),
                     .material = material ? material : &plain,
                     .toWorld = toWorld,
                     .bounds = bounds,
                     .color = color,
                     .order = sortingOrder,
                     .castsShadows = castsShadows,
                     .receivesShadows = receivesShadows});
  }
}

}  // namespace Engine
