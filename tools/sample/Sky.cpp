/*
 * Builds the two models of the sky: a sun on a rod, and three drifting clouds. The helpers each
 * shape one part, and MakeSun and MakeClouds join the parts and give them their motion. The rod
 * stays at all times, and its top carries a day sun, an evening sun or a moon, depending on the
 * time of day. The motions end as they began, so they can repeat without a jump.
 */
#include <cmath>
#include <random>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr float rodLength = 4.9f;

ObjectBuilder Rod() {
  ObjectBuilder rod("Rod");
  // Stops 0.3 short of the top, at 4.6. The sun's ball reaches down to 4.9 - 0.36 = 4.54, so the
  // end of the rod is hidden inside it.
  rod.Use(Colours().Gold).Tube({{0, 0, 0}, {0, rodLength - 0.3f, 0}}, 0.018f, 6);
  rod.Lathe(Ball(0.09f, 6), 12);
  return rod;
}

ObjectBuilder SunBall(int color, int rays) {
  ObjectBuilder sun("Sun");
  sun.Use(Paints::Bright("Sun", color)).Lathe(Ball(0.36f, 14), 28);
  sun.Use(Paints::Bright("Rays", rays));
  for (int i = 0; i < 12; ++i) {
    // Twelve rays, 30 degrees apart, long and short in turn.
    float angle = 360.0f * i / 12, reach = i % 2 ? 0.17f : 0.11f;
    Vec3 out(std::sin(ToRadians(angle)), std::cos(ToRadians(angle)), 0);
    // The ray is shaped pointing up, and the turn by -angle lines it up with out: for i = 3 both
    // point to the right. At 0.43 it starts clear of the ball.
    sun.At(out * 0.43f, {0, 0, -angle}).Lathe({{0, 0}, {0.055f, 0.005f}, {0, reach}}, 6);
  }
  return sun;
}

ObjectBuilder Moon() {
  ObjectBuilder moon("Moon");
  std::vector<Vec2> outline;
  constexpr int steps = 18;
  // The outer edge: 19 points from the top round the left side to the bottom.
  for (int i = 0; i <= steps; ++i) {
    float angle = Pi * i / steps;
    outline.push_back({-0.42f * std::sin(angle), 0.42f * std::cos(angle)});
  }
  // Back up along a flatter curve, which leaves a crescent 0.42 - 0.16 = 0.26 wide at the middle.
  // Both ends are skipped, as the outer edge already has the tips.
  for (int i = steps - 1; i > 0; --i) {
    float angle = Pi * i / steps;
    outline.push_back({-0.16f * std::sin(angle), 0.42f * std::cos(angle)});
  }
  moon.Use(Paints::Bright("Moon", 0xFFF1C9)).At({0.12f, 0, 0}, {0, 0, -20}).Slab(outline, 0.12f);
  moon.Use(Paints::Bright("Star", 0xFFFFFF));
  for (Vec3 star : {Vec3(0.35f, 0.28f, 0.05f), Vec3(0.62f, -0.1f, 0.04f)}) {
    // Here z holds the star's size, not its depth.
    moon.At({star.x, star.y, 0}).Lathe({{0, -star.z}, {star.z * 0.5f, 0}, {0, star.z}}, 4);
  }
  return moon;
}

// All over the sky behind the harbour.
ObjectBuilder Stars() {
  ObjectBuilder stars("Stars");
  stars.Use(Paints::Bright("Star", 0xDCE4FF));
  // A fixed seed, so the sky is the same at each run. One more draw in the loop would move the
  // stars that follow.
  std::mt19937 random(12);
  std::uniform_real_distribution<float> part(0, 1);
  for (int i = 0; i < 46; ++i) {
    // At most 85.5 degrees to either side of straight up, so no star falls below the horizon, and
    // 3.1 to 7.3 away from the centre.
    float angle = Pi * (part(random) - 0.5f) * 0.95f, away = 3.1f + 4.2f * part(random);
    // The product of two draws favours small values: many faint stars and a few near the largest
    // size, 0.04.
    float size = 0.014f + 0.026f * part(random) * part(random);
    stars.At({away * std::sin(angle), away * std::cos(angle), 0.6f})
        .Lathe({{0, -size}, {size * 0.6f, 0}, {0, size}}, 4);
  }
  return stars;
}

ObjectBuilder Cloud(int seed) {
  ObjectBuilder cloud("Cloud");
  cloud.Use(Colours().White);
  const Vec3 puffs[] = {{0, 0.05f, 0.26f},
                        {0.26f, 0, 0.2f},
                        {-0.27f, 0, 0.19f},
                        {0.47f, -0.04f, 0.13f},
                        {-0.48f, -0.05f, 0.12f}};
  // Odd seeds get the fifth puff.
  for (int i = 0; i < (seed % 2 ? 5 : 4); ++i) {
    Vec3 puff = puffs[i];
    // Only seed 1 is mirrored. The depths are 0, 0.05, -0.1, 0 and -0.05, so that neighbouring
    // puffs don't lie in one plane.
    cloud.At({puff.x * (seed == 1 ? -1 : 1), puff.y, 0.05f * (i % 3) * (i % 2 ? 1 : -1)})
        .Lathe(Ball(puff.z, 8), 14);
  }
  return cloud;
}

}  // namespace

ToyModel MakeSun() {
  ToyModel model("Sun");
  model.Add("Rod", Rod());
  model.AddAt({TimeOfDay::Day}, "Day sun", SunBall(0xFFD45A, 0xFFB03B), {0, rodLength, 0}, "Rod");
  model.AddAt({TimeOfDay::Dusk}, "Evening sun", SunBall(0xFF8A4C, 0xFF6A4A), {0, rodLength, 0}, "Rod");
  model.AddAt({TimeOfDay::Night}, "Moon", Moon(), {0, rodLength, 0}, "Rod");
  // Without the rod as a parent, unlike the moon.
  model.AddAt({TimeOfDay::Night}, "Stars", Stars());
  for (const char* sun : {"Day sun", "Evening sun"}) {
    // 60 degrees is one long and one short ray, after which the sun looks the same again. A full
    // turn isn't needed for a smooth loop.
    model.Move(sun, ToyModel::Property::Rotation, [](float part) { return Vec3(0, 0, 60 * part); });
  }
  return model;
}

ToyModel MakeClouds() {
  ToyModel model("Clouds");
  const Vec3 places[] = {{-2.3f, 3.1f, 1.6f}, {1.5f, 3.7f, 2.4f}, {3.0f, 2.7f, 0.4f}};
  for (int i = 0; i < 3; ++i) {
    std::string name = "Cloud " + std::to_string(i + 1);
    model.Add(name, Cloud(i), places[i]);
    // Place and number are captured by value, so the function doesn't depend on the loop's
    // variables.
    model.Move(name, ToyModel::Property::Position, [place = places[i], i](float part) {
      float turn = 2 * Pi * part;
      // One full circle of the angle per loop brings the cloud back to its start. Adding i keeps
      // the clouds out of step.
      return place + Vec3(0.1f * std::sin(turn + i), 0.05f * std::cos(turn + 2 * i), 0);
    });
  }
  return model;
}

}  // namespace Mokura
