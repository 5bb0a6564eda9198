/*
 * Turns a row of points into a flat ribbon mesh, built anew for the view point on each Collect.
 * The points go to world space, equal neighbours are dropped, and each one left becomes two
 * vertices, half a width to either side, joined to the pair before by two triangles. The result is
 * compared with the mesh kept in ribbon_, which is marked as changed only if it differs.
 */
#include "engine/render/LineRenderer.h"

#include <algorithm>

#include "engine/render/View.h"

namespace Engine {
namespace {

Vec3 Direction(Vec3 from, Vec3 to) {
  Vec3 way = to - from;
  float length = glm::length(way);
  return length > 0 ? way / length : Vec3(0);
}

// Across the line at a point, as seen by the camera; longer in a bend, so that the ribbon keeps its width.
Vec3 Side(Vec3 before, Vec3 after, Vec3 toCamera) {
  // An end of the line has a direction on one side only and borrows it for the other. The side is
  // divided by the cosine of half the bend: at a right angle by 0.71, which makes it 1.41 times as
  // long. The limit of 0.4 stops sharp bends at 2.5 times.
  if (before == Vec3(0)) before = after;
  if (after == Vec3(0)) after = before;
  Vec3 sideBefore = glm::cross(before, toCamera), sideAfter = glm::cross(after, toCamera);
  float lengthBefore = glm::length(sideBefore), lengthAfter = glm::length(sideAfter);
  // The line runs straight towards the camera here and has no side: the ribbon shrinks to a point.
  if (lengthBefore < 1e-6f || lengthAfter < 1e-6f) return Vec3(0);
  sideBefore /= lengthBefore;
  sideAfter /= lengthAfter;
  Vec3 middle = sideBefore + sideAfter;
  float length = glm::length(middle);
  // The line turns right back, so the two sides cancel out and there is no middle to follow.
  if (length < 1e-3f) return sideBefore;
  middle /= length;
  return middle / std::max(glm::dot(middle, sideBefore), 0.4f);
}

}  // namespace

LineRenderer::LineRenderer() {
  // One material for all lines that aren't given another: changing it in place changes each of
  // them.
  static const auto plain = std::make_shared<Material>("Mokura/Line", "Line");
  materials = {plain};
  castsShadows = receivesShadows = false;
}

Bounds LineRenderer::WorldBounds() const {
  Bounds bounds;
  for (Vec3 point : points) bounds.Add(isInWorldSpace ? point : Owner().ToWorld(point));
  if (bounds.IsEmpty()) return bounds;
  Vec3 margin(std::max(startWidth, endWidth));
  return {bounds.min - margin, bounds.max + margin};
}

void LineRenderer::Collect(const ViewPoint& from, std::vector<DrawItem>& items) {
  std::vector<Vec3> way;
  for (Vec3 point : points) {
    if (!isInWorldSpace) point = Owner().ToWorld(point);
    // Equal neighbours have no direction between them, and a line of nothing else would have no
    // length to divide by below.
    if (way.empty() || way.back() != point) way.push_back(point);
  }
  if (isLoop && way.size() > 2 && way.back() != way.front()) way.push_back(way.front());
  if (way.size() < 2) return;

  std::vector<float> distance(way.size(), 0);
  for (size_t i = 1; i < way.size(); ++i) distance[i] = distance[i - 1] + glm::distance(way[i - 1], way[i]);

  Mesh mesh;
  mesh.subMeshes.resize(1);
  for (size_t i = 0; i < way.size(); ++i) {
    Vec3 before = i > 0 ? Direction(way[i - 1], way[i]) : Vec3(0);
    Vec3 after = i + 1 < way.size() ? Direction(way[i], way[i + 1]) : Vec3(0);
    // The first and last points of a closed loop are the same place. Each takes its missing
    // direction from across the seam, so that the ribbon's ends meet.
    if (isLoop && i == 0) before = Direction(way[way.size() - 2], way[0]);
    if (isLoop && i + 1 == way.size()) after = Direction(way[0], way[1]);
    Vec3 toCamera = from.isOrthographic ? -from.forward : Direction(way[i], from.position);
    float along = distance[i] / distance.back();
    Vec3 side = Side(before, after, toCamera) * Lerp(startWidth, endWidth, along) * 0.5f;
    mesh.positions.insert(mesh.positions.end(), {way[i] - side, way[i] + side});
    float u = repeatsTexture ? distance[i] : along;
    mesh.uvs.insert(mesh.uvs.end(), {{u, 0}, {u, 1}});
    mesh.colors.insert(mesh.colors.end(), 2, Lerp(startColor, endColor, along));
    if (i == 0) continue;
    // For the second point next is 2 and last is 0, which gives the triangles 0, 1, 3 and 0, 3, 2.
    uint32_t next = i * 2, last = next - 2;
    mesh.subMeshes[0].indices.insert(mesh.subMeshes[0].indices.end(),
                                     {last, last + 1, next + 1, last, next + 1, next});
  }
  if (!*ribbon_) ribbon_ = std::make_shared<Mesh>();
  Mesh& shown = **ribbon_;
  // The indices follow from the number of points alone, so they need no comparison of their own.
  if (shown.positions != mesh.positions || shown.uvs != mesh.uvs || shown.colors != mesh.colors) {
    shown.positions.swap(mesh.positions);
    shown.uvs.swap(mesh.uvs);
    shown.colors.swap(mesh.colors);
    shown.subMeshes.swap(mesh.subMeshes);
    shown.MarkChanged();
  }
  // The vertices are in world space already, hence the identity matrix.
  CollectMesh(shown, Matrix4(1), WorldBounds(), items);
}

}  // namespace Engine
