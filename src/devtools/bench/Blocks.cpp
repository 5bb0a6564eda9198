/*
 * Builds simple solid blocks, each an object with a mesh, a material of its own and a collider to
 * match its shape. AddBlock is the way in: it gets a mesh from MeshOf, which takes boxes and balls
 * from the engine and has Extrude build wedges and prisms from an outline. AddBlocks calls it to
 * set out a few samples under one parent.
 */
#include "devtools/bench/Blocks.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

namespace {

// An outline (x, y), clockwise as seen from the front (-z), with flat faces and one metre of depth.
MeshPtr Extrude(const std::vector<Vec2>& outline) {
  auto mesh = std::make_shared<Mesh>();
  std::vector<uint32_t>& indices = mesh->subMeshes.emplace_back().indices;
  // Each face gets corners of its own, so that normals are not averaged across edges and the faces
  // stay flat. The triangles fan out from the first corner, which needs a convex face: four
  // corners give (0, 1, 2) and (0, 2, 3).
  auto addFace = [&](const std::vector<Vec3>& corners) {
    uint32_t first = uint32_t(mesh->positions.size());
    mesh->positions.insert(mesh->positions.end(), corners.begin(), corners.end());
    for (uint32_t i = 2; i < corners.size(); ++i)
      indices.insert(indices.end(), {first, first + i - 1, first + i});
  };
  std::vector<Vec3> front, back;
  for (Vec2 corner : outline) front.emplace_back(corner, -0.5f);
  // Reversed, so that the back winds clockwise as seen from behind.
  for (size_t i = outline.size(); i-- > 0;) back.emplace_back(outline[i], 0.5f);
  addFace(front);
  addFace(back);
  for (size_t i = 0; i < outline.size(); ++i) {
    Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    addFace({{a, -0.5f}, {a, 0.5f}, {b, 0.5f}, {b, -0.5f}});
  }
  mesh->uvs.resize(mesh->positions.size());
  mesh->RecalculateNormals();
  mesh->MarkChanged();
  return mesh;
}

MeshPtr MeshOf(BlockShape shape) {
  switch (shape) {
    case BlockShape::Box:
      return Shapes::Cube();
    case BlockShape::Ball:
      return Shapes::Sphere();
    case BlockShape::Wedge:
      return Extrude({{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, -0.5f}});
    case BlockShape::Prism:
      return Extrude({{-0.5f, -0.5f}, {0, 0.5f}, {0.5f, -0.5f}});
  }
  return nullptr;
}

}  // namespace

SceneObject& AddBlock(SceneObject& parent, const std::string& name, BlockShape shape, Color color,
                      Vec3 position, Vec3 scale) {
  SceneObject& block = parent.GetApp().CreateObject(name, &parent);
  block.SetLocalPosition(position);
  block.SetLocalScale(scale);
  auto& renderer = block.AddComponent<MeshRenderer>();
  renderer.mesh = MeshOf(shape);
  auto material = std::make_shared<Material>("Standard", name);
  material->SetColor(color);
  renderer.SetMaterial(material);
  if (shape == BlockShape::Box) {
    block.AddComponent<BoxCollider>();
  } else if (shape == BlockShape::Ball) {
    block.AddComponent<SphereCollider>();
  } else {
    block.AddComponent<MeshCollider>().mesh = renderer.mesh;
  }
  return block;
}

void AddBlocks(SceneObject& parent) {
  const Color blue(0.25f, 0.52f, 0.86f), coral(0.92f, 0.45f, 0.36f), green(0.36f, 0.7f, 0.48f),
      yellow(0.95f, 0.76f, 0.3f);
  // Positions are centres: a height of half the vertical scale puts the underside at the parent's
  // zero, as 0.25 does for the plank, 0.5 high.
  AddBlock(parent, "Cube", BlockShape::Box, blue, {-1.5f, 0.5f, 0});
  AddBlock(parent, "Plank", BlockShape::Box, yellow, {0.5f, 0.25f, 1.5f}, {2, 0.5f, 1});
  AddBlock(parent, "Triangle", BlockShape::Wedge, coral, {0.25f, 0.5f, 0});
  AddBlock(parent, "Prism", BlockShape::Prism, green, {2, 0.5f, 0});
  AddBlock(parent, "Ball", BlockShape::Ball, yellow, {-1.5f, 0.5f, 1.75f});
}

}  // namespace Mokura::DevTools
