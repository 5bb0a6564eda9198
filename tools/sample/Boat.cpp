/*
 * Builds a toy boat and lets it rock. Width, rim and place along the hull are functions of one
 * number, 0 at the stern and 1 at the bow, and the hull, deck and stern take their edges from
 * them, so a change there moves all three. Everything rigid goes into one object; the flag is a
 * child of it, so it rides along and adds its own flutter.
 */
#include <cmath>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr float length = 1.1f;

// At the bow the root is 0 and both sides meet in an edge; at the stern 0.172 is left, which the
// flat stern closes.
float HalfWidth(float part) {
  return 0.21f * std::sqrt(1 - std::pow(part, 3.2f)) * (0.82f + 0.18f * std::sin(Pi * part));
}
// The cube keeps the rim low for most of the length: 0.13 at the stern, 0.145 halfway and 0.25 at
// the bow.
float Rim(float part) { return 0.13f + 0.12f * part * part * part; }
float Along(float part) { return length * (0.5f - part); }  // the bow lies ahead, at -z

// The hull between two parts of its depth, 0 at the rim and 1 at the keel.
void AddHull(ObjectBuilder& boat, float from, float to) {
  std::vector<std::vector<Vec3>> sides[2];
  for (int i = 0; i <= 14; ++i) {
    // Depth is measured from the rim, so the keel lies at -0.12 at the stern and rises to -0.048
    // at the bow.
    float part = i / 14.0f, width = HalfWidth(part), depth = Rim(part) + 0.12f * (1 - 0.6f * part * part);
    for (int side : {0, 1}) {
      std::vector<Vec3>& ring = sides[side].emplace_back();
      for (int k = 0; k <= 4; ++k) {
        float down = from + (to - from) * k / 4;
        // Full width at the rim and 0 at the keel, where the left and right sides meet.
        float x = width * std::pow(1 - std::pow(down, 2.4f), 0.6f);
        ring.push_back({side ? x : -x, Rim(part) - depth * down, Along(part)});
      }
    }
  }
  for (auto& rings : sides) boat.Loft(rings);
}

ObjectBuilder Hull() {
  ObjectBuilder boat("Boat");
  boat.Use(Colours().White);
  // The bands share their limits, 0.2 and 0.62, so that no gap opens between the colours.
  AddHull(boat, 0, 0.2f);
  boat.Use(Colours().Marigold);
  AddHull(boat, 0.2f, 0.62f);
  boat.Use(Colours().Red);
  AddHull(boat, 0.62f, 1);

  std::vector<Vec3> deck, stern;
  for (int i = 0; i < 14; ++i) {
    Vec3 corners[4];
    for (int k = 0; k < 4; ++k) {
      // Whole-number division: corners 0 and 1 lie at this step, 2 and 3 at the next, while odd
      // and even choose the side.
      float part = (i + k / 2) / 14.0f;
      // Slightly narrower than the hull and 3.5 cm below its rim, so the deck lies inside and
      // leaves a low wall.
      corners[k] = {HalfWidth(part) * (k % 2 ? 0.97f : -0.97f), Rim(part) - 0.035f, Along(part)};
    }
    deck.insert(deck.end(), {corners[0], corners[1], corners[3], corners[0], corners[3], corners[2]});
  }
  boat.Use(Colours().Wood).Facets(deck, {0, -10, 0});
  for (int k = 0; k < 8; ++k) {
    // Repeats AddHull's curve for part 0, where the rim is 0.13 and the depth 0.25. Change both
    // together, or the stern no longer fits the hull.
    auto at = [](float down, float side) {
      return Vec3(side * HalfWidth(0) * std::pow(1 - std::pow(down, 2.4f), 0.6f), 0.13f - 0.25f * down,
                  Along(0));
    };
    float from = k / 8.0f, to = (k + 1) / 8.0f;
    stern.insert(stern.end(), {at(from, -1), at(from, 1), at(to, 1), at(from, -1), at(to, 1), at(to, -1)});
  }
  boat.Use(Colours().Marigold).Facets(stern, Zero);

  boat.Use(Colours().White).At({0, 0.22f, 0.08f}).Box({0.24f, 0.24f, 0.3f}, 0.02f);
  boat.Use(Colours().Navy).At({0, 0.355f, 0.07f}).Box({0.3f, 0.03f, 0.38f}, 0.012f);
  boat.Use(Colours().Window).At({0, 0.26f, -0.07f}).Box({0.17f, 0.09f, 0.012f}, 0);
  // The panes are centred on the cabin's walls, at 0.12 from the middle, and stand out by half
  // their thickness.
  for (float side : {-0.12f, 0.12f}) {
    for (float z : {0.02f, 0.14f}) boat.At({side, 0.26f, z}).Box({0.012f, 0.08f, 0.08f}, 0);
  }
  boat.Use(Colours().Red)
      .At({0, 0.36f, 0.17f})
      .Lathe({{0.045f, 0}, {0.045f, 0.1f}, {0.055f, 0.1f}, {0.055f, 0.13f}, {0, 0.13f}}, 12);
  boat.At(Zero).Use(Colours().DarkWood).Tube({{0, 0.1f, -0.22f}, {0, 0.74f, -0.2f}}, 0.012f, 6);
  boat.Tube({{0, 0.5f, -0.21f}, {0, 0.36f, -0.46f}}, 0.008f, 5);
  boat.Use(Colours().Bulb).At({0, 0.77f, -0.2f}).Lathe({{0, -0.03f}, {0.03f, 0}, {0, 0.035f}}, 8);
  // A life buoy on the cabin's roof and a crate of fish.
  boat.Use(Colours().Wood).At({0.03f, 0.15f, 0.38f}).Box({0.16f, 0.08f, 0.12f}, 0.008f);
  return boat;
}

ObjectBuilder Flag() {
  ObjectBuilder flag("Flag");
  flag.Use(Colours().Coral)
      .Facets({{0, 0.05f, 0}, {0, -0.05f, 0}, {0, 0, 0.17f}, {0, 0.05f, 0}, {0, -0.05f, 0}, {0, 0, 0.17f}},
              {1, 0, 0});
  // Another face 1 mm beside the first, since two in one plane would flicker.
  flag.Facets({{0.001f, 0.05f, 0}, {0.001f, -0.05f, 0}, {0.001f, 0, 0.17f}}, {-1, 0, 0});
  return flag;
}

}  // namespace

ToyModel MakeBoat() {
  ToyModel model("Boat");
  model.Add("Hull", Hull());
  // The origin of the flag lies just behind the mast, so that it turns about the edge fastened
  // there.
  model.Add("Flag", Flag(), {0, 0.66f, -0.19f}, "Hull");
  model.Move("Hull", ToyModel::Property::Position,
             [](float part) { return Vec3(0, 0.012f * std::sin(4 * Pi * part), 0); });
  // Whole numbers of swings let the clip repeat without a jump. The shift of 1 keeps the pitch out
  // of step with the bobbing.
  model.Move("Hull", ToyModel::Property::Rotation, [](float part) {
    return Vec3(1.5f * std::sin(4 * Pi * part + 1), 0, 3 * std::sin(2 * Pi * part));
  });
  model.Move("Flag", ToyModel::Property::Rotation,
             [](float part) { return Vec3(0, 14 * std::sin(16 * Pi * part), 0); });
  return model;
}

}  // namespace Mokura
