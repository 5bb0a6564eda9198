/*
 * Builds the basic meshes from two pieces: flat quads, and profiles of radius and height turned
 * about the y axis. Make prepares an empty mesh, lets the shape's own function append to it and
 * works out the tangents at the end. The shapes without parameters are built at the first call and
 * then shared by all callers, so a change to one shows wherever it is used; Torus builds a new
 * mesh each time.
 */
#include <cmath>

#include "engine/render/Mesh.h"

namespace Engine::Shapes {
namespace {

struct ProfilePoint {
  float radius, height;
  Vec2 normal;  // outwards, up
};

// `right` and `up` are whole edges, not halves. The normal has to point along cross(up, right), as
// the winding of the two triangles does.
void AddQuad(Mesh& mesh, Vec3 center, Vec3 right, Vec3 up, Vec3 normal) {
  uint32_t first = mesh.positions.size();
  for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
    mesh.positions.push_back(center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f));
    mesh.normals.push_back(normal);
    mesh.uvs.push_back(corner);
  }
  for (uint32_t index : {0, 1, 2, 0, 2, 3}) mesh.subMeshes[0].indices.push_back(first + index);
}

// A surface of revolution about the y axis; the profile runs from the bottom to the top.
void Revolve(Mesh& mesh, const std::vector<ProfilePoint>& profile, int segments) {
  // Counting from here lets several surfaces share one mesh.
  uint32_t first = mesh.positions.size();
  uint32_t rows = profile.size();
  // One column more than there are segments: the last repeats the first one's positions but has u
  // = 1, so the texture doesn't run backwards across the seam. The profile needs at least two
  // points, as v divides by rows - 1.
  for (int column = 0; column <= segments; ++column) {
    float angle = 2 * Pi * (column % segments) / segments;  // the seam's two sides meet exactly
    Vec3 outwards(std::sin(angle), 0, -std::cos(angle));
    for (uint32_t row = 0; row < rows; ++row) {
      const ProfilePoint& point = profile[row];
      mesh.positions.push_back(outwards * point.radius + Vec3(0, point.height, 0));
      mesh.normals.push_back(outwards * point.normal.x + Vec3(0, point.normal.y, 0));
      mesh.uvs.push_back({float(column) / segments, float(row) / (rows - 1)});
    }
  }
  auto& indices = mesh.subMeshes[0].indices;
  for (int column = 0; column < segments; ++column) {
    for (uint32_t row = 0; row + 1 < rows; ++row) {
      uint32_t a = first + column * rows + row, b = a + rows;  // b lies to the right of a, seen from outside
      // At a radius of 0 a whole ring falls into one point, and one triangle of each pair would
      // have no area. A sphere with 25 bands and 32 segments thus has 32 * (50 - 2) = 1536
      // triangles.
      if (profile[row + 1].radius > 0) indices.insert(indices.end(), {a, a + 1, b + 1});
      if (profile[row].radius > 0) indices.insert(indices.end(), {a, b + 1, b});
    }
  }
}

std::vector<ProfilePoint> Arc(float radius, float centerHeight, float fromDegrees, float toDegrees,
                              int steps) {
  std::vector<ProfilePoint> points;
  for (int i = 0; i <= steps; ++i) {
    float angle = ToRadians(fromDegrees + (toDegrees - fromDegrees) * i / steps);
    Vec2 normal(std::cos(angle), std::sin(angle));
    // The cosine of 90 degrees isn't exactly 0 in floats; Revolve's test for poles needs a true 0.
    bool isPole = std::abs(normal.x) < 1e-5f;
    points.push_back({isPole ? 0 : radius * normal.x, centerHeight + radius * normal.y, normal});
  }
  return points;
}

template <class Build>
MeshPtr Make(const char* name, Build build) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = name;
  // AddQuad and Revolve write to sub-mesh 0, so it has to exist before they run.
  mesh->subMeshes.resize(1);
  build(*mesh);
  mesh->RecalculateTangents();
  return mesh;
}

constexpr int Segments = 32;

}  // namespace

MeshPtr Cube() {
  static const MeshPtr mesh = Make("Cube", [](Mesh& cube) {
    // Every side has four vertices of its own, since neighbours differ in their normals; shared
    // ones would shade the edges round.
    for (int side = 0; side < 4; ++side) {
      Quaternion turn = FromEuler({0, side * 90.0f, 0});
      Vec3 normal = turn * Vec3(0, 0, -1);
      AddQuad(cube, normal * 0.5f, turn * Right, Up, normal);
    }
    AddQuad(cube, Up * 0.5f, Right, Forward, Up);
    AddQuad(cube, Up * -0.5f, Right, -Forward, -Up);
  });
  return mesh;
}

MeshPtr Sphere() {
  static const MeshPtr mesh =
      Make("Sphere", [](Mesh& sphere) { Revolve(sphere, Arc(0.5f, 0, -90, 90, 25), Segments); });
  return mesh;
}

MeshPtr Cylinder() {
  static const MeshPtr mesh = Make("Cylinder", [](Mesh& cylinder) {
    // Caps and wall are separate surfaces so that the rims stay sharp. The profile's direction
    // decides which way a surface faces: the bottom runs from the axis outwards, the top back to
    // it.
    Revolve(cylinder, {{0, -1, {0, -1}}, {0.5f, -1, {0, -1}}}, Segments);
    Revolve(cylinder, {{0.5f, -1, {1, 0}}, {0.5f, 1, {1, 0}}}, Segments);
    Revolve(cylinder, {{0.5f, 1, {0, 1}}, {0, 1, {0, 1}}}, Segments);
  });
  return mesh;
}

MeshPtr Capsule() {
  static const MeshPtr mesh = Make("Capsule", [](Mesh& capsule) {
    auto profile = Arc(0.5f, -0.5f, -90, 0, 10), top = Arc(0.5f, 0.5f, 0, 90, 10);
    // The straight wall is the band between the end of the lower arc at height -0.5 and the start
    // of the upper one at 0.5.
    profile.insert(profile.end(), top.begin(), top.end());
    Revolve(capsule, profile, Segments);
  });
  return mesh;
}

MeshPtr Plane() {
  static const MeshPtr mesh =
      Make("Plane", [](Mesh& plane) { AddQuad(plane, Zero, Right * 10.0f, Forward * 10.0f, Up); });
  return mesh;
}

MeshPtr Quad() {
  static const MeshPtr mesh = Make("Quad", [](Mesh& quad) { AddQuad(quad, Zero, Right, Up, -Forward); });
  return mesh;
}

MeshPtr Cone() {
  static const MeshPtr mesh = Make("Cone", [](Mesh& cone) {
    // At right angles to the side, which goes 0.5 inwards while it rises 1: (1, 0.5) times (-0.5,
    // 1) gives 0.
    Vec2 slope = glm::normalize(Vec2(1, 0.5f));
    Revolve(cone, {{0, 0, {0, -1}}, {0.5f, 0, {0, -1}}}, Segments);
    // Rings closer and closer to the top: a single long triangle for each side would show as a flat facet.
    Revolve(cone,
            {{0.5f, 0, slope},
             {0.25f, 0.5f, slope},
             {0.12f, 0.76f, slope},
             {0.06f, 0.88f, slope},
             {0.03f, 0.94f, slope},
             {0, 1, slope}},
            Segments);
  });
  return mesh;
}

MeshPtr Torus(float radius, float thickness) {
  return Make("Torus", [&](Mesh& torus) {
    auto profile = Arc(thickness / 2, 0, -180, 180, 16);
    // Moves the full circle of the tube away from the axis; `radius` leads to the middle of the
    // tube, `thickness` is its whole width.
    for (ProfilePoint& point : profile) point.radius += radius;
    Revolve(torus, profile, 48);
  });
}

}  // namespace Engine::Shapes
