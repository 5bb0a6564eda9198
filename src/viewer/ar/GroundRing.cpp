/*
 * Builds flat rings out of bands with soft edges and puts them into the scene, alone or as a pair
 * that marks a place. The two meshes are made at the first call and shared by all rings, while
 * each ring gets its own material and so its own colour. The pair starts with the broken ring
 * shown and the whole one hidden; switching between them is left to the caller.
 */
#include "viewer/ar/GroundRing.h"

#include <cmath>

#include "engine/scene/App.h"

namespace Mokura::Viewer {

namespace {

constexpr int segments = 96;

// A strip around the centre, from one distance and strength to the next one.
void AddBand(Mesh& mesh, float from, float to, float alphaFrom, float alphaTo, int piece, int gap) {
  for (int i = 0; i < segments; ++i) {
    // With a piece of 8 and a gap of 4, segments 0 to 7 are drawn and 8 to 11 left out. The 96
    // segments are a multiple of 12, so eight equal pieces close the circle.
    if (gap > 0 && i % (piece + gap) >= piece) continue;
    auto first = uint32_t(mesh.positions.size());
    for (int side = 0; side < 2; ++side) {
      float angle = 2 * Pi * float(i + side) / segments;
      Vec3 direction(std::sin(angle), 0, std::cos(angle));
      mesh.positions.push_back(direction * from);
      mesh.positions.push_back(direction * to);
      mesh.colors.push_back(Color::White.WithAlpha(alphaFrom));
      mesh.colors.push_back(Color::White.WithAlpha(alphaTo));
    }
    auto& indices = mesh.subMeshes[0].indices;
    // Corners 0 and 1 are the near and far end at the first angle, 2 and 3 those at the next one.
    // Both triangles share the diagonal from 0 to 3.
    for (uint32_t corner : {0u, 1u, 3u, 0u, 3u, 2u}) indices.push_back(first + corner);
  }
}

MeshPtr MakeRing(bool isWhole) {
  constexpr float inner = 0.945f, edge = 0.012f;  // the edges are soft: from afar they don't flicker
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Ring";
  mesh->subMeshes.resize(1);
  int piece = 8, gap = isWhole ? 0 : 4;
  if (isWhole) AddBand(*mesh, 0, inner - edge, 0.06f, 0.22f, piece, gap);
  AddBand(*mesh, inner - edge, inner, 0, 1, piece, gap);
  AddBand(*mesh, inner, 1 - edge, 1, 1, piece, gap);
  AddBand(*mesh, 1 - edge, 1, 1, 0, piece, gap);
  mesh->normals.assign(mesh->positions.size(), Up);
  mesh->MarkChanged();
  return mesh;
}

}  // namespace

MeshRenderer& AddGroundRing(SceneObject& parent, const char* name, Color color, bool isWhole) {
  static const MeshPtr whole = MakeRing(true), broken = MakeRing(false);
  SceneObject& object = parent.GetApp().CreateObject(name, &parent);
  object.SetLayer(Layer::Tools);
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.mesh = isWhole ? whole : broken;
  auto material = std::make_shared<Material>("Mokura/Line", name);
  material->SetColor(color);
  renderer.SetMaterial(material);
  renderer.castsShadows = renderer.receivesShadows = false;
  renderer.sortingOrder = -50;  // below the project, over the ground
  return renderer;
}

PlacementMark AddPlacementMark(SceneObject& parent, float unitsPerMetre) {
  SceneObject& object = parent.GetApp().CreateObject("PlacementIndicator", &parent);
  object.SetLocalScale(Vec3(0.25f * unitsPerMetre));
  SceneObject& searching = AddGroundRing(object, "Searching", {0.82f, 0.84f, 0.87f, 0.9f}, false).Owner();
  SceneObject& found = AddGroundRing(object, "Found", PlacementMark::color, true).Owner();
  found.SetActive(false);
  return {object, searching, found};
}

ARPose PlaceBefore(const SceneObject& camera) {
  // The scale of the camera's parent turns metres into world units. For a level view the mark's
  // upper side turns about 59 degrees from upright towards the camera, as its direction is 0.6 up
  // and 1 back.
  float distance = 1.7f * camera.Parent()->WorldScale().x;
  Vec3 forward = camera.ForwardDirection();
  return {camera.Position() + forward * distance, FromTo(Up, glm::normalize(Up * 0.6f - forward))};
}

}  // namespace Mokura::Viewer
