/*
 * Builds a flat disc from rings of vertices and lets their alpha fall from 1 to 0 towards the rim,
 * so its material has to blend by vertex colour.
 */
#include "viewer/environment/SoftDisc.h"

#include <cmath>

namespace Mokura::Viewer {

MeshPtr MakeSoftDisc(float radius, float solid) {
  constexpr uint32_t segments = 64, rings = 10;
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Ground";
  SubMesh part;
  for (uint32_t ring = 0; ring <= rings; ++ring) {
    // Ring 0 puts all its vertices in the centre. With solid 0.5, ring 5 lies at 0.75 and has the
    // alpha 0.5.
    float share = float(ring) / rings, distance = ring == 0 ? 0 : solid + (1 - solid) * share;
    float alpha = ring == 0 ? 1 : 1 - share * share * (3 - 2 * share);
    for (uint32_t segment = 0; segment < segments; ++segment) {
      float angle = 2 * Pi * float(segment) / segments;
      mesh->positions.push_back(Vec3(std::sin(angle), 0, std::cos(angle)) * distance * radius);
      mesh->colors.push_back(Color::White.WithAlpha(alpha));
      if (ring == rings) continue;
      // The remainder joins the last segment to the first.
      uint32_t next = (segment + 1) % segments, row = ring * segments, outer = row + segments;
      part.indices.insert(part.indices.end(), {row + segment, outer + segment, outer + next, row + segment,
                                               outer + next, row + next});
    }
  }
  mesh->subMeshes = {part};
  mesh->normals.assign(mesh->positions.size(), Up);
  mesh->MarkChanged();
  return mesh;
}

}  // namespace Mokura::Viewer
