/*
 * Makes the meshes and materials of the handles in code. The two meshes are built on the first
 * call and then shared, so a change to one shows wherever it is used; materials are new on each
 * call and can be changed one by one. ButtonMaterial paints a picture whose circle fits the
 * texture coordinates of HandleDisc.
 */
#include "editor/gizmo/HandleLooks.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/UIAtlas.h"

namespace Mokura::Editor {

namespace {

// Needs subMeshes[0] in the target and reads only that one of the part.
void Append(Mesh& mesh, const Mesh& part, Vec3 place, Vec3 scale, Color color) {
  // Taken before anything is added: the part's indices count from 0 and are moved up by this much.
  auto first = uint32_t(mesh.positions.size());
  for (size_t i = 0; i < part.positions.size(); ++i) {
    mesh.positions.push_back(place + part.positions[i] * scale);
    mesh.normals.push_back(part.normals[i]);
    // The dot product runs from -1 to 1, so the light stays between 0.6 and 1 and needs no
    // clamping.
    float light = 0.8f + 0.2f * glm::dot(part.normals[i], glm::normalize(Vec3(0.3f, 0.8f, 0.5f)));
    mesh.colors.push_back({color.r * light, color.g * light, color.b * light, 1});
  }
  for (uint32_t index : part.subMeshes[0].indices) mesh.subMeshes[0].indices.push_back(first + index);
}

}  // namespace

MeshPtr HandleDisc() {
  static const MeshPtr disc = [] {
    constexpr uint32_t edges = 48;
    auto mesh = std::make_shared<Mesh>();
    mesh->name = "Handle";
    mesh->positions = {Vec3(0)};
    mesh->uvs = {{0.5f, 0.5f}};
    mesh->subMeshes.resize(1);
    for (uint32_t i = 0; i < edges; ++i) {
      float angle = 2 * Pi * float(i) / edges;
      Vec2 spot = Vec2(std::sin(angle), std::cos(angle)) * 0.5f;
      mesh->positions.emplace_back(spot, 0);
      mesh->uvs.push_back(spot + 0.5f);
      // Vertex 0 is the centre and 1 to 48 are the rim. The remainder closes the circle: for i =
      // 47 the triangle is 0, 48, 1.
      for (uint32_t index : {0u, i + 1, (i + 1) % edges + 1}) mesh->subMeshes[0].indices.push_back(index);
    }
    mesh->normals.assign(mesh->positions.size(), -Forward);
    mesh->MarkChanged();
    return mesh;
  }();
  return disc;
}

MeshPtr LiftArrow() {
  static const MeshPtr arrow = [] {
    auto mesh = std::make_shared<Mesh>();
    mesh->name = "Arrow";
    mesh->subMeshes.resize(1);
    Append(*mesh, *Shapes::Cylinder(), {0, 0.35f, 0}, {0.24f, 0.35f, 0.24f}, axisColors[1]);
    Append(*mesh, *Shapes::Cone(), {0, 0.6f, 0}, {0.7f, 0.7f, 0.7f}, axisColors[1]);
    mesh->MarkChanged();
    return mesh;
  }();
  return arrow;
}

MaterialPtr HandleMaterial(Color color, TexturePtr texture) {
  auto material = std::make_shared<Material>("Mokura/Handle");
  material->SetColor(color);
  material->SetMainTexture(std::move(texture));
  return material;
}

MaterialPtr ButtonMaterial(Icon icon, Color color) {
  constexpr int size = 128, iconSize = 72;
  constexpr float rim = 8;
  Picture symbol = DrawIcon(icon, iconSize), picture(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      float toEdge = size / 2 - glm::length(Vec2(x + 0.5f, y + 0.5f) - Vec2(size / 2));
      // Full white up to 7.5 pixels from the edge, none from 8.5 on, and a soft step between.
      // Pixels outside the circle are white too.
      float white = Clamp01(rim + 0.5f - toEdge);
      // Centres the symbol: (128 - 72) / 2 = 28, so it covers the pixels 28 to 99.
      int symbolX = x - (size - iconSize) / 2, symbolY = y - (size - iconSize) / 2;
      if (std::min(symbolX, symbolY) >= 0 && std::max(symbolX, symbolY) < iconSize) {
        white = std::max(white, symbol.At(symbolX, symbolY).a);
      }
      picture.Set(x, y, Lerp(color, Color::White, white));
    }
  }
  auto texture = std::make_shared<Texture>(std::move(picture), "Handle");
  texture->wrap = TextureWrap::Clamp;
  MaterialPtr material = HandleMaterial(Color::White, std::move(texture));
  material->SetColor("_OccludeColor", Color::White.WithAlpha(0.75f));
  return material;
}

}  // namespace Mokura::Editor
