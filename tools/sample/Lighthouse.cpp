/*
 * Builds the lighthouse: a fixed tower, a lamp and two beams of light that belong to dusk and
 * night. Each part comes from its own function in its own coordinates, and MakeLighthouse puts
 * them together, with the beams under the lantern so that they turn with it.
 */
#include <cmath>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

ObjectBuilder Tower() {
  ObjectBuilder tower("Tower");
  // The wall narrows by 0.07 for each 1 of height, a lean of 4 degrees, which the door and the
  // windows repeat. Bands and windows take their radius from here, so they stay on the wall when
  // it changes.
  auto radius = [](float height) { return 0.3f - 0.07f * height; };
  tower.Use(Colours().Stone).Lathe({{0.38f, -0.25f}, {0.38f, 0.03f}, {0.33f, 0.06f}, {0.29f, 0.06f}}, 20);
  for (int band = 0; band < 5; ++band) {
    float from = 0.05f + 0.3f * band, to = from + 0.3f;
    tower.Use(band % 2 ? Colours().Red : Colours().White).Lathe({{radius(from), from}, {radius(to), to}}, 20);
  }
  tower.Use(Colours().DarkWood).At({0, 0.16f, -0.285f}, {-4, 0, 0}).Box({0.14f, 0.24f, 0.04f}, 0.01f);
  tower.Use(Colours().Window);
  for (float height : {0.62f, 1.08f}) {
    tower.At({0, height, -radius(height) + 0.005f}, {-4, 0, 0}).Box({0.07f, 0.11f, 0.02f}, 0);
  }

  tower.At(Zero).Use(Colours().White).Lathe({{0.2f, 1.5f}, {0.3f, 1.56f}, {0.3f, 1.6f}, {0, 1.6f}}, 20);
  tower.Use(Colours().Navy);
  std::vector<Vec3> rail;
  // The last point repeats the first, which closes the ring.
  for (int i = 0; i <= 20; ++i) {
    float angle = 2 * Pi * i / 20;
    rail.push_back({0.28f * std::sin(angle), 1.74f, 0.28f * std::cos(angle)});
    if (i % 2 == 0) tower.Tube({rail.back() - Up * 0.15f, rail.back()}, 0.008f, 4);
  }
  tower.Tube(rail, 0.01f, 4);
  for (int i = 0; i < 6; ++i) {
    float angle = 2 * Pi * i / 6;
    Vec3 foot(0.15f * std::sin(angle), 1.6f, 0.15f * std::cos(angle));
    tower.Tube({foot, foot + Up * 0.26f}, 0.012f, 4);
  }
  tower.Use(Colours().Red)
      .Lathe({{0, 1.85f}, {0.2f, 1.86f}, {0.2f, 1.89f}, {0.11f, 1.99f}, {0.03f, 2.04f}, {0, 2.04f}}, 20);
  tower.Use(Colours().Gold).Lathe({{0.012f, 2.02f}, {0.012f, 2.1f}, {0.035f, 2.13f}, {0, 2.17f}}, 8);
  return tower;
}

ObjectBuilder Lamp() {
  ObjectBuilder lamp("Lamp");
  // Modelled around its own middle, the point about which it turns.
  lamp.Use(Colours().Bulb)
      .Lathe({{0, -0.09f}, {0.06f, -0.08f}, {0.085f, -0.03f}, {0.085f, 0.03f}, {0.06f, 0.08f}, {0, 0.09f}},
             12);
  return lamp;
}

// Light in the air: two cones that fade away.
ObjectBuilder Beams() {
  ObjectBuilder beams("Beams");
  beams.Use(Paints::Bright("Beam", 0xFFEDB8, 0.5f));
  for (float way : {-1.0f, 1.0f}) {
    std::vector<std::vector<Vec3>> rings(2);
    for (int i = 0; i <= 16; ++i) {
      Vec3 around(std::sin(2 * Pi * i / 16), std::cos(2 * Pi * i / 16), 0);
      // The radius grows from 0.05 at the lamp to 0.55 at 4.6 away, where the middle lies 0.25
      // lower, so the beams slope down.
      rings[0].push_back(around * 0.05f + Vec3(0, 0, 0.08f * way));
      rings[1].push_back(around * 0.55f + Vec3(0, -0.25f, 4.6f * way));
    }
    beams.Loft(rings);
  }
  return beams;
}

}  // namespace

ToyModel MakeLighthouse() {
  ToyModel model("Lighthouse");
  model.Add("Tower", Tower());
  model.Add("Lantern", Lamp(), {0, 1.73f, 0});  // the project's script turns it
  model.AddAt({TimeOfDay::Dusk, TimeOfDay::Night}, "Beams", Beams(), Zero, "Lantern");
  return model;
}

}  // namespace Mokura
