#pragma once
#include <vector>

#include "Room.h"
#include "engine/render/TriangleTree.h"

// The light that falls on all surfaces of the room: the sun and the sky through the window, a lamp, and what
// the surfaces throw on each other.
class Light {
 public:
  Light(const Room& room, int rays);  // from each place; few are quick, and leave stains
  void Bounce();                      // once more

  // Linear, without the surface's own colour.
  Engine::Vec3 OnPanel(size_t panel, Engine::Vec2 metres) const;
  Engine::Vec3 OnThing(uint32_t vertex) const { return things_[vertex]; }

 private:
  struct Grid {  // of a panel
    int columns, rows;
    std::vector<Engine::Vec3> around;  // all but the sun
    std::vector<Engine::Vec3> sun;     // finer by SunDetail
    std::vector<Engine::Vec3> paint;
  };
  Engine::Vec3 SunAt(Engine::Vec3 point, Engine::Vec3 normal, uint32_t seed) const;
  Engine::Vec3 LampAt(Engine::Vec3 point, Engine::Vec3 normal) const;
  Engine::Vec3 Around(Engine::Vec3 point, Engine::Vec3 normal, uint32_t seed) const;
  Engine::Vec3 ThrownBack(const Engine::TriangleHit& hit) const;
  bool IsFree(Engine::Vec3 from, Engine::Vec3 direction, float distance) const;

  const Room& room_;
  const int rays_;
  Engine::Mesh surfaces_;        // all that rays meet
  std::vector<size_t> panelOf_;  // by triangle, before those of the things
  const Engine::TriangleTree* tree_;
  std::vector<Grid> grids_;
  std::vector<Engine::Vec3> things_, thingsSun_;
  uint32_t bounces_ = 0;
};
