/*
 * Builds ten models, five basic shapes and five parts of buildings. Each function fills a local
 * ObjectBuilder, in which Use and At stay in force for the shapes that follow, and returns the
 * object that Finish hands over. Arc supplies the rounded pieces, in points of radius and height
 * for Lathe or of width and height for Slab. Only the door goes on after Finish, since its clips
 * and components are put on the finished object.
 */
#include "Architecture.h"

#include <cmath>

#include "ObjectBuilder.h"
#include "Palette.h"

using namespace Engine;

namespace {

// Gives steps + 1 points, both ends included, with angles in degrees counted from the x axis
// towards y. Arc(0.5f, {0, 0}, -90, 90, 24) starts at (0, -0.5), passes (0.5, 0) and ends at (0,
// 0.5). With from above to, the curve runs backwards, as the inside of the arch needs.
std::vector<Vec2> Arc(float radius, Vec2 center, float from, float to, int steps) {
  std::vector<Vec2> points;
  for (int i = 0; i <= steps; ++i) {
    float angle = ToRadians(from + (to - from) * i / steps);
    points.push_back(center + radius * Vec2(std::cos(angle), std::sin(angle)));
  }
  return points;
}

SceneObject& Cube() {
  ObjectBuilder cube("01_basicgeometry_01_cube");
  cube.Use(Colors().Sky).Box(Vec3(1), 0.03f);
  return cube.Finish();
}

SceneObject& Sphere() {
  ObjectBuilder sphere("01_basicgeometry_02_sphere");
  sphere.Use(Colors().Coral).Lathe(Arc(0.5f, {0, 0}, -90, 90, 24), 48);
  return sphere.Finish();
}

SceneObject& Cylinder() {
  ObjectBuilder cylinder("01_basicgeometry_03_cylinder");
  std::vector<Vec2> profile{{0, -0.5f}};
  for (Vec2 point : Arc(0.03f, {0.47f, -0.47f}, -90, 0, 4)) profile.push_back(point);
  for (Vec2 point : Arc(0.03f, {0.47f, 0.47f}, 0, 90, 4)) profile.push_back(point);
  profile.push_back({0, 0.5f});
  cylinder.Use(Colors().Mint).Lathe(profile, 48);
  return cylinder.Finish();
}

SceneObject& Cone() {
  ObjectBuilder cone("01_basicgeometry_04_cone");
  std::vector<Vec2> profile{{0, -0.5f}};
  // Stops at 26 degrees, where the arc at the top begins, because that is about the way the side
  // faces: it comes in by 0.469 over a rise of 0.936, which makes 26.6 degrees. So the side joins
  // both roundings with hardly an edge.
  for (Vec2 point : Arc(0.03f, {0.46f, -0.47f}, -90, 26, 4)) profile.push_back(point);
  const std::vector<Vec2> top = Arc(0.02f, {0, 0.47f}, 26, 90, 4);
  // Rings closer and closer to the top: long triangles would show as flat facets.
  const Vec2 foot = profile.back();
  for (float part : {0.5f, 0.75f, 0.875f}) profile.push_back(glm::mix(foot, top[0], part));
  profile.insert(profile.end(), top.begin(), top.end());
  cone.Use(Colors().Mustard).Lathe(profile, 48);
  return cone.Finish();
}

SceneObject& Torus() {
  ObjectBuilder torus("01_basicgeometry_05_torus");
  torus.Use(Colors().Plum).Lathe(Arc(0.14f, {0.36f, 0}, -180, 180, 20), 48);
  return torus.Finish();
}

SceneObject& Wall() {
  ObjectBuilder wall("12_architectural_01_wall");
  wall.Use(Colors().Linen).At({0, 1.3f, 0}).Box({3, 2.6f, 0.12f}, 0.004f);
  wall.Use(Colors().Porcelain).At({0, 0.06f, 0}).Box({3.01f, 0.12f, 0.15f}, 0.008f);
  return wall.Finish();
}

SceneObject& Column() {
  ObjectBuilder column("12_architectural_02_column");
  column.Use(Colors().Stone).At({0, 0.06f, 0}).Box({0.52f, 0.12f, 0.52f});
  column.At({0, 2.44f, 0}).Box({0.52f, 0.12f, 0.52f});
  // The profile is open at both ends, which the blocks cover: it starts at 0.12, the upper side of
  // the base, and ends at 2.38, the lower side of the top block.
  std::vector<Vec2> profile = Arc(0.045f, {0.2f, 0.165f}, -90, 90, 8);
  profile.insert(profile.end(),
                 {{0.18f, 0.21f}, {0.172f, 0.3f}, {0.165f, 1}, {0.145f, 2.2f}, {0.15f, 2.24f}});
  for (Vec2 point : Arc(0.03f, {0.15f, 2.27f}, -90, 60, 5)) profile.push_back(point);
  profile.insert(profile.end(), {{0.2f, 2.33f}, {0.24f, 2.38f}});
  column.At(Zero).Lathe(profile, 40);
  return column.Finish();
}

SceneObject& Arch() {
  ObjectBuilder arch("12_architectural_03_arch");
  // One outline all round: up the right side, over the outer curve, down to the left foot and back
  // along the inner curve. Each foot is 0.25 wide with its middle at 0.825, where the blocks below
  // go.
  std::vector<Vec2> outline{{0.95f, 0}};
  for (Vec2 point : Arc(0.95f, {0, 1.5f}, 0, 180, 24)) outline.push_back(point);
  outline.insert(outline.end(), {{-0.95f, 0}, {-0.7f, 0}});
  for (Vec2 point : Arc(0.7f, {0, 1.5f}, 180, 0, 24)) outline.push_back(point);
  outline.push_back({0.7f, 0});
  arch.Use(Colors().Stone).Slab(outline, 0.36f);
  for (float side : {-0.825f, 0.825f}) {
    arch.At({side, 0.07f, 0}).Box({0.33f, 0.14f, 0.44f});
    arch.At({side, 1.5f, 0}).Box({0.31f, 0.08f, 0.42f});
  }
  return arch.Finish();
}

SceneObject& Stairs() {
  ObjectBuilder stairs("12_architectural_04_stairs");
  constexpr int steps = 6;
  for (int step = 0; step < steps; ++step) {
    // At step 0 the block is 0.14 high and runs from -0.14 to 1.54 in depth; at step 5 it runs
    // from 1.26 to the same 1.54.
    float height = 0.17f * (step + 1), depth = 0.28f;
    // Each block reaches to the back, so that the sides have no joints.
    stairs.Use(Colors().Porcelain)
        .At({0, height / 2 - 0.015f, (step + steps - 1) * depth / 2})
        .Box({1.2f, height - 0.03f, depth * (steps - step)});
    stairs.Use(Colors().Oak)
        .At({0, height - 0.015f, step * depth - 0.015f})
        .Box({1.24f, 0.035f, depth + 0.03f});
  }
  return stairs.Finish();
}

SceneObject& Door() {
  ObjectBuilder door("12_architectural_05_door");
  const float width = 0.86f, height = 2.04f, thickness = 0.045f;
  door.Use(Colors().Porcelain);
  for (float side : {-1.0f, 1.0f}) {
    door.At({side * (width / 2 + 0.045f), height / 2 + 0.03f, 0}).Box({0.08f, height + 0.06f, 0.13f}, 0.006f);
  }
  door.At({0, height + 0.05f, 0}).Box({width + 0.17f, 0.08f, 0.13f}, 0.006f);

  const Vec3 hinge(-width / 2, 0, 0);
  // What follows belongs to the leaf and turns about the hinge, yet its places still count from
  // the middle of the doorway, not from the hinge.
  door.MovingPart("Leaf", hinge);
  door.Use(Colors().Teal).At({0, height / 2, 0}).Box({width, height - 0.01f, thickness}, 0.006f);
  for (float face : {-1.0f, 1.0f}) {
    for (Vec2 panel : {Vec2(0.52f, 0.68f), Vec2(1.46f, 0.86f)}) {  // the height of its middle, its own
      door.Use(Colors().Teal)
          .At({0, panel.x, face * thickness / 2})
          .Box({width - 0.26f, panel.y, 0.022f}, 0.009f);
    }
    door.Use(Colors().Brass).At({0.37f, 1.02f, face * thickness / 2});
    door.Tube({{0, 0, 0}, {0, 0, face * 0.05f}}, 0.01f);
    door.Tube({{0.01f, 0, face * 0.05f}, {-0.11f, 0, face * 0.05f}}, 0.009f);
  }
  SceneObject& object = door.Finish();

  AddClip(object, "Opening", ClipTrack::Property::Rotation, "Leaf", Turned(Zero), Turned({0, -85, 0}), 0.9f);
  AddClip(object, "Closing", ClipTrack::Property::Rotation, "Leaf", Turned({0, -85, 0}), Turned(Zero), 0.9f);
  // Closed has no clip, so a new door stands still; after the first opening it goes between Open
  // and Shut. The clip names must match those given to AddClip, and isOpen must be spelled alike
  // in the animator, the default parameter and both actions.
  AddComponents(object, R"([
    {"kind": "Animator", "parameters": {"isOpen": false},
     "states": [{"name": "Closed"}, {"name": "Open", "clip": "Opening"}, {"name": "Shut", "clip": "Closing"}],
     "transitions": [{"from": "Closed", "to": "Open", "when": {"isOpen": true}},
                     {"from": "Open", "to": "Shut", "when": {"isOpen": false}},
                     {"from": "Shut", "to": "Open", "when": {"isOpen": true}}]},
    {"kind": "ActionAssetData", "defaultType": 1, "defaultParameterName": "isOpen", "startBoolValue": true},
    {"kind": "ActionTouch", "actions": [
      [{"component": "ActionAssetData", "operation": "SetAnimationBoolTrue", "argument": "isOpen"}],
      [{"component": "ActionAssetData", "operation": "SetAnimationBoolFalse", "argument": "isOpen"}]]}])");
  return object;
}

}  // namespace

std::vector<SceneObject*> MakeArchitecture() {
  return {&Cube(), &Sphere(), &Cylinder(), &Cone(),   &Torus(),
          &Wall(), &Column(), &Arch(),     &Stairs(), &Door()};
}
