/*
 * Sorts measured points by height into level surfaces and turns each one that has grown into a
 * plane with a mesh. Add marks the 10 cm cell that a point falls in; UpdatePlanes compares the
 * cell counts with those last shown and rebuilds only what differs. A surface keeps the height of
 * its first point, so later ones within 1.5 cm don't shift it.
 */
#include "engine/ar/SurfaceMap.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr float Thickness = 0.015f;     // of what counts as one surface
constexpr size_t SmallestSurface = 12;  // cells

}  // namespace

void SurfaceMap::Add(Vec3 point, Vec3 normal) {
  if (normal.y < 0.98f) return;
  auto found = std::find_if(surfaces_.begin(), surfaces_.end(), [&](const Surface& surface) {
    return std::abs(surface.height - point.y) < Thickness;
  });
  if (found == surfaces_.end()) found = surfaces_.insert(found, {++lastId_, point.y, {}});
  // Floor, not a cast: x = -0.05 gives cell -1, where a cast would give 0 and lay both sides of
  // the origin into one cell.
  found->cells.insert({int(std::floor(point.x / CellSize)), int(std::floor(point.z / CellSize))});
}

float SurfaceMap::UpdatePlanes(std::vector<ARPlane>& planes) {
  float newArea = 0;
  for (Surface& surface : surfaces_) {
    size_t count = surface.cells.size();
    if (count < SmallestSurface || count == surface.shown) continue;
    // Cells are only added, so the difference can't be negative: 12 cells shown and then 15 give
    // 0.03 square metres.
    newArea += float(count - surface.shown) * CellSize * CellSize;
    surface.shown = count;
    auto plane =
        std::find_if(planes.begin(), planes.end(), [&](auto& known) { return known.id == surface.id; });
    if (plane == planes.end()) plane = planes.insert(plane, ARPlane{surface.id});
    plane->surface = {Up, {0, surface.height, 0}};
    plane->area = float(count) * CellSize * CellSize;
    plane->seen = MakeNet(surface);
  }
  return newArea;
}

MeshPtr SurfaceMap::MakeNet(const Surface& surface) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Surface";
  auto& indices = mesh->subMeshes.emplace_back().indices;
  std::map<Cell, uint32_t> corners;
  auto cornerAt = [&](int x, int z) {
    auto [place, isNew] = corners.try_emplace({x, z}, uint32_t(mesh->positions.size()));
    if (isNew) {
      int around = 0;
      for (Cell cell : {Cell(x, z), Cell(x - 1, z), Cell(x, z - 1), Cell(x - 1, z - 1)}) {
        around += surface.cells.contains(cell);
      }
      mesh->positions.push_back({x * CellSize, surface.height, z * CellSize});
      mesh->normals.push_back(Up);
      mesh->uvs.push_back({x * CellSize, z * CellSize});
      // Opaque only where all four cells around the corner were seen, so the net fades out towards
      // its border.
      mesh->colors.push_back(Color::White.WithAlpha(around == 4 ? 1 : 0));
    }
    return place->second;
  };
  for (auto [x, z] : surface.cells) {
    uint32_t a = cornerAt(x, z), b = cornerAt(x, z + 1), c = cornerAt(x + 1, z + 1), d = cornerAt(x + 1, z);
    indices.insert(indices.end(), {a, b, c, a, c, d});
  }
  return mesh;
}

}  // namespace Engine
