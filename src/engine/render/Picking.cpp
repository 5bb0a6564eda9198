/*
 * Finds what is drawn under a ray by casting it into the triangles of renderers' meshes. The
 * search over the scene gathers the renderers on the wanted layers whose world bounds the ray
 * meets, sorts them by that distance and hands them one by one to the search in a single renderer.
 * That one moves the ray into the mesh's space, asks the mesh's triangle tree and turns the answer
 * back into a world-space hit. Each hit shortens the reach for the renderers after it, so the last
 * hit kept is the nearest.
 */
#include "engine/render/Picking.h"

#include <algorithm>

#include "engine/render/Graphics.h"
#include "engine/render/ShaderTable.h"
#include "engine/render/TriangleTree.h"

namespace Engine {
namespace {

TriangleTree::Sides VisibleSides(const Renderer& renderer) {
  const Material* material = renderer.GetMaterial();
  if (!material) return TriangleTree::Sides::Front;
  CullMode cull = material->Info().passes[0].cull;
  // With material blending the material's own "_Cull" number counts instead of that of the first
  // pass.
  if (material->Info().hasMaterialBlending) cull = CullMode(int(material->GetFloat("_Cull")));
  if (cull == CullMode::None) return TriangleTree::Sides::Both;
  // Culling names the side that is hidden, the tree wants the side that can be hit: hence the
  // swap.
  return cull == CullMode::Back ? TriangleTree::Sides::Front : TriangleTree::Sides::Back;
}

}  // namespace

std::optional<RendererHit> PickRenderer(const Renderer& renderer, const Ray& ray, float maxDistance) {
  const Mesh* mesh = renderer.PickedMesh();
  const Matrix4& toWorld = renderer.Owner().LocalToWorld();
  // An object scaled to 0 along an axis has no inverse matrix to bring the ray into its space.
  if (!mesh || glm::determinant(toWorld) == 0) return std::nullopt;

  // In the mesh's space the direction keeps its length there, so that distances stay those of the world.
  Matrix4 toLocal = glm::inverse(toWorld);
  Ray local{TransformPoint(toLocal, ray.origin), TransformDirection(toLocal, ray.direction)};
  const TriangleTree& tree = TriangleTree::Of(*mesh);
  auto found = tree.Cast(local, VisibleSides(renderer), maxDistance);
  if (!found) return std::nullopt;

  const uint32_t* corner = tree.Corners(found->triangle);
  Vec3 a = mesh->positions[corner[0]], b = mesh->positions[corner[1]], c = mesh->positions[corner[2]];
  // Normals go by the inverse transpose, or uneven scaling would tilt them off the surface.
  Vec3 normal = glm::transpose(glm::mat3(toLocal)) * glm::cross(b - a, c - a);
  RendererHit hit{.renderer = const_cast<Renderer&>(renderer),
                  .point = ray.At(found->distance),
                  .normal = glm::normalize(normal),
                  .distance = found->distance,
                  .triangle = found->triangle,
                  .subMesh = tree.SubMeshOf(found->triangle)};
  // The weights of the hit blend the three corners' places; a mesh without one for each vertex
  // leaves 0.
  if (mesh->uvs.size() == mesh->positions.size()) {
    for (int i = 0; i < 3; ++i) hit.uv += mesh->uvs[corner[i]] * found->weights[i];
  }
  return hit;
}

std::optional<RendererHit> PickRenderer(const Ray& ray, uint32_t layerMask, float maxDistance) {
  std::vector<std::pair<float, const Renderer*>> candidates;
  for (const Renderer* renderer : App::Current().Service<Graphics>().Renderers()) {
    if (!renderer->IsActiveAndEnabled() || !(layerMask & Layer::Mask(renderer->Owner().GetLayer()))) continue;
    auto distance = renderer->WorldBounds().Cast(ray);
    if (distance && *distance <= maxDistance) candidates.emplace_back(*distance, renderer);
  }
  std::sort(candidates.begin(), candidates.end());
  std::optional<RendererHit> nearest;
  for (auto [distance, renderer] : candidates) {
    // No later box can hold anything nearer. After a hit at 3, a box met at 2.8 is still tried,
    // one at 3.5 ends the search.
    if (distance > maxDistance) break;
    if (auto hit = PickRenderer(*renderer, ray, maxDistance)) {
      maxDistance = hit->distance;
      nearest = hit;
    }
  }
  return nearest;
}

}  // namespace Engine
