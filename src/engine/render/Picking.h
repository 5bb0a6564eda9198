#pragma once
#include <cmath>
#include <optional>

#include "engine/render/Renderer.h"

namespace Engine {

// Where a ray meets a drawn mesh.
struct RendererHit {
  Ref<Renderer> renderer;
  Vec3 point{0};
  Vec3 normal{0, 1, 0};  // of the triangle
  float distance = 0;
  uint32_t triangle = 0;  // counted over all sub-meshes
  uint32_t subMesh = 0;
  Vec2 uv{0};
};

// Finds what is drawn under a ray, without any collider: the nearest active mesh or skinned mesh on those
// layers, as it stands now. What the material hides from behind isn't hit from behind. The first ray at a
// mesh sorts its triangles; later ones are quick.
std::optional<RendererHit> PickRenderer(const Ray& ray, uint32_t layerMask = Layer::AllButTools,
                                        float maxDistance = INFINITY);
// One renderer, whatever its layer.
std::optional<RendererHit> PickRenderer(const Renderer& renderer, const Ray& ray,
                                        float maxDistance = INFINITY);

}  // namespace Engine
