#pragma once
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// Shapes the app's built-in objects: parts with soft edges, put together to one mesh with one material after
// another. Metres; parts are made in their own frame and stand where `At` says.
class ObjectBuilder {
 public:
  explicit ObjectBuilder(std::string name) : name_(std::move(name)) {}

  // What follows moves by itself, about that point.
  ObjectBuilder& MovingPart(std::string name, Engine::Vec3 pivot = Engine::Zero);

  // For the parts that follow.
  ObjectBuilder& Use(const Engine::MaterialPtr& material);
  ObjectBuilder& At(Engine::Vec3 position, Engine::Vec3 degrees = Engine::Zero);

  // Centred. `puff` bulges the two largest sides, as a cushion does.
  void Box(Engine::Vec3 size, float rounding = 0.01f, float puff = 0);
  // A surface of revolution about the y axis: (radius, height) from the bottom to the top.
  void Lathe(const std::vector<Engine::Vec2>& profile, int sides = 32);
  void Tube(const std::vector<Engine::Vec3>& path, float radius, int sides = 10);
  // A bent strip, seen from both sides, as wide as `width` says from 0 to 1 along the path.
  void Leaf(const std::vector<Engine::Vec3>& path, float width);
  // A flat outline (x, y), counter-clockwise as seen from the front, given depth along z and centred there.
  void Slab(const std::vector<Engine::Vec2>& outline, float depth);
  // A soft surface through rings of equally many points, around the middle of each.
  void Loft(const std::vector<std::vector<Engine::Vec3>>& rings);
  // Flat triangles, three corners each, that face away from a point.
  void Facets(const std::vector<Engine::Vec3>& corners, Engine::Vec3 inside);

  // The object, centred on its origin, with a box around it. It is built as seen from -z, and turned here so
  // that its front is its +z side. Its looks are its first child, "Model", and the moving parts are children
  // of that.
  Engine::SceneObject& Finish();

  // What there is so far of the last moving part, or of the whole: a sub-mesh for each material.
  const Engine::Mesh& Shape() const { return pieces_.back().mesh; }
  const std::vector<Engine::MaterialPtr>& Materials() const { return pieces_.back().materials; }

 private:
  struct Vertex {
    Engine::Vec3 position, normal;
    Engine::Vec2 uv;
  };
  uint32_t Add(const Vertex& vertex);
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c);  // turned so that it faces along its normals
  void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) { AddTriangle(a, b, c), AddTriangle(a, c, d); }

  struct Piece {
    std::string name;
    Engine::Vec3 pivot;
    Engine::Mesh mesh{};
    std::vector<Engine::MaterialPtr> materials{};
  };

  std::string name_;
  std::vector<Piece> pieces_{{"Model", Engine::Zero}};
  size_t part_ = 0;  // the sub-mesh that grows, of the last piece
  Engine::Matrix4 place_{1};
};

// Points on a smooth curve through these.
std::vector<Engine::Vec3> Curve(const std::vector<Engine::Vec3>& through, int steps = 5);

// A movement of one moving part, with a soft start and end, and back again if it `returns`. Several parts may
// move in one clip. Rotations are x, y, z, w; see Turned.
void AddClip(Engine::SceneObject& object, std::string name, Engine::ClipTrack::Property property,
             std::string part, Engine::Vec4 from, Engine::Vec4 to, float seconds, bool returns = false);
Engine::Vec4 Turned(Engine::Vec3 degrees);
// Gives the part another frame to be turned in; it looks the same.
void TurnFrame(Engine::SceneObject& part, Engine::Vec3 degrees);
// What the object does, as a JSON list of the components that the app will give it.
void AddComponents(Engine::SceneObject& object, std::string_view list);
