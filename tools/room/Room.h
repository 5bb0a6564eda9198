#pragma once
#include <functional>
#include <vector>

#include "engine/render/Mesh.h"

// A rectangle with a picture of its own. It faces the viewer who sees `across` run to the right and `up` up.
struct Panel {
  Engine::Vec3 corner, across, up;                   // metres
  float texels;                                      // of its picture, for each metre
  std::function<Engine::Color(Engine::Vec2)> paint;  // by metres from the corner
  bool isPlain = false;                              // one colour
  bool glows = false;                                // shown as painted; no ray meets it

  Engine::Vec3 Normal() const { return glm::normalize(glm::cross(up, across)); }
};

// The room as it is painted, before any light falls on it. Its origin lies on the floor where the camera
// begins, looking along z.
struct Room {
  Engine::Bounds window;  // where light comes in
  std::vector<Panel> panels;
  Engine::Mesh things;  // all with rounder shapes: colours at the vertices, close enough for soft shadows
};

Room FurnishRoom();
